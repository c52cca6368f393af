// The heroes by name, for the few rules that single one out. Elsewhere a hero is the id of its row.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

NAMED_ENUM(EnumTowerId, None, Arp = 101, Yulissa, Willer, Yana, Ysabelle, Yamilet, Yolanda, Chilbert, Wynne, Sully,
           Veinley, Vinomera, Neprus, Vulcayen, Hollis, Chloris, Haku, Doraks, Feyria, Solax, Lunax, Jack, Sylvia,
           Auralis, Agnaros, Panda, Unicorn, Taranis, Monilia, Fenicis, Nyxarion)

}  // namespace kelvrax
