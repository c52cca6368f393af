/*
 * Bundles the season's effects into one composited effect. The constructor builds them from the
 * rules and hands them an interrupted run's status if there is any; GetStatusData gathers that
 * status from them again.
 */
#include "battle/worldeffects/season/WorldEffectChampion.h"

namespace kelvrax {
namespace {

WorldEffectComposited::Effects EffectsOf(const ChampionWorldEffectConfig& rules) {
    WorldEffectComposited::Effects effects;
    for (auto& effect : SeasonEffects(rules)) effects.push_back(std::move(effect));
    return effects;
}

}  // namespace

WorldEffectChampion::WorldEffectChampion(const ChampionWorldEffectConfig& rules, const SeasonLimits& limits)
    : WorldEffectComposited(EffectsOf(rules)), rules_(rules), limits_(limits) {
    if (!rules.StatusData.empty()) Each([&rules](SeasonEffect& effect) { effect.SetStatusData(rules.StatusData); });
}

template <class F>
void WorldEffectChampion::Each(F action) const {
    // The cast holds because EffectsOf fills the list with nothing but SeasonEffects.
    for (const auto& effect : WorldEffects) action(static_cast<SeasonEffect&>(*effect));
}
EffectStatus WorldEffectChampion::GetStatusData() const {
    // The effects share this one map, so their keys must differ.
    EffectStatus status;
    Each([&status](const SeasonEffect& effect) { effect.GetStatusData(status); });
    return status;
}

}  // namespace kelvrax
