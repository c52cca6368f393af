// Twilight Ancient Tree
#include "battle/LevelControl.h"
#include "battle/combat/AttributeComponent.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/Bring.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/enemies/Heard.h"
#include "battle/entities/EntityParticle.h"
#include "data/EnumEntity.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

// Three foes here keep the field full. A priest sows a limited number of seeds, and a seed that
// outlives its time hatches into a magician, a guard or another priest. A guard turns into a seed
// of its own kind without being replaced: the same object changes its health, look and behaviour
// and later changes back. Buffs, holds and sizes are kept under names, and whoever gives one must
// take it away under the same name.
constexpr int Magician = 2003, Guard = 2004, Priest = 2005, Seed = 2007;

// Who is near it is hard to hurt and can't be held. The first time it dies it becomes a seed, and grows again out of it
// unless the seed is destroyed.
class EntityAncientTreeGuardEnemy final : public EntityEnemy {
    // Aura marks what it lends to others, Own what it has itself. Because the names differ, a
    // guard that leaves another guard's circle loses just the loan and still can't be held.
    static constexpr const char *Aura = "AncientTreeGuardAura", *Own = "AncientTreeGuardImmune";
    static constexpr ActionControlType Unheld = ActionControlType::ImmuneControl | ActionControlType::ImmuneAllEffect;
    struct Numbers {
        float damagereduce = 0.3f, auraRange = 2, seedHpRate = 0.3f, seedDuration = 5, reviveHpRate = 0.5f;
        FIELDS(damagereduce, auraRange, seedHpRate, seedDuration, reviveHpRate)
    };
    Params<Numbers> numbers_{*this};
    Phase guards_{*this};
    // seed_ is true only while it is a seed; fell_ stays true after the first death, so there is
    // no second seed.
    bool seed_ = false, fell_ = false;
    // The full maximum from before it became a seed, kept until it grows again.
    float health_ = 0;

    bool StandsStill() const override { return seed_; }
    void OnStart() override {
        // Cleared on each start, so a guard that is used again has its second life back.
        seed_ = fell_ = false;
        Look("foe.AncientTreeGuard");
        Combat().AddActionControl(Own, Unheld);
        GuardOthers();
    }
    void GuardOthers() {
        guards_.Begin();
        // A loan of two parts, a buff and a hold, so give and take are written out by hand. They
        // must mirror each other: a part added in one and forgotten in the other would stay on
        // foes who have left the circle.
        guards_.Lend({.buff = {.BuffName = Aura, .Value1 = numbers_->damagereduce},
                      .where = [near = Near(numbers_->auraRange)](
                                   EntityEnemy& other) { return !other.isSummon && near.Fits(other); },
                      .give =
                          [this](EntityEnemy& other) {
                              other.Combat().AddBuff({.BuffName = Aura, .Value1 = numbers_->damagereduce}, &Combat());
                              other.Combat().AddActionControl(Aura, Unheld);
                          },
                      .take =
                          [](EntityEnemy& other) {
                              other.Combat().RemoveBuff(Aura);
                              other.Combat().RemoveActionControl(Aura);
                          }});
    }

