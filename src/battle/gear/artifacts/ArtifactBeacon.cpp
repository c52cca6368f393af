#include "battle/gear/artifacts/ArtifactBeacon.h"

#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/artifacts/SkillHits.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {

REGISTER_PERK(ArtifactBeacon, Artifact, 100005);

void ArtifactBeacon::OnStart() {
    OnSkillHit(*this, [this](EntityEnemy& enemy) { Blind(enemy); });
}
void ArtifactBeacon::Blind(EntityEnemy& enemy) {
    if (!enemy.IsDead())
        Give(enemy, {.BuffName = "BeaconZhiMang", .Value1 = -100, .Duration = HeldByCaster(numbers_->Time)});
}

}  // namespace kelvrax
