#include "net/login/AreaController.h"

#include "data/player/AccountDataManager.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/store/DataStore.h"
#include "framework/ServerTimeComponent.h"
#include "net/login/AccessTokenHelper.h"

namespace kelvrax {
namespace {

void Remember(const MemberAreaRespDto& member) {
    auto& user = CurrentUserInfoManager::Instance();
    user.AreaCode = member.areaCode;
    user.AccessToken = member.accessToken;
    user.MemberId = member.memberId;
    user.AreaName = member.areaName;
    user.gameZoneId = member.gameZoneId;
    user.gameZoneName = member.gameZoneName;
    AccountDataManager::Change([&](MemberAccountDto& account) {
        if (account.MemberId != 0 && account.AreaCode != member.areaCode) return;  // it stays with its first area
        account.MemberId = member.memberId;
        account.AreaCode = member.areaCode;
    });
}

}  // namespace

engine::Task<Reply<MemberAreaRespDto>> AreaController::LoginAndUpdateAreaInfo() {
    MemberLoginAreaDto ask{CurrentLoginUserInfoManager::Instance().OriginalUserId};
    if (const MemberAccountDto* account = AccountDataManager::Get()) ask.memberAccountDto = *account;
    const auto& members = Collection<MemberInfoDto>::All();
    if (!members.empty()) ask.memberInfoDtos = members.begin()->second;
    std::string& since = ask.memberInfoDtos.NewMemberFirstLoginTime;
    if (since.empty()) since = ServerTimeComponent::GetServerTimeStr();
    const auto member = co_await QueryAndSaveMemberInfo(ask);
    if (member) {
        Remember(*member);
        Enter(member->areaCode);
    }
    co_return member;
}

void AreaController::Enter(const std::string& areaCode) {
    const int priceSystem = areaCode == "area_default" ? 1 : 2;
    GetData<DataStore>().InitPriceSystem(priceSystem);
    GetData<DataTower>().InitServerType(priceSystem);
    Requests::SetAccessTokenAction(AccessTokenHelper::ShowDialog);
}

}  // namespace kelvrax
