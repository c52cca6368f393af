/*
 * Builds the rules of a season from its configuration: SeasonEffects at the end makes one object
 * for each enabled rule and hands the list over to the caller. The objects copy the numbers they
 * need, so they don't depend on the configuration afterwards. The battle then calls their hooks
 * for slimes, enemies, hits and deaths, and Describe fills the panel from the same numbers. Haste,
 * Parasites and SuperWarriors do the work for the rules that hold one; their effects mostly pass
 * the calls on.
 */
#include "battle/worldeffects/season/SeasonEffects.h"

#include <limits>

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/worldeffects/Haste.h"
#include "battle/worldeffects/Parasites.h"
#include "battle/worldeffects/SuperWarriors.h"
#include "battle/worldeffects/season/ChosenSlimes.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

// ---- what enemies can do

class WorldEffectAddMoveSpeed final : public SeasonEffect {
public:
    explicit WorldEffectAddMoveSpeed(const WorldEffectAddMoveSpeedDto& rule) : haste_(rule.DeltaSec, rule.SpeedRate) {}

private:
    // The names under which a battle's status keeps the two values. Writing and reading share
    // them, and a status with other names would be passed over silently.
    static constexpr const char *KeyMultiple = "EnemyMoveSpeed.multiple", *KeyTimer = "EnemyMoveSpeed.timer";

    // Points into this object, so it is valid only as long as the effect lives.
    const Haste* Hurry() const override { return &haste_; }
    // Time moves the haste on for the level, while WorldAttributeToEnemy brings an enemy that
    // comes later up to it.
    void Update(const BattleTime& time) override { haste_.Update(Level(), time.dt); }
    void WorldAttributeToEnemy(EntityEnemy& enemy) override { haste_.Reach(enemy); }
    void GetStatusData(EffectStatus& status) const override {
        status[KeyMultiple] = std::to_string(haste_.Steps());
        status[KeyTimer] = fmt::format("{}", haste_.Passed());
    }
    // Starts from the present values, so a status that lacks one of the keys changes only the
    // other. Both then go to Resume together, as steps and the time passed belong to one state.
    void SetStatusData(const EffectStatus& status) override {
        int steps = haste_.Steps();
        float passed = haste_.Passed();
        Read(status, KeyMultiple, steps);
        Read(status, KeyTimer, passed);
        haste_.Resume(steps, passed);
    }
    template <class T>
    static void Read(const EffectStatus& status, const char* key, T& value) {
        // A missing or empty entry is normal and passes without a word; only text that can't be
        // read as a number is logged.
        const auto text = status.find(key);
        if (text == status.end() || text->second.empty()) return;
        if (!rec::SetText(rec::TypeOf<T>(), &value, text->second))
            engine::Log::Error("The season's {} can't be {}", key, text->second);
    }
    void Describe(WorldEffectRows& rows) const override {
        // Share and period are asked of haste_, which is the only holder of the rule's numbers.
        rows.Add("status.faster", {Bane(haste_.Share())}, "World/EnemiesHurry", {fmt::format("{}", haste_.Period())});
    }

    Haste haste_;
};

class WorldEffectDeadHitForbid final : public SeasonEffect {
    void WorldAttributeToEnemy(EntityEnemy& enemy) override { ForbidInstantKills(enemy); }
    void Describe(WorldEffectRows& rows) const override { rows.Add("status.invincible", {}, "World/NoInstantKills"); }
};

class WorldEffectDragonEvolution final : public SeasonEffect {
public:
    // Filled by position, so the order of chance, size, attack and health has to match the fields
    // of SuperWarriors.
    explicit WorldEffectDragonEvolution(const DragonEvolutionDto& rule)
        : warriors_{rule.Chance, rule.SizeIncrease, rule.AttackBonus, rule.HealthBonus} {}

private:
    void WorldAttributeToEnemy(EntityEnemy& enemy) override { warriors_.Meet(enemy); }
    void Describe(WorldEffectRows& rows) const override { warriors_.Describe(rows); }

    const SuperWarriors warriors_;
};

