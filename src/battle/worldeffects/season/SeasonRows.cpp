// A season's rules as panels explain them, in one order: the town's blessings, whom it changes, who may come, and then
// what happens in battle.
#include "battle/worldeffects/season/ChosenSlimes.h"
#include "battle/worldeffects/season/SeasonEffects.h"

namespace kelvrax {
namespace {

using Rules = ChampionWorldEffectConfig;

// Picks the text by which blessings are off. The caller asks only when at least one flag is set,
// so the last return stands for passing blessings alone.
const char* Fountain(const SeasonLimits& limits) {
    if (limits.noBlessings && limits.noPassingBlessings)
        return "Home/The Fountain of Faith is being disrupted by a powerful force, temporarily preventing both "
               "temporary and permanent buffs from taking effect.";
    if (limits.noBlessings)
        return "Home/The Fountain of Faith is being disrupted by a powerful force, temporarily preventing permanent "
               "buffs from taking effect.";
    return "Home/The Fountain of Faith is being disrupted by a powerful force, temporarily preventing temporary buffs "
           "from taking effect.";
}

}  // namespace

WorldEffectRows SeasonRows(const Rules& rules, const SeasonLimits& limits) {
    WorldEffectRows rows;
    // Builds each rule's effects from a config that holds just this one rule, so that rows follow
    // the order of the arguments here and not the order in which SeasonEffects lists them. It
    // needs a default-made config to have no rule switched on, or that rule's rows would come
    // again with every argument.
    const auto tell = [&](auto... which) {
        const auto alone = [&](auto rule) {
            Rules one;
            one.*rule = rules.*rule;
            for (const auto& effect : SeasonEffects(one)) rows.Add(effect->Rows());
        };
        (alone(which), ...);
    };
    if (limits.noBlessings || limits.noPassingBlessings) rows.Add("spring.1", {}, Fountain(limits));
    tell(&Rules::DamageBoost, &Rules::DamageReduce);
    // The two restrictions get their rows straight from the listed ids, without passing through
    // SeasonEffects.
    if (const auto* only = Enabled(rules.ElementRestriction))
        rows.Add({.icons = PicturesOfChosen({}, only->ElementIds),
                  .term = "World/OnlyElements",
                  .values = {NamesOfElements(only->ElementIds)}});
    if (const auto* only = Enabled(rules.TowerRestriction))
        rows.Add({.icons = PicturesOfChosen(only->TowerIds, {}),
                  .term = "World/OnlySlimes",
                  .values = {NamesOfSlimes(only->TowerIds)}});
    tell(&Rules::EnemyCurse, &Rules::DragonEvolution, &Rules::DeadHitForbid, &Rules::MoveSpeed, &Rules::PoisonDamage);
    // One slime is the plain case and gets no row. With 2 the row carries the number 2 and the
    // text for two; higher counts take the text for three.
    if (limits.slimes > 1) {
        const std::string count = std::to_string(limits.slimes);
        rows.Add({.icons = {"module.Slime"},
                  .numbers = {{count, count}},
                  .term = limits.slimes == 2 ? "Game/Two slimes team up for battle."
                                             : "Game/Three slimes team up for battle."});
    }
    tell(&Rules::ShieldForbid, &Rules::ForcedDodge, &Rules::ImmuneAllControl, &Rules::ShieldFirstBrokenAttackBoost,
         &Rules::HpFirstBelowThreshold);
    return rows;
}

}  // namespace kelvrax
