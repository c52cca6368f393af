// Vulcayen sets enemies on fire, and gives his own speed away for strength. When he is in danger, he takes it back.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/ForTeam.h"
#include "battle/perks/LastBurst.h"

namespace kelvrax {
namespace {

// These perks give named buffs to the tower and its enemies, and find each other through Other.
// The cannon's cast goes over the enemies and lights them itself or by way of the karmic fire
// perk, which hands its numbers back to the cannon's Ignite, so the burn is built in one place.
// The ritual slows the tower at the start and pays it in attack; the anger perk strips that
// slowdown for a while and has the ritual put it back. The three names below tie the perks
// together: what one gives under a name, another looks for or removes under it.
constexpr const char *Ignited = "VulcanCannonIgnited", *Slower = "SSFireAttackSpeedReduce",
                     *Relief = "VulcanSacrificeRitual";

class VulcayenBreak final : public ForTeam {  // all hit better and harder, without him too
    struct Numbers {
        float dodgeRate = 0, hitRate = 0, finalDamageRate = 0;
        FIELDS(dodgeRate, hitRate, finalDamageRate)
    };
    Params<Numbers> numbers_{*this};

    Hears Whom() const override { return Hears::Always; }
    // The two gains go in as they are, but the dodge rate is negated and multiplied by 100: 0.05
    // becomes -5.
    void Help(EntityTower& tower) override {
        Give(tower, {.BuffName = "SSFireHitAdd",
                     .Value1 = numbers_->hitRate,
                     .Value2 = numbers_->finalDamageRate,
                     .Value3 = numbers_->dodgeRate * -100});
    }
};
REGISTER_PERK(VulcayenBreak, Level150, 114);

// Each second it burns for so often his attack, and for a share of the full health of all but bosses.
struct Fire {
    float attack = 0, maxHp = 0, seconds = 0;
};

class VulcanCannonSkillHandler final : public Perk {
    struct Numbers {
        float attack2 = 0, time = 0, param1 = 0, param2 = 0, crit = 0, max = 0, time2 = 0;
        FIELDS(attack2, time, param1, param2, crit, max, time2)
    };
    Params<Numbers> numbers_{*this};

    void OnCast(EntityTower& vulcayen, engine::Vec3) override;

public:
    // The cannon's own numbers as a fire. The karmic fire perk asks for them too while IsOld
    // holds, so both ways of lighting then burn alike.
    Fire OldFire() const { return {numbers_->param1, numbers_->param2, numbers_->time}; }
    // The strength of the burn is reckoned when it is lit: with an attack of 200, fire.attack 0.5
    // and a health part of 30 it is 130, and on a boss 100. moreDamage comes in as a positive
    // number and is negated here, so callers must not negate it.
    void Ignite(EntityEnemy& enemy, const Fire& fire, float moreDamage) {
        const float health = enemy.IsBoss() ? 0 : enemy.PartOfHealth(fire.maxHp);
        Give(enemy, {.BuffName = Ignited,
                     .Value1 = Attack() * fire.attack + health,
                     .Duration = fire.seconds,
                     .Value2 = -moreDamage,
                     .Interval1 = 1,
                     .IsSkillEffect1 = true});
    }
};
REGISTER_PERK(VulcanCannonSkillHandler, Skill, 11401);
REGISTER_PERK(VulcanCannonSkillHandler, Skill, 11411);  // against the bosses of the challenge

class ThreeThoundKarmicFireSkillHandler final : public Perk {
    struct Numbers {
        float probability = 0, param1 = 0, param2 = 0, time = 0, damageincrease = 0, attack = 0, time2 = 0;
        FIELDS(probability, param1, param2, time, damageincrease, attack, time2)
    };
    Params<Numbers> numbers_{*this};

    // A hit without a bullet has no attribute and lights nothing, nor does a bullet that is not
    // the main one. The chance stands last, so it is rolled just for hits that could light the
    // enemy.
    void OnArrive(EntityTower&, EntityEnemy& enemy, DamageAction& hit) override {
        const BulletAttribute* shot = hit.slimeBulletAttribute();
        if (shot && shot->isMainBullet && !enemy.IsDead() && Chance(numbers_->probability)) Ignite(enemy);
    }
    // Looks at the burn on the dying enemy itself, so it depends on the buff still being there at
    // this moment. An attack of 0.1 is given as 10; IsOld decides which of the two times it lasts.
    void OnEnemyDying(EntityEnemy& enemy) override {
        if (enemy.Combat().HaveBuff(Ignited) && LastBurstOf(enemy.Combat()) == LastBurst::Others)
            Give(Tower(), {.BuffName = "SSFireBleedAttackAdd",
                           .Value1 = numbers_->attack * 100,
                           .Duration = IsOld() ? numbers_->time : numbers_->time2});
    }

public:
    // The cannon gives the buff, so its Attack() counts and not this perk's. Without a cannon
    // nothing is lit.
    void Ignite(EntityEnemy& enemy) {
        auto* cannon = Other<VulcanCannonSkillHandler>();
        if (!cannon) return;
        cannon->Ignite(enemy, IsOld() ? cannon->OldFire() : Fire{numbers_->param1, numbers_->param2, numbers_->time},
                       Evolved() ? numbers_->damageincrease : 0);
    }
};
REGISTER_PERK(ThreeThoundKarmicFireSkillHandler, Skill, 11403);

void VulcanCannonSkillHandler::OnCast(EntityTower& vulcayen, engine::Vec3) {
    vulcayen.Combat().Attributes()->BeforeSkillAttack().SetBase(Attack());  // the shell's, which is still in the air
    auto* karmicFire = Other<ThreeThoundKarmicFireSkillHandler>();
    const bool old = IsOld();
    int ignited = 0;
    EachEnemy(&EntityEnemy::CanAttacked, [&](EntityEnemy& enemy) {
        // Counts whoever the cast goes over, whether or not a branch below lights him; the
        // critical bonus grows with this number.
        ++ignited;
        // Lit before the hit below, so an enemy whom that hit kills already carries the buff that
        // the karmic fire perk looks for at a death.
        if (Evolved() && karmicFire)
            karmicFire->Ignite(enemy);
        else if (old)
            Ignite(enemy, OldFire(), 0);
        if (!old) Hit(enemy, {.maxHp = numbers_->attack2, .lessForBosses = 1});
    });
    // With crit 0.02 and max 0.1, three enemies give 0.06 and eight give 0.1 instead of 0.16. A
    // cast that met nobody gives no buff at all.
    if (Newest() && ignited > 0 && Level().GetGameMode() != GameMode::BossChallenge)
        Give(vulcayen, {.BuffName = "VulcanCannonCritical",
                        .Value1 = std::min(numbers_->crit * static_cast<float>(ignited), numbers_->max),
                        .Duration = numbers_->time2});
}

class SacrificeRitualSkillHandler final : public Perk {
    struct Numbers {
        float attackSpeed = 0, attack = 0, damage = 0, time = 0, cd = 0;
        int enemyNumber = 0;
        FIELDS(attackSpeed, attack, damage, time, cd, enemyNumber)
    };
    Params<Numbers> numbers_{*this};
    Phase rest_{*this};  // before the next relief
    // Deaths since the start or the last relief. It goes on rising during the rest, so the first
    // death after it may bring relief at once.
    int killed_ = 0;

