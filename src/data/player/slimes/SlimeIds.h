// The slimes by name, for what only one of them does.
#pragma once

namespace kelvrax::SlimeIdEnum {

enum : int {
    Arp = 101,
    Yulissa,
    Willer,
    Yana,
    Ysabelle,
    Yamilet,
    Yolanda,
    Chilbert,
    Wynne,
    Sully,
    Veinley,
    Vinomera,
    Neprus,
    Vulcayen,
    Hollis,
    Chloris,
    Haku,
    Doraks,
    Feyria,
    Solax,
    Lunax,
    Jack,
    Sylvia,
    Auralis,
    Agnaros,
    Panda,
    Aelwenya,
    Taranis,
    Monilia,
    Fenicis,
    Nyxarion
};

}  // namespace kelvrax::SlimeIdEnum
