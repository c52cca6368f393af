/*
 * Gives two countdowns their end each time they are enabled, and leaves the ticking to
 * TimerWrapper.
 */
#include "ui/time/EndTimes.h"

#include "data/player/MemberInfo.h"
#include "data/player/store/AutoBattleCards.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {

void AutoBattleLeftTime::OnEnable() {
    std::optional<DateTime> end;
    // Cards without an end time or with a Status of 0 or less don't count.
    for (const AutoBattleCardDto& card : AutoBattleCardDataManager::CardInfo())
        if (card.Status > 0 && card.EndTime && (!end || *card.EndTime < *end)) end = card.EndTime;
    if (end) SetEndAt(end->time_since_epoch().count());
}

void TravelPackageTime::OnEnable() {
    constexpr int Travel = 7, UsualDays = 3;
    const DRSettingGiftActivity* offer = GetData<DataSettingGiftBagLoader>().GetActivityById(Travel);
    DateTime end = ServerTimeComponent::GetServerTime();
    DateTimeUtility::TryParse(MemberInfo::Get().TravelPackageUnlockDate, end);
    end += std::chrono::days(offer ? offer->Days : UsualDays);
    // Refresh writes no text once the end is past, and the check below never lets the node hide,
    // so the zero text has to be there beforehand.
    Labels().back()->SetValue(DateTimeUtility::doFormatDateStr(0));
    SetEndAt(end.time_since_epoch().count(), [] { return false; });
}

}  // namespace kelvrax
