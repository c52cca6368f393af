// Sully throws hammers of light: they hurt whom they hit and heal it. Fallen enemies store further ones.
#include "battle/LevelControl.h"
#include "battle/combat/CureAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/ForTeam.h"
#include "battle/perks/SkillCounter.h"
#include "battle/shots/EntityEnergy.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/EnumEntity.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr int EnergySpark = 10022;

class SullyBreak final : public ForTeam {  // all recover a share of their full health each second
    struct Numbers {
        float RegenerationMaxHP = 0;
        FIELDS(RegenerationMaxHP)
    };
    Params<Numbers> numbers_{*this};

    void Help(EntityTower& tower) override {
        // The number is a percentage: 2 becomes 0.02, which is 10 hit points a second for a tower
        // with 500.
        const float share = numbers_->RegenerationMaxHP / 100;
        // Value1 is the amount as of now, and the function works it out again from the full health
        // of the moment. It holds the tower weakly and yields 0 when the tower is gone.
        Renew(tower, {.BuffName = "LifeRegeneration",
                      .Value1 = share * tower.MaxHp(),
                      .Interval1 = 1,
                      .ValueCalculateAction1 = [share, tower = engine::Ref<EntityTower>(tower)] {
                          return tower ? share * tower->MaxHp() : 0;  // the world's rules and talents change it
                      }});
    }
};
REGISTER_PERK(SullyBreak, Level150, 110);

// Turns deaths into energy and energy into stored hammers, which HammerofHolyLightSkillHandler
// fetches with TakeAll when it casts.
class PilgrimageSkillHandler final : public Perk {
    struct Numbers {
        float energycount = 0;  // the rest is left for the next one
        int maxstore = 0;
        FIELDS(energycount, maxstore)
    };
    Params<Numbers> numbers_{*this};
    SkillCounter hammers_{*this};
    // What has gathered towards the next hammer. It may be a fraction, as energycount needn't be
    // whole.
    float energy_ = 0;

public:
    // Empties the store and hands the number over, so whoever calls this must throw them: they
    // can't be fetched twice.
    int TakeAll() {
        const int stored = hammers_.Count();
        hammers_.Set(0);
        return stored;
    }

private:
    void OnStart() override { energy_ = 0; }
    void OnEnemyDying(EntityEnemy& enemy) override {
        // With a full store deaths count for nothing: no energy gathers and no spark flies, so the
        // next hammer starts from what was left before.
        if (enemy.isSummon || hammers_.Count() >= numbers_->maxstore) return;
        if (++energy_ >= numbers_->energycount) {
            // Subtracted and not set to zero. With an energycount of 2.5 the third death completes
            // a hammer and leaves 0.5, so the next one takes just two more.
            energy_ -= numbers_->energycount;
            hammers_.Add(1, numbers_->maxstore);
        }
        // Sent for every death that counted, also when no hammer was completed. The counter has
        // changed already and doesn't wait for the spark to arrive.
        EntityEnergy::Send(*this, EnumEntity::EntitySullyEnergy, enemy.HarmPoint().WorldPosition(), Tower(),
                           EnergySpark);
    }
};
REGISTER_PERK(PilgrimageSkillHandler, Skill, 11002);

// Throws one hammer at the strongest enemy and, a little later, the stored ones at whoever is then
// in range. Throw settles the critical, and Land deals the damage and heals Sully.
class HammerofHolyLightSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0, damageheal = 0;
        FIELDS(param1, damageheal)
    };
    Params<Numbers> numbers_{*this};
    // Whom a hammer has landed on before. Land sets it and nothing here resets it.
    PerEnemy<bool> struck_;
    static constexpr float Speed = 15, Apart = 0.2f;  // seconds between two hammers
    static constexpr float Again = 1.25f;             // who was struck before suffers more, and heals more

    bool CanCast() override { return !Enemies(InRange()).empty(); }
    void OnCast(EntityTower&, engine::Vec3) override {
        EntityEnemy* strongest = Level().Waves().CurrentWaveEnemyControl().GetMaxHpTargetInAttackRange();
        // Must stay ahead of TakeAll, which empties the store: otherwise the hammers would be lost
        // without a throw.
        if (!strongest) return;  // what is stored stays
        auto* pilgrimage = Other<PilgrimageSkillHandler>();
        // Worked out once at the cast. The stored hammers carry the same damage, even if the
        // attack changes before they fly.
        const float damage = ByCaster(Attack() * numbers_->param1);
        Throw(*strongest, damage);
        // Counts down, and the count is also the delay: three stored hammers fly after 0.6, 0.4
        // and 0.2 seconds. Each picks its target when it is thrown, and if nobody is in range
        // then, that hammer is spent without effect.
        for (int more = pilgrimage ? pilgrimage->TakeAll() : 0; more > 0; --more)
            After(static_cast<float>(more) * Apart, [this, damage] {
                for (EntityEnemy* enemy : Some(1, InRange())) Throw(*enemy, damage);
            });
    }
    void Throw(EntityEnemy& enemy, float damage) {
        // Rolled for each hammer as it leaves the hand, and carried along until it lands.
        const bool critical = SkillCritical();
        ShootAt(
            enemy, EnumEntity::EntitySullyHammer, [=, this](EntityEnemy& hit) { Land(hit, damage, critical); }, Speed);
    }
    void Land(EntityEnemy& enemy, float damage, bool critical) {
        // Reads the old mark and sets the new one in one step: the first hammer to land counts 1,
        // and later ones on the same enemy 1.25. The order of landing decides, not that of
        // throwing.
        const float share = std::exchange(struck_[enemy], true) ? Again : 1;
        const float more = critical ? 1 + Tower().Combat().SkillCriticalMultiplier() : 1;
        PlaySound(EnumSound::tf_angslimeskill_HIT);
        See(EnumEntity::EntitySullyHammerHit, enemy.GetNode().WorldPosition());
        enemy.ReceiveShare(damage * more * share, critical);
        // The critical isn't part of the healing, but the bonus for a repeated strike is. With a
        // damage of 100 and a damageheal of 0.2, a second strike heals 25, critical or not.
        CureAction(Actor(), Actor(), damage * numbers_->damageheal * share).ApplyCure();
    }
};
REGISTER_PERK(HammerofHolyLightSkillHandler, Skill, 11001);

class TheocracySkillHandler final : public Perk {  // light falls upon everybody
    struct Numbers {
        float summoncd = 0;
        FIELDS(summoncd)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float Lasts = 1.2f;

    void OnStart() override {
        // Without a positive interval there is nothing to repeat, and the skill stays silent.
        if (numbers_->summoncd <= 0) return;
        Every(numbers_->summoncd, numbers_->summoncd + Lasts, [this] {
            // The turn is skipped, not put off: light falls again at the next regular one.
            if (Tower().Combat().HaveBuff("ShihuaXuanyun")) return;  // it is stone
            PlaySound(EnumSound::tf_ang200skill);
            EachEnemy([this](EntityEnemy& enemy) { CastOwn(enemy.Combat().BuffBottomPosition); });
        });
    }
};
REGISTER_PERK(TheocracySkillHandler, Skill, 11003);

}  // namespace
}  // namespace kelvrax