// Each time so many more enemies have been killed, the next one that dies brings a stack. A slime that bears as many as
// it can gets no more.
class WorldEffectEnemyCurse final : public SeasonEffect {
public:
    explicit WorldEffectEnemyCurse(const EnemyCurseDto& rule) : rule_(rule) {}

private:
    void WorldAttributeWhenEnemyDead(EntityEnemy&) override {
        // Without a positive count there is no rule, and a 0 would be divided by below.
        if (rule_.TriggerCount <= 0) return;
        // Whole division gives the stacks due so far: with a count of 10, 19 kills make 1 and 20
        // make 2.
        const int due = Level().Purse().KillEnemyCount / rule_.TriggerCount;
        // Stores the new number and compares the old one. The first death always ends here, since
        // due_ starts at the largest int, and so only records where the battle stands. After that
        // a stack comes when the number grows; if it grows by several at once, it is still a
        // single stack.
        if (std::exchange(due_, due) >= due) return;
        for (EntityTower* tower : Level().Towers().All()) {
            AddCurseBuff(*tower, "MummyCurseHp", rule_.HealthReduction);
            AddCurseBuff(*tower, "MummyCurseAttack", rule_.AttackReduction);
        }
    }
    void AddCurseBuff(EntityTower& tower, const char* name, float share) const {
        // Checked for each of the two buffs by itself, so one may still grow while the other is
        // full. A share of 0 means that this half of the curse is off.
        if (!tower.Stands() || share == 0 || tower.Combat().GetBuffStackCount(name) >= rule_.MaxStacks) return;
        // The share becomes a negative percentage, scaled by what EntityEnemy::ShareOf gives for
        // this slime: 0.06 at a factor of 1 makes -6 for each stack.
        tower.Combat().AddBuff({.BuffName = name,
                                .Value1 = -share * 100 * EntityEnemy::ShareOf(&tower),
                                .Duration = rule_.Duration,
                                .CustomStackCount = rule_.MaxStacks,
                                .TakesHealth = true});
    }
    void Describe(WorldEffectRows& rows) const override {
        const auto number = [](auto value) { return fmt::format("{}", value); };
        // The order is that of the places in the text: kills, most stacks, duration.
        rows.Add("status.cursed", {}, "World/KillsCurse",
                 {number(rule_.TriggerCount), number(rule_.MaxStacks), number(rule_.Duration)});
        // These are the plain shares of the rule, without the factor a single slime may have.
        rows.Add("status.weaker", {Bane(-rule_.AttackReduction), Bane(-rule_.HealthReduction)},
                 "World/MummyCurseStack");
    }

    const EnemyCurseDto rule_;
    int due_ = std::numeric_limits<int>::max();  // stacks until now; a battle may begin with kills
};

class WorldEffectEnemyHpFirstBelowThreshold final : public SeasonEffect {
public:
    explicit WorldEffectEnemyHpFirstBelowThreshold(const EnemyHpBelowThresholdDto& rule) : rule_(rule) {}

private:
    // Tells the caller whether the threshold has been passed. With 0.5 and 1000 health, 500 is
    // still false and 499 is true. Nothing here remembers who already had the shield, so giving it
    // only once depends on the caller heeding the result.
    bool WorldAttributeOnEnemyHpFirstBelowThreshold(EntityEnemy& enemy) override {
        if (enemy.HP() >= enemy.MaxHP() * rule_.HpThreshold) return false;
        // An enemy killed by the same blow gets no shield, but the answer is still true, as it did
        // fall below.
        if (!enemy.IsDead()) enemy.GiveExtraHp(enemy.MaxHP() * rule_.ShieldIncrease);
        return true;
    }
    void Describe(WorldEffectRows& rows) const override {
        const std::string below = Percent(rule_.HpThreshold);
        rows.Add("status.shielded", {{"<" + below, below, false}, Bane(rule_.ShieldIncrease)}, "World/ShieldBelow");
    }

    const EnemyHpBelowThresholdDto rule_;
};

class WorldEffectEnemyImmuneAllControl final : public SeasonEffect {
    void WorldAttributeToEnemy(EntityEnemy& enemy) override {
        // All four immunities go under one key, so they can only be taken off together.
        enemy.Combat().AddActionControl("WorldEffectImmuneAllControl",
                                        ActionControlType::ImmuneControl | ActionControlType::ImmuneWorld2 |
                                            ActionControlType::ImmuneAllEffect | ActionControlType::ImmuneKnockBack);
    }
    void Describe(WorldEffectRows& rows) const override { rows.Add("status.invincible", {}, "World/NoControl"); }
};

