#include "battle/shown/ItemHitBoss.h"

#include "engine/motion/Particles.h"

namespace kelvrax {

REGISTER_ITEM(ItemHitBoss, "HitBurst");

void ItemHitBoss::DoPlay() {
    engine::Particles::ReplayIn(GetNode());
}

}  // namespace kelvrax
