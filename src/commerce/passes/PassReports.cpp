/*
 * Sends what happens in the battle pass to the statistics as battle_pass events. ReportPass adds
 * the pass's number, dates and stored experience to what its caller names, so the functions below
 * differ in the action and their own fields. The figures are read at the moment of the call:
 * whether a report comes before or after a change to GameInfo decides which state it tells.
 */
#include "commerce/passes/PassReports.h"

#include "data/player/GameInfo.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/pass/BattlePass.h"
#include "data/player/pass/PassTimeUtils.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

void ReportPass(const char* action, const Parameters& more) {
    const GameInfoDto& game = GameInfo::Get();
    const DateTime end = PassTimeUtils::FindThisDay();
    ReportEvent("battle_pass",
                Parameters{{"action", action},
                           {"bp_type", "default"},
                           {"event_time", DateTimeUtility::Compute(end, ServerTimeComponent::GetServerTime())},
                           {"bp_number", game.PassGroupConfigId},
                           {"bp_xp", game.PassExp},
                           {"bp_extra_xp", game.PassExtraExp},
                           {"extra_reward_num", game.PassExtraBoxNum},
                           {"start_date", DateTimeUtility::Format(PassTimeUtils::FindStartDay())},
                           {"end_date", DateTimeUtility::Format(end)}} +
                    more);
}

}  // namespace

void ReportPassOpened() {
    ReportPass("appear", {{"bp_lvl", GameInfo::Get().PassCanClaimMaxLayerNum}});
}
void ReportPassClaim(int layer, int track) {
    // Indexed by track: 0 is the free one, called normal here, and a number past 2 would read
    // beyond the array.
    constexpr const char* types[] = {"normal", "premium", "ultimate"};
    ReportPass("claim", {{"pass_type", types[track]}, {"bp_lvl", layer}, {"reward_type", "normal"}});
}
void ReportPassExtra(int boxes) {
    // The track is given as normal here too; reward_type tells boxes from a layer's reward.
    ReportPass("claim", {{"pass_type", "normal"}, {"reward", boxes}, {"reward_type", "extra"}});
}
void ReportPassLevel(int layer, const char* by) {
    ReportPass("lvl_up", {{"pass_type", "ultimate"}, {"bp_lvl", layer}, {"reach_type", by}});
}

}  // namespace kelvrax
