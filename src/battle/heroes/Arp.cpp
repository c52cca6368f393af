// Arp, the water slime: the more heroes stand, the harder all of them hit and the less they suffer.
#include "battle/perks/TeamAgainst.h"

namespace kelvrax {
namespace {

class WaterBreak final : public TeamAgainst {
public:
    WaterBreak() : TeamAgainst(&CombatTraits::addOrdinaryDamageRate) {}

private:
    struct Numbers {
        float NormalDamage = 0;
        FIELDS(NormalDamage)
    };
    Params<Numbers> numbers_{*this};
    float Each() const override { return numbers_->NormalDamage; }
};
REGISTER_PERK(WaterBreak, Level150, 101);

class RagingWaterElementalSkillHandler final : public Perk {
    struct Numbers {
        float damageincrease = 0, damagereduce = 0;
        FIELDS(damageincrease, damagereduce)
    };
    Params<Numbers> numbers_{*this};
    std::shared_ptr<FloatModifier> less_ = std::make_shared<FloatModifier>();

    Hears Whom() const override { return Hears::All; }
    bool EvenSealed() const override { return true; }
    void OnStart() override {
        for (EntityTower* tower : Level().Towers().All())
            Raise(*tower, AttributeType::AvoRate, ModifierType::Add, less_);
        Count();
    }
    void OnFall(EntityTower&) override { Count(); }
    void OnRise(EntityTower&) override { Count(); }
    float Team() const { return static_cast<float>(Level().Towers().GetActiveTowerCount()); }
    void Count() {
        less_->Value = numbers_->damagereduce * Team();
        for (EntityTower* tower : Level().Towers().All())
            tower->Combat().Attributes()->AvoRate().UpdateModifier(ModifierType::Add);
    }
    float DamageShare(EntityTower&) override { return numbers_->damageincrease * Team(); }
};
REGISTER_PERK(RagingWaterElementalSkillHandler, Skill, 10102);

}  // namespace
}  // namespace kelvrax