class WorldEffectForcedDodge final : public SeasonEffect {
public:
    explicit WorldEffectForcedDodge(const ForcedDodgeDto& rule) : rule_(rule) {}

private:
    void WorldAttributeToEnemy(EntityEnemy& enemy) override {
        // The combat entity gets both numbers and does the counting; the effect itself keeps no
        // state for single enemies.
        enemy.Combat().EnableForcedDodge(rule_.InitialChance, rule_.IncreasePerFail);
    }
    void Describe(WorldEffectRows& rows) const override {
        const std::string first = Percent(rule_.InitialChance);
        rows.Add("status.blinded", {{first, first, false}}, "World/ForcedMisses", {Percent(rule_.IncreasePerFail)});
    }

    const ForcedDodgeDto rule_;
};

class WorldEffectOnEnemyShieldFirstBroken final : public SeasonEffect {
public:
    explicit WorldEffectOnEnemyShieldFirstBroken(const WorldEffectOnEnemyShieldFirstBrokenDto& rule) : rule_(rule) {}

private:
    void WorldAttributeToEnemy(EntityEnemy& enemy) override { enemy.GiveExtraHp(enemy.MaxHP() * rule_.ShieldHpRate); }
    void WorldAttributeWhenEnemyExtraHpClear(EntityEnemy& enemy) override {
        // An enemy's extra health can be cleared more than once, for instance when the threshold
        // rule gives it a new shield. The check for the buff keeps the attack boost from being
        // added a second time.
        if (!enemy.IsDead() && !enemy.Combat().HaveBuff("WorldEffectAtk"))
            enemy.Combat().AddBuff({.BuffName = "WorldEffectAtk", .Value1 = rule_.ShieldBrokenAttackBoost * 100});
    }
    void Describe(WorldEffectRows& rows) const override {
        const std::string first = Percent(rule_.ShieldHpRate);
        rows.Add("status.shielded", {{first, first, false}, Bane(rule_.ShieldBrokenAttackBoost)}, "World/TwoBars");
    }

    const WorldEffectOnEnemyShieldFirstBrokenDto rule_;
};

// ---- what becomes of the slimes

class WorldEffectPoisonDamage final : public SeasonEffect {
public:
    explicit WorldEffectPoisonDamage(const WorldEffectPoisonDamageDto& rule)
        : parasites_({rule.DamageMaxHpRate, rule.CueMaxHpRate, rule.DamageDeltaSec, rule.MaxBuffCount}) {}

private:
    // Clearing for the slime, hits and deaths all go to the same parasites_, which needs the three
    // of them to keep its count right.
    void WorldAttributeToSlime(EntityTower& tower) override { parasites_.Clear(tower); }
    void OnSlimeHarmed(DamageAction& hit, EntityTower& tower) override { parasites_.Hit(hit, tower); }
    void WorldAttributeWhenEnemyDead(EntityEnemy& enemy) override { parasites_.Die(enemy); }
    void Describe(WorldEffectRows& rows) const override { parasites_.Describe(rows); }

    Parasites parasites_;
};

class WorldEffectShieldForbid final : public SeasonEffect {
    void WorldAttributeToSlime(EntityTower& tower) override {
        constexpr float None = -10000;  // also where gear adds to them
        // All three values are pushed far below zero, so that no part of the shield is left out.
        tower.Combat().AddBuff({.BuffName = "WorldEffectShieldForbid", .Value1 = None, .Value2 = None, .Value3 = None});
    }
    void Describe(WorldEffectRows& rows) const override { rows.Add("status.broken", {}, "World/NoShields"); }
};

