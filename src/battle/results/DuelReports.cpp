/*
 * Turns a duel into the words and numbers that reports carry. Outcome gathers time, result, rating
 * change and the scores of both sides, and uses Named for the result; Team and Account describe
 * the players.
 */
#include "battle/results/DuelReports.h"

#include <fmt/ranges.h>

#include <cmath>

#include "battle/duel/Duel.h"

namespace kelvrax::DuelReports {
namespace {

// Infinite or undefined damage is reported as 0, and so is a negative sum.
double Dealt(const DuelSide& side) {
    const double dealt = side.Score().dealt;
    return std::isfinite(dealt) ? std::max(dealt, 0.0) : 0;
}

}  // namespace

std::string Named(DuelResult result) {
    // Whatever is neither won nor lost counts as "leave".
    return result == DuelResult::Won ? "win" : result == DuelResult::Lost ? "lose" : "leave";
}

std::string Team(const PresetDataDto& team) {
    std::vector<std::string> slimes;
    for (const PresetTowerDataDto& slime : team.presetSlimeDefender)
        slimes.push_back(ReportText::SlimeAs(slime.towerId, slime.level, slime.starLevel));
    return fmt::format("{}", fmt::join(slimes, "/"));
}

// Servers that keep accounts to themselves tell only the player's number.
std::string Account(const std::string& googleUserId, std::int64_t memberId) {
    if (!googleUserId.empty()) return googleUserId;
    // A number of 0 or below stands for no account and gives an empty text.
    return memberId > 0 ? std::to_string(memberId) : "";
}

Parameters Outcome(const Duel& duel, DuelResult result, std::int64_t ratingChange) {
    // In the reports the attacker is the "user" and the defender the "enemy".
    const DuelSide &own = duel.Attacker(), &rival = duel.Defender();
    return {{"time", duel.Clock().GetGameSecond()},
            {"result", Named(result)},
            {"rating_change", ratingChange},
            {"user_damage_output", Dealt(own)},
            {"user_damage_input", own.Score().taken},
            {"user_kills", own.Purse().KillEnemyCount},
            {"enemy_damage_output", Dealt(rival)},
            {"enemy_damage_input", rival.Score().taken},
            {"enemy_kills", rival.Purse().KillEnemyCount}};
}

}  // namespace kelvrax::DuelReports
