// Yana's shots paralyse, and her team casts more often.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/perks/HoldingShot.h"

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

struct ParalyzingCurrentSkillHandler final : HoldingShot {
    ParalyzingCurrentSkillHandler() : HoldingShot("Paralysis") {}
};
REGISTER_PERK(ParalyzingCurrentSkillHandler, Skill, 10402);

}  // namespace
}  // namespace kelvrax
