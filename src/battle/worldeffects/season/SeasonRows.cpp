// A season's rules as panels explain them, in one order: the town's blessings, whom it changes, who may come, and then
// what happens in battle.
#include "battle/worldeffects/season/ChosenSlimes.h"
#include "battle/worldeffects/season/SeasonEffects.h"

namespace kelvrax {
namespace {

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

WorldEffectRows SeasonRows(const ChampionWorldEffectConfig& rules, const SeasonLimits& limits) {
    WorldEffectRows rows;
    if (limits.noBlessings || limits.noPassingBlessings) rows.Add("spring.1", {}, Fountain(limits));
    if (const auto* only = Enabled(rules.ElementRestriction))
        rows.Add(PictureOfChosen({}, only->ElementIds), {}, "World/OnlyElements", {NamesOfElements(only->ElementIds)});
    if (const auto* only = Enabled(rules.TowerRestriction))
        rows.Add(PictureOfChosen(only->TowerIds, {}), {}, "World/OnlySlimes", {NamesOfSlimes(only->TowerIds)});
    for (const auto& effect : SeasonEffects(rules)) rows.Add(effect->Rows());
    if (limits.slimes > 1) {
        const std::string count = std::to_string(limits.slimes);
        rows.Add({.icon = "module.Slime",
                  .numbers = {{count, count}},
                  .term = limits.slimes == 2 ? "Game/Two slimes team up for battle."
                                             : "Game/Three slimes team up for battle."});
    }
    return rows;
}

}  // namespace kelvrax
