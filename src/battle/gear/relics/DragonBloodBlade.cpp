// Against bosses: harder hits, stolen attack, criticals that grow the longer a hero keeps at the same one, and less
// health from the start.
#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

class DragonBloodBlade final : public TeamPerk {
    struct Damage {
        float bossFinalDamage = 0;
        FIELDS(bossFinalDamage)
    };
    struct Theft {
        float stealChance = 0, stealAtk = 0, duration = 0;
        FIELDS(stealChance, stealAtk, duration)
    };
    struct Critical {
        float critRate = 0, critDamage = 0;  // for each second
        int maxStacks = 0;
        FIELDS(critRate, critDamage, maxStacks)
    };
    struct Health {
        float bossMaxHpReduce = 0;
        FIELDS(bossMaxHpReduce)
    };
    Params<Damage> damage_{*this};
    Params<Theft> theft_{*this, 5};
    Params<Critical> critical_{*this, 10};
    Params<Health> health_{*this, 15};

    struct Duel {
        int stacks = 0;
        float next = 0;  // when it grows, by the battle's time
    };
    // Kept for each pair of hero and boss, so one hero's patience doesn't help another, and a hero
    // who returns to an earlier boss finds its stacks again.
    PerTower<PerEnemy<Duel>> duels_;
    PerEnemy<bool> cut_;

    float BeforeHit(EntityTower& tower, CombatEntity& whom, DamageAction& hit) override {
        auto* boss = dynamic_cast<EntityEnemy*>(whom.Body());
        // A boss is known by its type or by the challenge flag. Everyone else gets no bonus and
        // starts no theft, cut or duel.
        if (!boss || (whom.monsterType != "Boss" && !whom.IsBossChallengeMonster)) return 0;
        Steal(tower, *boss);
        Cut(*boss);
        Grow(duels_[tower][*boss], hit);
        return damage_->bossFinalDamage;
    }
    // Moves attack from boss to hero for a while: from 500 attack and a share of 0.1, the hero
    // gets 50 and the boss loses 50. Both buffs last equally long, and a share or duration of 0
    // ends it before the chance is tried.
    void Steal(EntityTower& tower, EntityEnemy& boss) {
        const float attack = boss.Attack() * theft_->stealAtk;
        if (attack <= 0 || theft_->duration <= 0 || !Chance(theft_->stealChance)) return;
        Renew(tower, {.BuffName = "DragonBloodBladeStealAttackSelf", .Value1 = attack, .Duration = theft_->duration});
        Renew(boss, {.BuffName = "DragonBloodBladeStealAttackBoss", .Value1 = -attack, .Duration = theft_->duration});
    }
    void Cut(EntityEnemy& boss) {
        // BeforeHit comes here with hit after hit, so cut_ lets the cut happen once per boss.
        // Otherwise two hits at 0.1 would already leave 0.81 of the health.
        if (!health_ || Mode() == GameMode::GuildRaid || cut_[boss]) return;
        cut_[boss] = true;
        FloatNumeric& full = boss.Combat().Attributes()->HealthPointMax();
        full.SetBase(full.BaseValue() * std::max(1 - health_->bossMaxHpReduce, 0.f));  // what raises it goes on top
        // Matters for a boss whose health now exceeds its maximum. Cut from 10000 to 9000, one
        // that is down to 8000 keeps its 8000.
        if (boss.HP() > boss.MaxHP()) boss.Combat().CurrentHealth().Reset();
    }
    void Grow(Duel& duel, DamageAction& hit) {
        if (!critical_) return;
        const float now = Level().LevelSpendTime;
        // 0 means that the duel has not begun. The first hit merely starts the clock and earns no
        // stack.
        if (duel.next == 0) duel.next = now + 1;
        // A hit adds one stack at most, however long the pause before it: hits at 10, 10.5 and 15
        // seconds leave 0, 0 and 1.
        if (duel.stacks < critical_->maxStacks && now >= duel.next) {
            ++duel.stacks;
            duel.next = now + 1;
        }
        const auto stacks = static_cast<float>(duel.stacks);
        // A hit that is critical already skips the chance but still gains the damage below. With 4
        // stacks at 0.05 it is multiplied by 1.2.
        if (!hit.IsCritical && Chance(critical_->critRate * stacks)) {
            hit.IsCritical = true;
            hit.HurtType = EnumAttackEnemy::CRITICAL;
        }
        if (hit.IsCritical) hit.DamageValue *= 1 + critical_->critDamage * stacks;
    }
};
REGISTER_PERK(DragonBloodBlade, Relic, 204001);

}  // namespace
}  // namespace kelvrax
