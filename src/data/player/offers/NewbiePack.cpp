#include "data/player/offers/NewbiePack.h"

#include "data/player/MemberInfo.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/Receipt.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/store/DataPacks.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/PurchaseEvents.h"

namespace kelvrax::MemberDataManager {
namespace {

constexpr int Bought = 2, Taken = 3, Over = 4;

}  // namespace

std::int64_t NewbiePackEnd() {
    DateTime offered = ServerTimeComponent::GetServerTime();
    DateTimeUtility::TryParse(MemberInfo::Get().NewbiePackUnlockDate, offered);
    return (offered + std::chrono::days(3)).time_since_epoch().count();
}

NewbieOffer GetNewbiePackState() {
    const int state = MemberInfo::Get().NewbiePackState;
    if (state == Bought) return NewbieOffer::Bought;
    if (state == Taken) return NewbieOffer::Taken;
    const bool isOver = state == Over || ServerTimeComponent::GetMillisecondTimestamp() >= NewbiePackEnd();
    return isOver ? NewbieOffer::Over : NewbieOffer::Open;
}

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

std::vector<RewardsDto> ClaimNewbiePack() {
    const int begun = getNewbiePackClimeDayCount();
    std::vector<RewardsDto> goods;
    for (int day = MemberInfo::Get().NewbiePackClaimState + 1; day <= begun; ++day)
        std::ranges::copy(RewardUtil::Read(GetData<NewbiePackData>().RewardsOf(day)), std::back_inserter(goods));
    if (GetNewbiePackState() != NewbieOffer::Bought || goods.empty()) return {};
    Grant grant({"claim", "home_window", "newbie_pack", "newbie_pack", "material"});
    grant.Add(RewardUtil::MergeRewards(goods));
    grant.With([begun] {
        MemberInfo::Change([begun](MemberInfoDto& member) {
            member.NewbiePackClaimState = begun;
            if (member.NewbiePackBuyDate.empty()) member.NewbiePackBuyDate = ServerTimeComponent::GetServerTimeStr();
            if (begun == 3) member.NewbiePackState = Taken;
        });
    });
    std::vector<RewardsDto> given;
    DBComponent::Transaction([&] {
        const Receipt receipt;
        given = grant.Commit();
        const StoreData* pack = GetData<DataStore>().GetData(EnumStore::NewbiePack);
        OrderDataManager::AddGiven(OrderDataManager::IdOfLast(pack->ProductId), receipt.Given());
    });
    return given;
}

}  // namespace kelvrax::MemberDataManager
