#include "battle/shown/ItemHitBoss.h"

#include "engine/motion/Particles.h"

namespace kelvrax {

REGISTER_ITEM(ItemHitBoss);

void ItemHitBoss::DoPlay() {
    engine::Particles::ReplayIn(GetNode());
}

}  // namespace kelvrax