    void OnReceiveDead(const EntityDeadEvent& event) override {  // the seed comes before all else
        // A clear death never becomes a seed, as the test stops before BecomeSeed. When a seed
        // does come of it, the base class doesn't hear of the death at all.
        if (event.isClearDead || !BecomeSeed()) EntityEnemy::OnReceiveDead(event);
    }
    bool BecomeSeed() {
        // exchange sets the flag and returns the old value in one step: the first death passes,
        // and any later one, as a seed or grown again, is final.
        if (std::exchange(fell_, true)) return false;
        SetIsDead(false);
        // A seed protects nobody; the circle is drawn anew in Grow.
        guards_.End();
        seed_ = true;
        Taunt(true);
        // Must be read before SetHealth overwrites the base value. With 1000, the seed gets a
        // maximum of 300 and begins full; grown again it has 1000 as its maximum and 500 left.
        health_ = Combat().Attributes()->HealthPointMax().BaseValue();
        SetHealth(health_ * numbers_->seedHpRate, 1);
        Look("foe.AncientTreeSeed");
        Play("shuzhong");
        After(numbers_->seedDuration, [this] { Grow(); });
        return true;
    }
    // Undoes each thing that BecomeSeed changed: standing still, taunting, health, look and the
    // circle. fell_ alone stays.
    void Grow() {
        seed_ = false;
        Taunt(false);
        SetHealth(health_, numbers_->reviveHpRate);
        Look("foe.AncientTreeGuard");
        StrikeAtOnce();
        Level().ShowEntity<EntityParticleAutoHide>(EnumEntity::World20ReviveEffect,
                                                   EntityData(GetNode().WorldPosition()));
        Play("walk", true);
        GuardOthers();
    }
    void SetHealth(float most, float share) {
        // The maximum comes first, because the next line takes its share from MaxHP(), which
        // builds on it.
        Combat().Attributes()->HealthPointMax().SetBase(most);
        Combat().Attributes()->HealthPoint().SetBase(MaxHP() * share);
        ResetDamageBefore();
        UpdateHealth();
    }
    // The flag and the visible mark belong together, so they are changed in this one place.
    void Taunt(bool on) {
        IsFristAttack = on;
        on ? Marks().Came("Taunts") : Marks().Gone("Taunts");
    }
};
REGISTER_FOES(EntityAncientTreeGuardEnemy, "EntityAncientTreeGuardEnemy");

class EntityAncientTreePriestEnemy final : public HeardMaster {  // makes others grow, and sows new ones
    static constexpr const char* Ring = "AncientTreeRing";
    struct Numbers {
        float cd = 6, time1 = 3, sizeRate = 0.2f, atkscale = 0.2f, hpScale = 0.2f, regenRate = 0.01f, miracleCd = 8;
        int maxNum = 1, number = 2;
        FIELDS(cd, time1, sizeRate, atkscale, hpScale, regenRate, miracleCd, maxNum, number)
    };
    Params<Numbers> numbers_{*this};
    int sown_ = 0;

    void OnStart() override {
        sown_ = 0;
        if (numbers_->cd > 0 && numbers_->time1 > 0) Every(numbers_->cd, [this] { Crown(); });
        if (numbers_->miracleCd > 0) Every(numbers_->miracleCd, [this] { Sow(); });
    }
    // Picks up to most foes who either have the ring or lack it. Other priests, bosses, summoned
    // foes and those out of reach never get one.
    std::vector<EntityEnemy*> Candidates(int most, bool crowned) {
        return Some(most, [this, crowned](EntityEnemy& other) {
            return other.EnemyId() != EnemyId() && !other.IsBoss() && !other.isSummon && other.InReach() &&
                   other.Combat().QuickHaveBuff(Ring) == crowned;
        });
    }
    void Crown() {  // who has no ring yet comes first
        const std::vector<EntityEnemy*> fresh = Candidates(numbers_->maxNum, false);
        // Asked for before the fresh ones get their rings, so nobody is chosen twice. With maxNum
        // = 3 and two without a ring, one ring is renewed. Those who have it already don't grow a
        // second time.
        for (EntityEnemy* other : Candidates(numbers_->maxNum - static_cast<int>(fresh.size()), true)) GiveRing(*other);
        const float size = 1 + numbers_->sizeRate;
        for (EntityEnemy* other : fresh) {
            GiveRing(*other);
            other->Scales().ApplyScaleModifier(Ring, {size, size, 1}, numbers_->time1, ScaleMode::Multiply);
        }
    }
    void GiveRing(EntityEnemy& other) {
        // Attack and health are in percent, the regeneration is an amount: 1% of 500 health is 5
        // for each interval.
        other.Combat().ResetBuff({.BuffName = Ring,
                                  .Value1 = numbers_->atkscale * 100,
                                  .Duration = numbers_->time1,
                                  .Value2 = numbers_->hpScale * 100,
                                  .Value3 = other.MaxHP() * numbers_->regenRate,
                                  .Interval3 = 1});
    }
    void Sow() {
        constexpr float NearestX = -1.5f, Margin = 0.5f;
        const EntityPlayer* wall = Level().Towers().entityPlayer();
        // Without a wall the right edge of the field is unknown, so nothing is sown and no seed is
        // used up.
        if (!wall || sown_ >= numbers_->number) return;
        // Counted before the seed is brought, so an attempt that brings none uses up one of the
        // priest's seeds too.
        ++sown_;
        const auto [down, up] = Level().Area().GetEnemyAreaY();
        const engine::Vec3 place{RandomUtils::Range(NearestX, wall->GetRangePointX()),
                                 RandomUtils::Range(down + Margin, up - Margin)};
        // Marked as summoned, the seed gets neither a ring from a priest nor the circle of a
        // guard.
        if (EntityEnemy* seed = Bring(*this, Seed, place)) seed->isSummon = true;
    }
};
REGISTER_FOES(EntityAncientTreePriestEnemy, "EntityAncientTreePriestEnemy");

