// The rules of the league's season, in its battles.
//   world_ = std::make_unique<WorldEffectChampion>(config.WorldEffectConfig);
#pragma once

#include "battle/worldeffects/WorldEffectComposited.h"
#include "battle/worldeffects/season/SeasonEffects.h"

namespace kelvrax {

class WorldEffectChampion final : public WorldEffectComposited {
public:
    explicit WorldEffectChampion(const ChampionWorldEffectConfig& rules, const SeasonLimits& limits = {});

    bool HasPanel() const override { return !WorldEffects.empty(); }  // who may come was told before the battle
    EffectStatus GetStatusData() const;                               // an interrupted run goes on with it

private:
    void Describe(WorldEffectRows& rows) const override { rows.Add(SeasonRows(rules_, limits_)); }
    template <class F>
    void Each(F action) const;

    const ChampionWorldEffectConfig rules_;
    const SeasonLimits limits_;
};

}  // namespace kelvrax
