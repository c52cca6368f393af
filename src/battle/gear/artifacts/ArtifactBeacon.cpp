// Whoever its hero's skill hits is blinded.
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/artifacts/SkillHits.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

class ArtifactBeacon final : public Perk {
    struct Numbers {
        float Time = 0;
        FIELDS(Time)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        OnSkillHit(*this, [this](EntityEnemy& enemy) {
            Give(enemy, {.BuffName = "BeaconZhiMang", .Value1 = -100, .Duration = HeldByCaster(numbers_->Time)});
        });
    }
};
REGISTER_PERK(ArtifactBeacon, Artifact, 100005);

}  // namespace
}  // namespace kelvrax
