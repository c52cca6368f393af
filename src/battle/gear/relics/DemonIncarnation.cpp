// Both demon relics: heroes in trouble hit harder and are hurt less.
#include "battle/gear/Gear.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

const std::string Blessing = "DemonBlessing";
constexpr float Pace = 0.1f;

class DemonIncarnation final : public TeamPerk {
    struct Numbers {
        float hpThreshold = 0, atkBoost = 0, damageReduce = 0;
        FIELDS(hpThreshold, atkBoost, damageReduce)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        Every(Pace, [this] { EachSlime([this](EntityTower& tower) { Bless(tower); }); });
    }
    void Bless(EntityTower& tower) {
        // The fallen don't count as in trouble. With a threshold of 0.3 and 1000 health, 300 is
        // trouble and 301 is not.
        const bool trouble = tower.HP() > 0 && tower.HP() <= tower.MaxHp() * numbers_->hpThreshold;
        // Bless runs ten times a second, so it acts just when the state and the buff disagree.
        if (trouble == tower.Combat().QuickHaveBuff(Blessing)) return;
        if (!trouble) return tower.RemoveBuff(Blessing);
        // No duration is set: the line above takes the blessing off on recovery or death.
        Give(tower, {.BuffName = Blessing, .Value1 = numbers_->atkBoost * 100, .Value2 = numbers_->damageReduce});
    }
};
REGISTER_PERK(DemonIncarnation, RelicSet, 205);

}  // namespace
}  // namespace kelvrax
