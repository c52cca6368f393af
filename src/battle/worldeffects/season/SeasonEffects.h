// The rules of a league's season, as far as they change the battle: each that is switched on is a small effect of its
// own.
#pragma once

#include "battle/worldeffects/WorldEffectBase.h"
#include "net/SeasonRules.h"

namespace kelvrax {

using EffectStatus = std::map<std::string, std::string>;

class SeasonEffect : public WorldEffectBase {
public:
    // What an interrupted run goes on with
    virtual void GetStatusData(EffectStatus&) const {}
    virtual void SetStatusData(const EffectStatus&) {}
};

std::vector<std::unique_ptr<SeasonEffect>> SeasonEffects(const ChampionWorldEffectConfig& rules);

// All rules for panels, also those that hold before the battle: who may come, how many, without which blessings
struct SeasonLimits {
    int slimes = 1;
    bool noPassingBlessings = false, noBlessings = false;
};
WorldEffectRows SeasonRows(const ChampionWorldEffectConfig& rules, const SeasonLimits& limits);

}  // namespace kelvrax
