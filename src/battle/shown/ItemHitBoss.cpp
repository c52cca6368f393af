#include "battle/shown/ItemHitBoss.h"

#include "engine/motion/Particles.h"

namespace kelvrax {

REGISTER_ITEM(ItemHitBoss, "HitBurst");

void ItemHitBoss::DoPlay() {
    if (auto* particles = GetNode().GetInChildren<engine::Particles>()) particles->Replay();
}

}  // namespace kelvrax
