// Doraks fires its cannon, and the ground burns. Enemies' deaths make it mightier, its scales save who is nearly down,
// and the team's dragons are stronger.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/EntityOnField.h"
#include "battle/perks/Spared.h"
#include "data/EnumEntity.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

class DoraksBreak final : public Perk {  // reverse scales: who has little health left is tougher for a while
    struct Numbers {
        float param1 = 0, Time = 0, SkillCD = 0, param2 = 0;
        FIELDS(param1, Time, SkillCD, param2)
    };
    Params<Numbers> numbers_{*this};
    // This remembers the heroes who have had their scales, each by itself, so one hero's use
    // doesn't hold up another's.
    SparedHeroes used_;

    Hears Whom() const override { return Hears::Always; }
    // Only the rising of Doraks clears the marks. Another hero who rises still waits out what is
    // left of its SkillCD.
    void OnRise(EntityTower& tower) override {  // with new ones for all
        if (&tower == &Tower()) used_.Clear();
    }
    void OnHurt(EntityTower& tower, DamageAction&) override {
        // The threshold itself doesn't count: with param1 0.3 and 1000 maximum health, a hero at
        // 300 gets nothing and one at 299 does. Fallen heroes are left out first.
        if (!tower.Stands() || tower.HP() >= tower.MaxHp() * numbers_->param1 || used_.Has(tower)) return;
        used_.Begin(tower, numbers_->SkillCD);
        Give(tower, {.BuffName = "DoraksReverseScale", .Value1 = numbers_->param2, .Duration = numbers_->Time});
        // This happens once, as the scales come. Debuffs that arrive while they last are not taken
        // off by it.
        tower.Combat().RemoveAllDeBuffs();
    }
};
REGISTER_PERK(DoraksBreak, Level150, 118);

class DragonFlameCannonSkillHandler final : public Perk {
    struct Numbers {
        float time = 0, param1 = 0, param2 = 0, attackSpeed = 0;
        FIELDS(time, param1, param2, attackSpeed)
    };
    Params<Numbers> numbers_{*this};
    // Both the sight of the burning ground and the burns hang on this phase, so ending it stops
    // them together.
    Phase fire_{*this};
    static constexpr int Burns = 3;  // one a second

    void OnCast(EntityTower&, engine::Vec3 place) override {
        PlaySound(EnumSound::tf_Doraksskill);
        // With no enemies there is only the sound: nobody is weakened and no fire begins.
        if (Enemies().empty()) return;
        EachEnemy([this](EntityEnemy& enemy) {
            // The weakening has its own time and doesn't end with the fire. Shares become negative
            // percent: param2 0.2 gives -20.
            Give(enemy, {.BuffName = "DoraksAttackReduce",
                         .Value1 = numbers_->param2 * -100,
                         .Duration = numbers_->time,
                         .Value2 = numbers_->attackSpeed * -100});
        });
        fire_.Begin();
        fire_.See(EnumEntity::DoraksDuwuGround, place);
        // The count lives in the lambda's own copy, hence mutable, and each cast starts a new one:
        // after the burns it stands at 2, 1 and 0, and at 0 the fire ends.
        fire_.Every(1, [this, left = Burns]() mutable {
            EachEnemy(&EntityEnemy::CanAttacked, [this](EntityEnemy& enemy) {
                // Enemies are gathered anew for each burn, so one who came after the cast burns
                // too, though it was not weakened. Bosses are spared, since the damage is a part
                // of the enemy's own health.
                if (!enemy.IsBoss()) Hit(enemy, ByCaster(enemy.PartOfHealth(numbers_->param1)));
            });
            if (--left == 0) fire_.End();
        });
    }
};
REGISTER_PERK(DragonFlameCannonSkillHandler, Skill, 11801);

class DraonsMightSkillHandler final : public Perk {
    struct Numbers {
        float chance = 0, max = 0, param1 = 0, param2 = 0;
        FIELDS(chance, max, param1, param2)
    };
    Params<Numbers> numbers_{*this};
    // This counts the buffs given so far and is held at max by the check in OnEnemyDying.
    int might_ = 0;

    void OnStart() override { might_ = 0; }
    void OnEnemyDying(EntityEnemy& enemy) override {
        // The roll comes last, so summoned enemies and deaths after the limit don't use one.
        if (enemy.isSummon || static_cast<float>(might_) >= numbers_->max || !Chance(numbers_->chance)) return;
        Give(Tower(), {.BuffName = "DoraksZengshang", .Value1 = numbers_->param1});
        // The count passes max once at most, so the health comes a single time: with max 20, the
        // twentieth success gives both buffs and later deaths give neither.
        if (++might_ == static_cast<int>(numbers_->max))
            Give(Tower(), {.BuffName = "DoraksAddHP", .Value1 = numbers_->param2 * 100});
    }
};
REGISTER_PERK(DraonsMightSkillHandler, Skill, 11802);

class DragonCovenantSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0;
        FIELDS(param1)
    };
    Params<Numbers> numbers_{*this};

    Hears Whom() const override { return Hears::Always; }
    bool EvenSealed() const override { return true; }
    // The choice lies in the attributes and not in the towers: each tower gets all four raises,
    // with no question whether it is a dragon. The modifier is in percent, so param1 0.15 raises
    // by 15.
    void OnStart() override {
        for (EntityTower* tower : Level().Towers().All())
            for (const AttributeType which : {AttributeType::DragonFlameDamage, AttributeType::DragonEffectTime,
                                              AttributeType::DragonPoisonDamageRate, AttributeType::DragonEffectRate})
                Raise(*tower, which, ModifierType::FinalPctAdd, numbers_->param1 * 100);
    }
};
REGISTER_PERK(DragonCovenantSkillHandler, Skill, 11803);

}  // namespace
}  // namespace kelvrax
