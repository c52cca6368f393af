// Lava Lane
#include "battle/combat/AttributeComponent.h"
#include "battle/enemies/Heard.h"
#include "battle/enemies/MultiMode.h"
#include "framework/events/BattleEvents.h"

namespace kelvrax {
namespace {

// Ties the enemy names of this world to their classes, most of whose effects are set up once in
// OnStart. They burn heroes, heal enemies by a part of each one's own health, or return damage.
// The summoner also keeps a repeated action going, which calls in the hellfire registered last.
// The assassin instead answers Rescue, which lets it go on after its first death.
constexpr int Hellfire = 5002;

REGISTER_FOES(EntityEnemy, "EntityFlamePioneerEnemy");
REGISTER_FOES(HeardArcher, "EntityFlameArcherEnemy");
REGISTER_FOES(MultiModeInfantry<>, "MMEntityFlamePioneerEnemy");
REGISTER_FOES(MultiModeArcher<HeardArcher>, "MMEntityFlameArcherEnemy");

class EntityFlameAssassinEnemy final : public EntityEnemy {  // survives its first death
    static constexpr float Left = 100;                       // hit points
    struct Numbers {
        float time = 0;
        FIELDS(time)
    };
    Params<Numbers> numbers_{*this};
    bool fell_ = false;

    void OnStart() override { fell_ = false; }
    bool Rescue() override {
        // The first call finds false and goes on, and leaves true behind, so a second death is
        // final until OnStart clears it.
        if (std::exchange(fell_, true)) return false;
        SetIsDead(false);
        // It comes back with 100 hit points, or with all it can have if that is less: a maximum of
        // 60 gives 60.
        Combat().Attributes()->HealthPoint().SetBase(std::min(Left, MaxHP()));
        ResetDamageBefore();
        UpdateHealth();
        // A time of 0 still saves it, but without the protecting buff.
        if (numbers_->time > 0) Give(*this, {.BuffName = "GodDefend", .Duration = numbers_->time});
        return true;
    }
};
REGISTER_FOES(EntityFlameAssassinEnemy, "EntityFlameAssassinEnemy");

class EntityFlameExecutionerEnemy final : public EntityEnemy {  // its armour of magma burns who hits it
    struct Numbers {
        float damagereturn = 0, limit = 0;
        FIELDS(damagereturn, limit)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        IsFristAttack = true;
        Combat().MaxReturnValue = numbers_->limit;
        // Nothing in this class answers a hit. The return comes from this attribute and the limit
        // above, both set once.
        Combat().Attributes()->ReturnDamage().SetBase(numbers_->damagereturn);
        Marks().Came("MagmaArmor");
    }
};
REGISTER_FOES(EntityFlameExecutionerEnemy, "EntityFlameExecutionerEnemy");

class EntityFlameKingEnemy final : public EntityEnemy {  // burns a hero as it arrives
    static constexpr float Burns = 0.1f;
    void OnStart() override {
        // There may be no tower to attack, and then the arrival burns nobody.
        if (EntityTower* tower = AttackedTower())
            Level().Towers().EnemyAttackTower(*this, tower, {.value = tower->MaxHp() * Burns});
    }
};
REGISTER_FOES(EntityFlameKingEnemy, "EntityFlameKingEnemy");

class EntityFlameMasterEnemy final : public HeardMaster {  // heals who is near it
    struct Numbers {
        float hpScale = 0;
        FIELDS(hpScale)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        // The amount differs with who receives it, so make builds the buff for each enemy. With an
        // hpScale of 0.02, one with 1000 hit points gets 20 a second and one with 5000 gets 100.
        Lend({.buff = {.BuffName = "FlamePriestCure"}, .where = Near(2), .make = [this](EntityEnemy& enemy) {
                  return StatusConfigDto{
                      .BuffName = "FlamePriestCure", .Value1 = enemy.MaxHP() * numbers_->hpScale, .Interval1 = 1};
              }});
    }
};
REGISTER_FOES(EntityFlameMasterEnemy, "EntityFlameMasterEnemy");

// As long as it lives, the heroes burn and the enemies heal. From time to time it calls a hellfire before it.
class EntitySummonerEnemy final : public EntityEnemy {
    static constexpr float Calls = 1.3f, FieldEdge = 4.6f, Before = 1.5f;
    struct Numbers {
        float time1 = 0, damage = 0, hpScale = 0, Summoncd = 15;
        FIELDS(time1, damage, hpScale, Summoncd)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        Level().Tell(GameChangeWeatherEventArgs{true});
        // Pairs with the line above, so the weather doesn't outlast the summoner.
        AtEnd([this] { Level().Tell(GameChangeWeatherEventArgs{false}); });
        // time1 is the interval of the burning, and 0 turns the burning off.
        if (numbers_->time1 > 0)
            EachSlime([this](EntityTower& tower) {
                // The loss is a part of the tower's own health: 0.01 of 2000 takes 20 each time.
                Give(tower, {.BuffName = "DominatorDamage",
                             .Value1 = tower.MaxHp() * numbers_->damage,
                             .Interval1 = numbers_->time1});
            });
        // The cure beats at Summoncd, so changing that number alters both the healing and the pace
        // of the calls.
        Lend({.buff = {.BuffName = "DominatorCure"}, .make = [this](EntityEnemy& enemy) {
                  return StatusConfigDto{.BuffName = "DominatorCure",
                                         .Value1 = enemy.MaxHP() * numbers_->hpScale,
                                         .Interval1 = numbers_->Summoncd};
              }});
        // The first call may come at once. After that the cast is counted in, which makes 16.3
        // seconds with the default.
        WheneverReady(0, Calls + numbers_->Summoncd, [this] {  // also while it is held
            // It waits until it has come in past this edge. Here and below, false says that
            // nothing was cast.
            if (GetNode().WorldPosition().x >= FieldEdge) return false;
            // One summoned enemy on the field, whoever brought it, is enough to hold back the
            // next.
            if (!Enemies([](EntityEnemy& enemy) { return enemy.isSummon; }).empty()) return false;
            Cast("zhaohuan_left", Calls, [this] {
                // Read inside the callback and not when the cast begins, so the hellfire appears
                // before the place where the summoner stands by then.
                const engine::Vec3 here = GetNode().WorldPosition();
                // The wall lies towards smaller x, so it is subtracted: from 4 the hellfire comes
                // at 2.5.
                Summon(Hellfire, 1, [&](int) { return here - engine::Vec3{Before, 0}; });
            });
            return true;
        });
    }
};
REGISTER_FOES(EntitySummonerEnemy, "EntitySummonerEnemy");

class EntitySummonedEnemy final : public EntityEnemy {  // the hellfire
    struct Numbers {
        float SummonHP = 1, SummonATK = 1;
        FIELDS(SummonHP, SummonATK)
    };
    Params<Numbers> numbers_{*this};

    bool CanDropItem() const override { return false; }
    void OnStart() override {
        AttackRange = 2;
        // Both numbers are factors, and the default of 1 leaves the parent's values as they are.
        TakeAfterParent(numbers_->SummonHP, numbers_->SummonATK);
        Cast("chuxian", 0);
    }
};
REGISTER_FOES(EntitySummonedEnemy, "EntitySummonedEnemy");

}  // namespace
}  // namespace kelvrax
