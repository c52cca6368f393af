/*
 * Runs the seven-day round of sign-in gifts from two stored values, the number of days signed and
 * the date of the last one. Sign grants the gift of the next day and, with the same grant, moves
 * both values on and counts the day for the daily boxes.
 */
#include "data/player/daily/SignIn.h"

#include "data/player/GameInfo.h"
#include "data/player/daily/DailyController.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/catalogue/DataDaily.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {

// The next round begins on the day after the last one's end.
int SignIn::Signed() {
    const int signedDays = GameInfo::Get().DailyNum;
    // With 7 days signed this still gives 7 for the rest of that day, so the week shows as full;
    // on the next date it gives 0 and Sign starts at day 1.
    return signedDays >= Days && CanSign() ? 0 : signedDays;
}

bool SignIn::CanSign() {
    return GameInfo::Get().LastSignDay != ServerTimeComponent::GetServerDateStr();
}

std::vector<SignDay> SignIn::Week() {
    std::vector<SignDay> week;
    for (int day = 1; day <= Days; ++day) week.push_back({day, CanSign() && day == Signed() + 1, day <= Signed()});
    return week;
}

std::vector<RewardsDto> SignIn::RewardsOf(int day, bool forAdvert) {
    const DRDaily* row = GetData<DataDaily>().GetDailyData(day);
    return row ? RewardUtil::Read(forAdvert ? row->AdRewards : row->Rewards) : std::vector<RewardsDto>();
}

std::vector<RewardsDto> SignIn::Sign(bool forAdvert) {
    if (!CanSign()) return {};
    // Worked out before the grant and captured by value, because Signed and CanSign depend on the
    // fields that the grant changes.
    const int day = Signed() + 1;
    const std::string today = ServerTimeComponent::GetServerDateStr();
    Grant grant({"get", "home_window", "daily_sign", "day_" + std::to_string(day), "material"},
                RewardUtil::GetUniqCode("DailyGift"));
    grant.Add(RewardsOf(day, forAdvert));
    grant.With([=] {
        GameInfo::Change([&](GameInfoDto& game) {
            game.DailyNum = day;
            game.LastSignDay = today;
        });
        DailyController::CountDay();
    });
    return grant.Commit();
}

}  // namespace kelvrax
