// Ysabelle sets enemies on fire. From level 200 on they burst when they die burning.
#include "battle/abilities/SkillAbility.h"
#include "battle/combat/DamageAction.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/TeamAgainst.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// Both skills below meet through this name: the fireball gives the buff and the bomb looks for it,
// so they must go on using the same one.
constexpr const char* Burning = "BurnDamage";

class YsabelleBreak final : public TeamAgainst {
public:
    YsabelleBreak() : TeamAgainst(&CombatTraits::addEliteDamageRate) {}

private:
    struct Numbers {
        float EliteDamage = 0;
        FIELDS(EliteDamage)
    };
    Params<Numbers> numbers_{*this};
    float Each() const override { return numbers_->EliteDamage; }
};
REGISTER_PERK(YsabelleBreak, Level150, 105);

class MagmaFireballSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0;
        FIELDS(param1)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float Burns = 3;

    void OnArrive(EntityTower&, EntityEnemy& enemy, DamageAction& hit) override {
        const BulletAttribute* shot = hit.slimeBulletAttribute();
        // A shot without bullet data or without passive skills lights nothing. An enemy that burns
        // already is skipped, so a second hit neither prolongs the fire nor changes its strength.
        if (!shot || !shot->canPassiveSkill || enemy.IsDead() || enemy.Combat().HaveBuff(Burning)) return;
        // With param1 0.5 and a shot of 200 damage, 100 goes into ByCaster.
        Give(enemy, {.BuffName = Burning,
                     .Value1 = ByCaster(numbers_->param1 * static_cast<float>(shot->generalAttackDamage)),
                     .Duration = Burns,
                     .Interval1 = 1});
    }
};
REGISTER_PERK(MagmaFireballSkillHandler, Skill, 10502);

class LivingBombSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0;  // of the full health of the one that bursts
        FIELDS(param1)
    };
    Params<Numbers> numbers_{*this};
    static constexpr int Bomb = 4005;

    Hears Whom() const override { return Hears::Always; }  // who burns already bursts without her, too
    void OnEnemyDying(EntityEnemy& enemy) override {
        const SkillConfig* bomb = GetData<DataSkillConfig>().GetData(Bomb);
        // The buff has to be still on the enemy when this is called, or it doesn't burst.
        if (!bomb || !enemy.Combat().HaveBuff(Burning)) return;
        PlaySound(EnumSound::tf_fire200skill);
        // The damage depends on who dies, so it is written into the attached skill before each
        // cast: with param1 0.1, an enemy of 5000 full health gives 500.
        Tower().Combat().AttachSkill(*bomb).DamageAbilityEffect()->BoomerMaxHp = enemy.PartOfHealth(numbers_->param1);
        CastOwn(enemy.Combat().BuffBottomPosition);
    }
};
REGISTER_PERK(LivingBombSkillHandler, Skill, 10503);

}  // namespace
}  // namespace kelvrax
