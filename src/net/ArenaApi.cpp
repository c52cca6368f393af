#include "net/ArenaApi.h"

#include <algorithm>

namespace kelvrax {
namespace {

// In the order of their places, which begin at 0 without a gap.
void Line(std::vector<PresetTowerDataDto>& slimes) {
    std::ranges::stable_sort(slimes, {}, &PresetTowerDataDto::socketId);
    std::int32_t place = 0;
    for (PresetTowerDataDto& slime : slimes) slime.socketId = place++;
}

}  // namespace

// Both sides send as many slimes.
PvpGameConfig ChallengeResp::ToPvpGameConfig(PresetDataDto attacker, std::vector<FightPlayerInfoDto> players) const {
    PvpGameConfig config;
    static_cast<DuelRules&>(config) = *this;
    config.presetAttacker = std::move(attacker);
    config.presetDefender = PresetDataDto::From(presetDefender.value_or(PresetAAllDataDto{}), PresetMode::Defense);
    config.fightPlayerInfoList = std::move(players);
    auto &mine = config.presetAttacker.presetSlimeDefender, &theirs = config.presetDefender.presetSlimeDefender;
    Line(mine);
    Line(theirs);
    if (theirs.size() > mine.size()) theirs.resize(mine.size());
    return config;
}

}  // namespace kelvrax
