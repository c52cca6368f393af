/*
 * Works out which wheel tokens the points of the current run have earned and describes them as a
 * ladder for others to claim. The one thing stored is how many tokens have been converted, under a
 * key with the cycle's id, so a new cycle starts from its own count. Points are never deducted
 * from the game's total; the remainder is computed from that count.
 */
#include "minigames/golf/GolfTokens.h"

#include "data/player/Value.h"
#include "minigames/golf/GolfShots.h"

namespace kelvrax {
namespace {

int CycleId() {
    return GolfGame().Info() ? GolfGame().Info()->cycleId : 0;
}

constexpr Value<int> Converted{"golf.cycleId."};
std::string OfRun(int cycleId) {
    return fmt::format("{}.point.convert.wheel.ticket.count", cycleId);
}
int ConvertedCount() {
    return Converted.Get(OfRun(CycleId()));
}

std::vector<LadderStep> NewSteps() {
    std::vector<LadderStep> steps;
    const std::string token = fmt::format("{}&1", static_cast<int>(EnumMaterial::GolfWheelToken));
    const std::int64_t due = GolfGame().Points() / GolfTokens::PointsOfToken;
    // With 2500 points and one token converted, due is 3, so steps 2 and 3 arise, at 1600 and 2400
    // points. Points() then gives 2500 - 800 = 1700.
    for (int index = ConvertedCount() + 1; index <= due; ++index)
        steps.push_back({index, std::int64_t{index} * GolfTokens::PointsOfToken, {token}});
    return steps;
}

}  // namespace

std::int64_t GolfTokens::Points() {
    return GolfGame().Points() - std::int64_t{ConvertedCount()} * PointsOfToken;
}

void GolfTokens::ForgetLastRun() {
    // Removes the count of the directly preceding cycle id only.
    Converted.Remove(OfRun(CycleId() - 1));
}

Ladder GolfTokens::Steps() {
    return {.key = "golf.wheel.tokens",
            .run = "golf",
            .source = {.Action = "get",
                       .Screen = "golf_window",
                       .Source = "golf_window",
                       .ItemId = "GolfPoint2WheelTicket",
                       .Type = "material"},
            .steps = NewSteps,
            .reached = [] { return GolfGame().Points(); },
            .claimed = [] { return std::vector<Ladder::Claim>(); },
            .record = [](const Ladder::Claim& claim) { Converted.Set(OfRun(CycleId()), claim.id); },
            .code =
                [](const Ladder::Claim& claim) {
                    return fmt::format("golf.2.wheel.ticket.cycleId.{}.index.{}", CycleId(), claim.id);
                }};
}

}  // namespace kelvrax
