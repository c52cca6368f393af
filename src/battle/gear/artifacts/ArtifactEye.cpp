// A hero in trouble gets a shield that far shots have to break first. When it breaks, it tears at all enemies.
#include "battle/combat/DamageAction.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/Perk.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

const std::string Mark = "EyeShield";
constexpr float Trouble = 0.5f;

class ArtifactEye final : public Perk {
    struct Numbers {
        float Cd = 0, HpRate = 0, MaxHpDamage = 0;
        FIELDS(Cd, HpRate, MaxHpDamage)
    };
    Params<Numbers> numbers_{*this};
    Phase wait_{*this};

    void OnStart() override {
        wait_.Begin(numbers_->Cd);
        AtEnd([this] { Drop(); });
    }
    void OnHurt(EntityTower& tower, DamageAction&) override {
        CappedValue shield = tower.Combat().CurrentEyeShield();
        if (shield.Value() > 0) return;
        if (shield.MaxValue() > 0) return Break();
        if (wait_.Running() || tower.HP() <= 0 || tower.HP() >= tower.MaxHp() * Trouble) return;
        shield.SetMaxValue(tower.MaxHp() * numbers_->HpRate);
        if (shield.MaxValue() == 0) return;  // there are none here
        shield.Reset();
        tower.Marks().Came(Mark);
    }
    void Break() {
        Drop();
        wait_.Begin(numbers_->Cd);
        EachEnemy([this](EntityEnemy& enemy) { Hit(enemy, enemy.PartOfHealth(numbers_->MaxHpDamage)); });
    }
    void Drop() {
        if (!Tower().CombatSide()) return;
        CappedValue shield = Tower().Combat().CurrentEyeShield();
        shield.SetMaxValue(0);
        shield.Reset();
        Tower().Marks().Gone(Mark);
    }
};
REGISTER_PERK(ArtifactEye, Artifact, 100008);

}  // namespace
}  // namespace kelvrax