class EntityAncientTreeSeedEnemy final : public EntityEnemy {  // somebody hatches, unless it is destroyed in time
    static constexpr const char* Own = "AncientTreeSeed";
    static constexpr float Sprouts = 0.6f, Hatches = 0.6f;
    struct Numbers {  // its priest's
        float miracleDuration = 5, miracleSeedHpRate = 0.3f;
        FIELDS(miracleDuration, miracleSeedHpRate)
    };
    Params<Numbers> numbers_{*this};
    // True just between sprouting and hatching, the only time in which it can be attacked.
    bool closed_ = false;

    bool CanAttacked() const override { return closed_ && EntityEnemy::CanAttacked(); }
    bool CanDropItem() const override { return false; }
    bool StandsStill() const override { return true; }
    bool FollowsMagnet() const override { return true; }

    void OnStart() override {
        constexpr int Last = 50;
        AttackPriority = Last;
        AttributeComponent& own = *Combat().Attributes();
        // The seed is as hard as its priest allows: 30% of 1000 makes 300. If the priest is
        // already gone, it keeps the health it came with.
        if (ParentEntityEnemy && ParentEntityEnemy->HasCombat())
            own.HealthPointMax().SetBase(ParentEntityEnemy->MaxHP() * numbers_->miracleSeedHpRate);
        own.HealthPoint().SetBase(MaxHP());
        closed_ = false;
        BeUntouchable(true);
        Play("chuxian");
        // It can't be hurt for the first 0.6 seconds. Then the heroes have miracleDuration, 5
        // seconds, to destroy it; it starts to hatch at 5.6 and the new foe stands there at 6.2.
        After(Sprouts, [this] {
            closed_ = true;
            BeUntouchable(false);
            Play("daiji", true);
        });
        After(Sprouts + numbers_->miracleDuration, [this] { Hatch(); });
    }
    void BeUntouchable(bool on) {
        // The old entry goes first, so that just one stands under this name. Knocking back is
        // ruled out in both states; only the ban on harm comes and goes.
        Combat().RemoveActionControl(Own);
        Combat().AddActionControl(Own, on ? ActionControlType::ImmuneKnockBack | ActionControlType::HurtForbid
                                          : ActionControlType::ImmuneKnockBack);
    }
    // From here on nothing can stop it any more: it is closed to attacks while the effect plays.
    // The place is noted now and used when the foe appears.
    void Hatch() {
        closed_ = false;
        BeUntouchable(true);
        const engine::Vec3 place = GetNode().WorldPosition();
        Level().ShowEntity<EntityParticleAutoHide>(EnumEntity::World20ReviveEffect, EntityData(place));
        After(Hatches, [this, place] {
            const int drawn = RandomUtils::Next(100);
            // Below 34 comes a magician, from 34 to 66 a guard, from 67 on a priest. Out of 100
            // equal draws that makes 34, 33 and 33.
            Bring(*this, drawn < 34 ? Magician : drawn < 67 ? Guard : Priest, place);
            Hide();
        });
    }
};
REGISTER_FOES(EntityAncientTreeSeedEnemy, "EntityAncientTreeSeedEnemy");

}  // namespace
}  // namespace kelvrax
