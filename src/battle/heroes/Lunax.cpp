// Lunax marks enemies with moonlight: marked ones are weaker, the team is the stronger the more there are, and where
// one falls, a new moon bursts. Twin moons mark them all.
#include <algorithm>
#include <cmath>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/EntityOnField.h"
#include "battle/perks/LastBurst.h"
#include "battle/perks/RangeGround.h"
#include "data/EnumEntity.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr float Pace = 0.2f;  // seconds between two counts of the enemies

bool IsMarked(EntityEnemy& enemy) {
    return enemy.Combat().HaveBuff("LunaxAttackReduce") || enemy.Combat().HaveBuff("LunaxAttackSuperReduce");
}

// Holds no changing state and handles no events; the moonlight perk asks it for the share of each
// other slime.
class LunaxBreak final : public Perk {  // the others share the moonlight, Solax most
    struct Numbers {
        float param1 = 0, param2 = 0;
        FIELDS(param1, param2)
    };
    Params<Numbers> numbers_{*this};

public:
    float ShareOf(const EntityTower& tower) const {
        return tower.towerId == static_cast<int>(EnumTowerId::Solax) ? numbers_->param2 : numbers_->param1;
    }
};
REGISTER_PERK(LunaxBreak, Level150, 121);

// Marks come from OnHurt here and from the two moon perks below through Leave. Glow counts them on
// a timer and turns the number into attack for the team.
class LunaxMoonlightSkillHandler final : public Perk {  // who strikes at the moon is marked by it
    struct Numbers {
        float chance = 0, duration1 = 0, attack = 0, hitRate = 0, attack1 = 0, max = 0, addRate = 0;
        FIELDS(chance, duration1, attack, hitRate, attack1, max, addRate)
    };
    Params<Numbers> numbers_{*this};

public:
    // The defaults are the plain mark: the weak kind, at full share, with nothing added.
    struct Mark {
        bool strong = false;
        float share = 1, moreDamage = 0;
    };
    void Leave(EntityEnemy& enemy, const Mark& mark) {
        // The strong mark replaces the weak one; left beside it, the enemy would carry both.
        if (mark.strong) enemy.Combat().RemoveBuff("LunaxAttackReduce");
        // The share scales both reductions: an attack of 0.2 at a share of 0.5 becomes -10.
        Give(enemy, {.BuffName = mark.strong ? "LunaxAttackSuperReduce" : "LunaxAttackReduce",
                     .Value1 = numbers_->attack * mark.share * -100,
                     .Duration = numbers_->duration1,
                     .Value2 = numbers_->hitRate * mark.share * -100,
                     .Value3 = -mark.moreDamage});
    }
    float StrongerBy() const { return numbers_->addRate; }  // the marks of the twin moons

private:
    Hears Whom() const override { return Hears::All; }
    bool EvenSealed() const override { return true; }  // the others still share it
    void OnStart() override {
        Every(Pace, [this] { Glow(); });
    }
    void OnHurt(EntityTower& tower, DamageAction& hit) override {
        const bool own = &tower == &Tower();
        // A hit may have no creator, or one whose body is no enemy; both end as null here and
        // leave no mark.
        auto* enemy = hit.Creator ? dynamic_cast<EntityEnemy*>(hit.Creator->Body()) : nullptr;
        if (!enemy || enemy->IsDead() || hit.AttackTargetType != AttackTargetType::PrimaryTarget) return;
        const bool strong = own && Newest();
        // A weak mark is not laid over an existing one, a strong one may be. Chance comes last, so
        // no roll is made for a hit that could not mark anyway.
        if (ShareOf(tower) <= 0 || (!strong && IsMarked(*enemy)) || !Chance(numbers_->chance)) return;
        Leave(*enemy, {.strong = strong, .share = ShareOf(tower)});
    }
    // Lunax counts in full. Without LunaxBreak the others have 0, so they neither leave marks nor
    // gain attack.
    float ShareOf(const EntityTower& tower) const {
        const auto* shared = Other<LunaxBreak>();
        return &tower == &Tower() ? 1 : shared ? shared->ShareOf(tower) : 0;
    }
    void Glow() {
        const float each = numbers_->attack1;
        // Five marks of 0.03 under a max of 0.1 give a glow of 0.1 and three layers, each worth a
        // third of it, so the layers together still make up the whole.
        const float glow = std::min(static_cast<float>(Enemies(IsMarked).size()) * each, numbers_->max);
        // Rounding lifts a quotient such as 2.9999 over 3 before the cast cuts off its fraction.
        // The test comes first because each may be 0 and is divided by.
        const int layers = each > 0 ? static_cast<int>(glow / each + Rounding) : 0;  // they stand on its icon
        EachSlime([&](EntityTower& tower) {
            // Lunax itself gains nothing from the glow until it is evolved.
            const float share = &tower == &Tower() && !Evolved() ? 0 : ShareOf(tower);
            Stack(tower, {.BuffName = "LunaxAttackAdd", .Value1 = glow / std::max(layers, 1) * share * 100},
                  share > 0 ? layers : 0);
        });
    }
    static constexpr float Rounding = 1e-3f;
};
REGISTER_PERK(LunaxMoonlightSkillHandler, Skill, 12102);

// Four blows at fixed times after the cast: two go by attack, two by the target's maximum health.
// Each gathers its enemies anew, so one that arrives between two blows is struck by the later
// ones.
class LunaxFallingTwinMoonsSkillHandler final : public Perk {
    struct Numbers {
        float attack1 = 0, hpRateMin1 = 0, hpRateMax1 = 0, bossRate1 = 0;
        float attack2 = 0, hpRateMin2 = 0, hpRateMax2 = 0, bossRate2 = 0, damageincrease = 0;
        FIELDS(attack1, hpRateMin1, hpRateMax1, bossRate1, attack2, hpRateMin2, hpRateMax2, bossRate2, damageincrease)
    };
    Params<Numbers> numbers_{*this};

