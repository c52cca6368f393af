// Yana's shots paralyse, and her team casts more often.
#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"

namespace kelvrax {
namespace {

class YanaBreak final : public Perk {
    struct Numbers {
        float SkillCD = 0;
        FIELDS(SkillCD)
    };
    Params<Numbers> numbers_{*this};

    Hears Whom() const override { return Hears::All; }
    float Cooldown(EntityTower&, float seconds) override {
        return seconds * (1 - numbers_->SkillCD * static_cast<float>(Level().Towers().GetActiveTowerCount()));
    }
};
REGISTER_PERK(YanaBreak, Level150, 104);

class ParalyzingCurrentSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0, time = 0;
        FIELDS(param1, time)
    };
    Params<Numbers> numbers_{*this};

    void OnHit(EntityTower&, EntityEnemy& enemy, DamageAction& hit) override {
        if (!hit.slimeBulletAttribute() || !hit.slimeBulletAttribute()->canPassiveSkill || enemy.IsDead()) return;
        if (!enemy.Combat().HaveBuff("Paralysis") && Chance(numbers_->param1))
            Give(enemy, {.BuffName = "Paralysis", .Duration = numbers_->time * (1 - enemy.Combat().Tenacity())});
    }
};
REGISTER_PERK(ParalyzingCurrentSkillHandler, Skill, 10402);

}  // namespace
}  // namespace kelvrax
