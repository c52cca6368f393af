// Yamilet keeps the team alive.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/perks/ForTeam.h"

namespace kelvrax {
namespace {

// Lets cures go beyond the full hit points of the team, and heals it steadily. The break raises a
// rate on the towers at the start and leaves behind, for its end, the step that takes it back; the
// other perk gives a buff that reckons its healing anew. Both hold the towers by Ref in what runs
// later, and do nothing, or heal 0, for one that has gone.
class YamiletBreak final : public Perk {  // cures go on above the full hit points
    struct Numbers {
        float HPScale = 0;
        FIELDS(HPScale)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        for (EntityTower* tower : Level().Towers().All()) {
            tower->Combat().maxHpRate = numbers_->HPScale;
            AtEnd([tower = engine::Ref<EntityTower>(tower)] {
                if (!tower) return;
                // The rate is put back before the health is read, so the ceiling below is reckoned
                // without it.
                tower->Combat().maxHpRate = 0;
                HealthPoint health = tower->Combat().CurrentHealth();
                // With 1000 full hit points and a remaining rate of 0.1, 1100 may stay; of 1250,
                // 150 are taken. Whoever is below the ceiling is left alone.
                const float above = health.Value() - health.MaxValue() * (1 + health.MaxHpRateByCure());
                if (above > 0) health.Minus(above);
            });
        }
    }
};
REGISTER_PERK(YamiletBreak, Level150, 106);

class SourofLifeSkillHandler final : public ForTeam {  // all regain a share of their hit points each second
    struct Numbers {
        float HPheal = 0;
        FIELDS(HPheal)
    };
    Params<Numbers> numbers_{*this};

    bool EvenSealed() const override { return true; }
    void Help(EntityTower& tower) override {
        const float share = numbers_->HPheal;
        if (share <= 0) return;
        Renew(tower, {.BuffName = "SourceOfLife",
                      .Value1 = share * tower.MaxHp(),
                      .Interval1 = 1,
                      .ValueCalculateAction1 = [share, tower = engine::Ref<EntityTower>(tower)] {
                          return tower ? share * tower->MaxHp() : 0;
                      }});
    }
};
REGISTER_PERK(SourofLifeSkillHandler, Skill, 10603);

}  // namespace
}  // namespace kelvrax