// Who is both raised and lowered is lowered.
class WorldEffectSlimeDamage final : public SeasonEffect {
public:
    // A rule that isn't enabled leaves its member as constructed, and the later checks of
    // IsEnabled pass over it.
    explicit WorldEffectSlimeDamage(const ChampionWorldEffectConfig& rules) {
        if (const auto* boost = Enabled(rules.DamageBoost)) boost_ = *boost;
        if (const auto* reduce = Enabled(rules.DamageReduce)) reduce_ = *reduce;
    }

private:
    void WorldAttributeToSlime(EntityTower& tower) override {
        // Sets the buff for a slime that is chosen by its own id or by its element.
        const auto change = [&tower](const ChosenSlimesDto& whose, float share) {
            if (whose.IsEnabled && whose.Has(tower.towerId, static_cast<int>(tower.Element())))
                tower.Combat().ResetBuffValue({.BuffName = "FinalDamageIncrease", .Value1 = share});
        };
        // The order decides: both calls write the same buff, and the later one replaces the value.
        // With a boost of 0.3 and a reduction of 0.2, a slime in both lists ends at -0.2, not at
        // 0.1.
        change(boost_, boost_.BoostValue);
        change(reduce_, -reduce_.ReduceValue);
    }
    void Describe(WorldEffectRows& rows) const override {
        // A row for each rule, so a slime named in both appears in both, though only the reduction
        // holds for it.
        if (boost_.IsEnabled) Tell(rows, boost_, boost_.BoostValue);
        if (reduce_.IsEnabled) Tell(rows, reduce_, -reduce_.ReduceValue);
    }
    static std::string NamesOf(const ChosenSlimesDto& whose) {
        const std::string elements = NamesOfElements(whose.ElementIds), slimes = NamesOfSlimes(whose.TowerIds);
        // Elements come first, as in PicturesOfChosen, so names and pictures run in the same
        // order. The separator is needed only if both parts have text.
        return elements + (elements.empty() || slimes.empty() ? "" : " & ") + slimes;
    }
    static void Tell(WorldEffectRows& rows, const ChosenSlimesDto& whose, float share) {
        // The sign is written here, and the same text serves as the label and as the value.
        const std::string change = (share < 0 ? "-" : "+") + Percent(share);
        rows.Add({.icons = PicturesOfChosen(whose.TowerIds, whose.ElementIds),
                  .numbers = {{change, change, share > 0}},
                  .term = "World/ChosenDamage",
                  .values = {NamesOf(whose)}});
    }

    FinalDamageBoostDto boost_;
    FinalDamageReduceDto reduce_;
};

// Appends the effect if its rule is there and enabled. A rule of the bare WorldEffectBaseDto has
// no numbers to pass on, so its effect is built without arguments.
template <class Effect, class Rule>
void Add(std::vector<std::unique_ptr<SeasonEffect>>& effects, const std::optional<Rule>& rule) {
    if (!Enabled(rule)) return;
    // Has to be decided while compiling: effects without numbers have no constructor that takes a
    // rule, so the other branch wouldn't compile for them.
    if constexpr (std::is_same_v<Rule, WorldEffectBaseDto>)
        effects.push_back(std::make_unique<Effect>());
    else
        effects.push_back(std::make_unique<Effect>(*rule));
}

}  // namespace

// The list keeps this fixed order, whatever the configuration looks like. A new rule needs its own
// line here, or it has no effect.
std::vector<std::unique_ptr<SeasonEffect>> SeasonEffects(const ChampionWorldEffectConfig& rules) {
    std::vector<std::unique_ptr<SeasonEffect>> effects;
    Add<WorldEffectAddMoveSpeed>(effects, rules.MoveSpeed);
    Add<WorldEffectDeadHitForbid>(effects, rules.DeadHitForbid);
    Add<WorldEffectDragonEvolution>(effects, rules.DragonEvolution);
    Add<WorldEffectEnemyCurse>(effects, rules.EnemyCurse);
    Add<WorldEffectEnemyHpFirstBelowThreshold>(effects, rules.HpFirstBelowThreshold);
    Add<WorldEffectEnemyImmuneAllControl>(effects, rules.ImmuneAllControl);
    Add<WorldEffectForcedDodge>(effects, rules.ForcedDodge);
    Add<WorldEffectOnEnemyShieldFirstBroken>(effects, rules.ShieldFirstBrokenAttackBoost);
    Add<WorldEffectPoisonDamage>(effects, rules.PoisonDamage);
    Add<WorldEffectShieldForbid>(effects, rules.ShieldForbid);
    // Raising and lowering share one effect, made if either is enabled, because the reduction must
    // be applied after the boost. It therefore gets the whole configuration and picks out its two
    // rules itself.
    if (Enabled(rules.DamageBoost) || Enabled(rules.DamageReduce))
        effects.push_back(std::make_unique<WorldEffectSlimeDamage>(rules));
    return effects;
}

}  // namespace kelvrax
