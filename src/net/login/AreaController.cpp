/*
 * Signs a player in by area and makes that area the current one. LoginAndUpdateAreaInfo gathers
 * the saved account and member records into one request; a good reply is stored by Remember,
 * applied by Enter and only then announced as AreaSignInEventArgs. Enter also serves alone:
 * QuickEventHandle calls it after its own check of the user.
 */
#include "net/login/AreaController.h"

#include "data/player/AccountDataManager.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/Events.h"
#include "engine/app/Session.h"
#include "framework/ServerTimeComponent.h"
#include "net/login/AccessTokenHelper.h"

namespace kelvrax {
namespace {

// Prices and the growth of slimes are those of the player's area. Who signs out leaves it.
class EnteredArea final : public engine::Singleton<EnteredArea> {
public:
    static constexpr int First = 1, Later = 2;
    // Puts prices and growth back to the first area, so that the next player doesn't start with
    // those of the last.
    ~EnteredArea() override { Use(First); }
    void Use(int area) {
        GetData<DataStore>().InitPriceSystem(area);
        GetData<DataTower>().InitServerType(area);
    }
};

void Remember(const MemberAreaRespDto& member) {
    auto& user = CurrentUserInfoManager::Instance();
    user.AreaCode = member.areaCode;
    user.AccessToken = member.accessToken;
    user.MemberId = member.memberId;
    user.AreaName = member.areaName;
    user.gameZoneId = member.gameZoneId;
    user.gameZoneName = member.gameZoneName;
    AccountDataManager::Change([&](MemberAccountDto& account) {
        // An account with MemberId 7 in area A ignores a reply for area B, while one with MemberId
        // 0 takes either.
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
    // A reference into ask, so the server time filled in below travels with the request.
    std::string& since = ask.memberInfoDtos.NewMemberFirstLoginTime;
    if (since.empty()) since = ServerTimeComponent::GetServerTimeStr();
    const auto member = co_await QueryAndSaveMemberInfo(ask);
    if (member) {
        Remember(*member);
        Enter(member->areaCode);
        engine::Events::Fire(AreaSignInEventArgs{*member});
    }
    co_return member;
}

void AreaController::Enter(const std::string& areaCode) {
    // Just area_default counts as First; any other code, even an empty one, gives Later.
    EnteredArea::Instance().Use(areaCode == "area_default" ? EnteredArea::First : EnteredArea::Later);
    Requests::SetAccessTokenAction(AccessTokenHelper::ShowDialog);
}

}  // namespace kelvrax
