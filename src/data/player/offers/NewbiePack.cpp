#include "data/player/offers/NewbiePack.h"

#include "data/player/MemberInfo.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/PurchaseEvents.h"

namespace kelvrax::MemberDataManager {
namespace {

constexpr int Bought = 2;

}  // namespace

void SetNewbiePackOrder() {
    MemberInfo::Change([](MemberInfoDto& member) {
        member.NewbiePackState = Bought;
        member.NewbiePackClaimState = 0;
        member.NewbiePackBuyDate = ServerTimeComponent::GetServerTimeStr();
    });
    DBComponent::AfterCommit([] { Fire(NewbiePackEventArgs{}); });
}

void CancelNewbiePackOrder() {
    MemberInfo::Change([](MemberInfoDto& member) {
        member.NewbiePackState = 0;
        member.NewbiePackBuyDate.clear();
    });
}

int getNewbiePackClimeDayCount() {
    const DateTime now = ServerTimeComponent::GetServerTime();
    DateTime bought;
    if (!DateTimeUtility::TryParse(MemberInfo::Get().NewbiePackBuyDate, bought)) return 1;
    const auto since = now - std::chrono::floor<std::chrono::days>(bought);
    if (since > std::chrono::days(2)) return 3;
    return since > std::chrono::days(1) ? 2 : 1;
}

bool getNewbiePackCanClime() {
    return MemberInfo::Get().NewbiePackClaimState < getNewbiePackClimeDayCount();
}

std::array<NewbieDay, 3> getNewbiePackClimeInfo() {
    std::array<NewbieDay, 3> days{};
    const int begun = getNewbiePackClimeDayCount();
    for (int i = 0; i < 3; ++i) {
        if (i < MemberInfo::Get().NewbiePackClaimState)
            days[i] = NewbieDay::Claimed;
        else if (i < begun)
            days[i] = NewbieDay::Claimable;
    }
    return days;
}

}  // namespace kelvrax::MemberDataManager
