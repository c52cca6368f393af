/*
 * Works out when the player's pass begins and ends: from the server's dates when PassRemoteFlag is
 * set, otherwise by counting three-week cycles from FirstDay.
 */
#include "data/player/pass/PassTimeUtils.h"

#include "data/player/GameInfo.h"
#include "data/player/pass/BattlePass.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using std::chrono::days;

constexpr days CycleDays3{21};
constexpr DateTime FirstDay{std::chrono::sys_days(std::chrono::year(2024) / 2 / 9)};

DateTime TimeOf(std::int64_t milliseconds) {
    // 0 stands for no date and becomes the earliest time instead of 1970.
    return milliseconds == 0 ? MinDateTime : DateTimeUtility::FromUnixTimeSeconds(milliseconds / 1000);
}

}  // namespace

DateTime PassTimeUtils::FindThisDay(DateTime during) {
    // Whole days count: 9 to 29 February 2024 give 1 March, and 1 March itself already gives 22
    // March.
    const auto since = std::chrono::duration_cast<days>(during - FirstDay);
    return FirstDay + CycleDays3 * (since / CycleDays3 + 1);
}

DateTime PassTimeUtils::FindThisDay() {
    if (GameInfo::Get().PassRemoteFlag) return TimeOf(RemotePass.Get().EndTime);
    return FindThisDay(ServerTimeComponent::GetServerDate());
}

DateTime PassTimeUtils::FindStartDay() {
    if (GameInfo::Get().PassRemoteFlag) return TimeOf(RemotePass.Get().StartTime);
    return FindThisDay() - CycleDays3 + days(1);  // as the reports have always had it
}

}  // namespace kelvrax