    void OnStart() override {
        killed_ = 0;
        Pay();
        Give(Tower(), {.BuffName = "SSFireAttackAdd", .Value1 = numbers_->attack * 100, .Value2 = numbers_->damage});
    }
    void OnEnemyDying(EntityEnemy&) override {  // many deaths make it easier to bear for a while
        // The order counts: the death is added before the rest and the slowdown are looked at, so
        // neither makes it go lost. While anger has taken the slowdown away there is nothing to
        // relieve.
        if (!Newest() || ++killed_ < numbers_->enemyNumber || rest_.Running() || !Tower().Combat().HaveBuff(Slower))
            return;
        killed_ = 0;
        rest_.Begin(numbers_->cd);
        Relieve(numbers_->time);
    }

public:
    bool Costs() const { return numbers_->attackSpeed != 0; }
    void Pay() { Give(Tower(), {.BuffName = Slower, .Value1 = numbers_->attackSpeed * -100}); }
    // Gives back half of what Pay takes: an attackSpeed of 0.3 is -30 there and 15 here.
    void Relieve(float seconds) {
        Give(Tower(), {.BuffName = Relief, .Value1 = numbers_->attackSpeed * 50, .Duration = seconds});
    }
};
REGISTER_PERK(SacrificeRitualSkillHandler, Skill, 11402);

class BurnWithAngerSkillHandler final : public Perk {  // for a while he is as fast as ever
    struct Numbers {
        float param1 = 0, time = 0, cd = 0;
        FIELDS(param1, time, cd)
    };
    Params<Numbers> numbers_{*this};
    // anger_ is how long the slowdown stays away, calm_ the wait before low health may bring that
    // on again.
    Phase anger_{*this}, calm_{*this};
    bool risen_ = false;  // who has risen may be angry at once

    void OnStart() override {
        // exchange sets the flag and tells what it was, so the wait begins at the first start and
        // later ones leave calm_ as it is.
        if (!std::exchange(risen_, true)) calm_.Begin(numbers_->cd);
    }
    // A cast neither asks for calm_ nor begins it, so the wait for low health is untouched. If the
    // ritual costs no speed, there is nothing to win back.
    void OnCast(EntityTower&, engine::Vec3) override {
        auto* ritual = Other<SacrificeRitualSkillHandler>();
        if (ByStars() && ritual && ritual->Costs()) Rage();
    }
    void OnFrame(float) override {
        // With param1 0.3 and 1000 full hit points he must be below 300; at exactly 300 nothing
        // happens.
        if (calm_.Running() || Tower().HP() >= Tower().MaxHp() * numbers_->param1) return;
        calm_.Begin(numbers_->cd);
        Rage();
    }
    void Rage() {
        anger_.Begin(numbers_->time);
        CombatEntity& combat = Tower().Combat();
        // Must be read before the buffs are removed. It is kept as a point in time, so relief runs
        // on during the anger: at 100 with 6 seconds left it is 106, and if the anger ends at 104,
        // 2 seconds are given back; if it ends at 108, none.
        const double relievedUntil = combat.Now() + combat.GetBuffRemainDuration(Relief);
        combat.RemoveBuff(Slower);
        combat.RemoveBuff(Relief);
        anger_.AtEnd([this, relievedUntil] {
            auto* ritual = Other<SacrificeRitualSkillHandler>();
            // Both are asked again at the end, since the ritual may have gone or the tower fallen
            // in the meantime.
            if (!ritual || !Tower().Stands()) return;
            ritual->Pay();
            const auto left = static_cast<float>(relievedUntil - Tower().Combat().Now());
            if (left > 0) ritual->Relieve(left);
        });
    }
};
REGISTER_PERK(BurnWithAngerSkillHandler, Skill, 11404);

}  // namespace
}  // namespace kelvrax