    // The first moon takes most from the healthy, the second from the wounded. Both fall as the timeline shows it, also
    // when Lunax has fallen meanwhile.
    void OnCast(EntityTower&, engine::Vec3) override {
        PlaySound(EnumSound::tf_Lunaxskill1);
        // Rolled once, so both strikes are critical or neither is; the two blows by health are not
        // told of it.
        const bool critical = SkillCritical();
        Phase& moons = Tower().Lasting();
        moons.After(2, [=, this] { Strike(numbers_->attack1, critical); });
        moons.After(2.2f, [this] {
            EachEnemy(&EntityEnemy::CanAttacked, [this](EntityEnemy& enemy) {
                // With rates of 0.02 and 0.1, half health gives 0.06 and full health the whole
                // 0.1.
                const float rate = std::lerp(numbers_->hpRateMin1, numbers_->hpRateMax1, enemy.HP() / enemy.MaxHP());
                Hit(enemy, {.maxHp = rate, .lessForBosses = numbers_->bossRate1});
            });
        });
        moons.After(2.5f, [=, this] { Strike(numbers_->attack2, critical); });
        moons.After(2.7f,
                    [this] { EachEnemy(&EntityEnemy::CanAttacked, [this](EntityEnemy& enemy) { Wane(enemy); }); });
    }
    void Strike(float attack, bool critical) {
        EachEnemy(&EntityEnemy::CanAttacked, [&](EntityEnemy& enemy) { Hit(enemy, {.attack = attack}, critical); });
    }
    void Wane(EntityEnemy& enemy) {
        // The ends are swapped here, so the rate grows as health falls: with 0.02 and 0.1, a
        // quarter of health left gives 0.08.
        const float rate = std::lerp(numbers_->hpRateMax2, numbers_->hpRateMin2, enemy.HP() / enemy.MaxHP());
        const float damage = DamageTo(enemy, {.maxHp = rate, .lessForBosses = numbers_->bossRate2});
        if (damage <= 0) return;  // where a single boss stands against all, nothing of this counts
        Hit(enemy, damage);
        auto* moonlight = Other<LunaxMoonlightSkillHandler>();
        if (!moonlight || !Evolved() || enemy.IsDead()) return;
        enemy.Combat().RemoveBuff("LunaxAttackSuperReduce");  // which may be weaker
        // An addRate of 0.5 makes this mark one and a half times as strong as one at full share.
        moonlight->Leave(enemy, {.strong = true,
                                 .share = 1 + moonlight->StrongerBy(),
                                 .moreDamage = Newest() ? numbers_->damageincrease : 0});
    }
};
REGISTER_PERK(LunaxFallingTwinMoonsSkillHandler, Skill, 12101);

class LunaxNewMoonBurstSkillHandler final : public Perk {
    struct Numbers {
        float attack = 0;
        FIELDS(attack)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float Reach = 1.2f;

    void OnEnemyDying(EntityEnemy& dying) override {
        // A dying enemy may be due for another burst or none; this perk acts only when the answer
        // is Moon.
        if (LastBurstOf(dying.Combat()) != LastBurst::Moon) return;
        See(EnumEntity::SSLunaxXinyuebaofa, dying.GetNode().WorldPosition());
        // One roll serves the whole burst, not one for each enemy in it.
        const bool critical = SkillCritical();
        EachEnemy(Within(dying, Reach), [&](EntityEnemy& enemy) {
            Hit(enemy, {.attack = numbers_->attack}, critical);
            auto* moonlight = Other<LunaxMoonlightSkillHandler>();
            // An enemy with the strong mark is passed over, because Leave clears only the weak
            // kind and would put a weak mark beside the strong one.
            if (moonlight && Evolved() && !enemy.IsDead() && !enemy.Combat().HaveBuff("LunaxAttackSuperReduce"))
                moonlight->Leave(enemy, {.strong = Newest()});
        });
    }
};
REGISTER_PERK(LunaxNewMoonBurstSkillHandler, Skill, 12103);

class Lunax200SkillHandler final : public Perk {  // a full moon over the road: the more enemies it sees, the better
    struct Numbers {
        float dodgeRate = 0, criticalRate = 0, param1 = 0, param2 = 0, max = 0;
        int enemyNumber = 0;
        FIELDS(dodgeRate, criticalRate, param1, param2, max, enemyNumber)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        SeeInRange(*this, EnumEntity::LunaxFullMoonNight, 3.1f);
        // What is lent depends on the range, while Shine counts enemies wherever they stand.
        Lend({.buff = {.BuffName = "LunaxFMNDodgeReduce",
                       .Value1 = numbers_->dodgeRate * -100,
                       .Value2 = -numbers_->criticalRate},
              .where = InRange()});
        // Shine divides by enemyNumber, so a zero must not start the timer.
        if (numbers_->enemyNumber > 0) Every(Pace, [this] { Shine(); });
    }
    void Shine() {
        const int enemies = static_cast<int>(Enemies().size());
        // Only whole groups count: seven enemies with an enemyNumber of 3 make two layers, and max
        // is the limit.
        Stack(Tower(), {.BuffName = "LunaxFMNDodgeAdd", .Value1 = numbers_->param1, .Value2 = numbers_->param2},
              std::min(enemies / numbers_->enemyNumber, static_cast<int>(numbers_->max)));
    }
};
REGISTER_PERK(Lunax200SkillHandler, Skill, 12104);

}  // namespace
}  // namespace kelvrax
