// Auralis's: wind wears away all enemies for a while.
#include "battle/enemies/EntityEnemy.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

class ArtifactWindCallingOrgan final : public Perk {
    struct Numbers {
        float SkillDuration = 0, SpeedRate = 0, MaxHpDamage = 0, BossDamagePer = 0;
        FIELDS(SkillDuration, SpeedRate, MaxHpDamage, BossDamagePer)
    };
    Params<Numbers> numbers_{*this};

    bool OnActive(engine::Vec3) override {
        EachEnemy([this](EntityEnemy& enemy) {
            if (enemy.isSummon || enemy.Combat().IsSpecialMonster) return;
            const float damage =
                enemy.PartOfHealth(numbers_->MaxHpDamage) * (enemy.IsBoss() ? 1 - numbers_->BossDamagePer : 1);
            Hit(enemy, damage);
            Give(enemy, {.BuffName = "WindErosionMoveSpeed",
                         .Value1 = numbers_->SpeedRate * -100,
                         .Duration = numbers_->SkillDuration,
                         .Value2 = damage,
                         .Interval2 = 1});
        });
        return true;
    }
};
REGISTER_PERK(ArtifactWindCallingOrgan, Artifact, 100024);

}  // namespace
}  // namespace kelvrax
