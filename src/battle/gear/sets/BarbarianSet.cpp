// Barbarian: who is hit often endures more, in several steps. With four pieces the last of them is a battle cry.
#include "battle/buffs/BuffKind.h"
#include "battle/combat/DamageAction.h"
#include "battle/gear/Gear.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

constexpr float Lasts = 10;
const std::string Endures = "BarbarianEndure";

class BarbarianSet final : public TeamPerk {
    struct Two {
        float hit = 0, damagereduce = 0;  // every so many hits
        FIELDS(hit, damagereduce)
    };
    struct Four {
        float battlecry = 0;
        FIELDS(battlecry)
    };
    Params<Two> two_{*this, 2};
    Params<Four> four_{*this, 4};
    PerTower<int> hits_;

    void OnRise(EntityTower&) override { hits_.Clear(); }
    void OnHurt(EntityTower& tower, DamageAction& hit) override {
        if (!two_ || hit.DamageValue <= 0 || hit.DamageSource != DamageSource::Attack) return;
        const int often = static_cast<int>(two_->hit);
        if (often < 1 || ++hits_[tower] < often) return;
        hits_[tower] = 0;
        Give(tower, {.BuffName = Endures, .Value1 = two_->damagereduce, .Duration = Lasts});
        const BuffKind* kind = GetData<DataBuffKinds>().Find(Endures);
        const bool full = kind && tower.Combat().GetBuffStackCount(Endures) >= kind->stackLimit;
        if (full && !!four_)  // it ends with the steps, which have just begun anew
            Renew(tower, {.BuffName = "BarbarianEndureFullStack", .Value1 = four_->battlecry * 100, .Duration = Lasts});
    }
};
REGISTER_PERK(BarbarianSet, Set, 105);

}  // namespace
}  // namespace kelvrax
