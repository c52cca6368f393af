/*
 * Pays the reward of the next sign-in day once per server date: Sign takes the day from Signed,
 * looks up its row, and hands the rewards, the new count and the date to one Grant.
 */
#include "data/player/GameInfo.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/tasks/QuestController.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/catalogue/DataDaily.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {

// The next round begins on the day after the last one's end.
int SignIn::Signed() {
    // Right after the last day the count stays at Days. From the next date it reads 0, so Sign
    // pays day 1 and only then overwrites the stored DailyNum. A missed date doesn't set it back.
    const int signedDays = GameInfo::Get().DailyNum;
    return signedDays >= Days && CanSign() ? 0 : signedDays;
}

bool SignIn::CanSign() {
    return GameInfo::Get().LastSignDay != ServerTimeComponent::GetServerDateStr();
}

std::vector<RewardsDto> SignIn::Sign() {
    const int day = Signed() + 1;
    const DRDaily* row = GetData<DataDaily>().GetDailyData(day);
    if (!CanSign() || !row) return {};
    Grant grant({"get", "home_window", "daily_login", "day_" + std::to_string(day), "material"});
    grant.Add(RewardUtil::coverReward(row->Rewards));
    grant.With([day] {
        GameInfo::Change([day](GameInfoDto& game) {
            game.DailyNum = day;
            game.LastSignDay = ServerTimeComponent::GetServerDateStr();
            game.TotalDailyNum = std::min(game.TotalDailyNum + 1, 30);
        });
    });
    return grant.Commit();
}

}  // namespace kelvrax
