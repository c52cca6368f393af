/*
 * Signs in with the device's unique id as the user. BeginLoginFlow sends the request, and its
 * reply fills the current user and then fires a LoginEventArgs. The privacy step completes with
 * true and asks nothing.
 */
#include "data/player/CurrentUserInfoManager.h"
#include "engine/app/Events.h"
#include "engine/device/Device.h"
#include "framework/events/LoginEvents.h"
#include "net/QuickEventHandleBridge.h"
#include "net/QuickStartApi.h"

namespace kelvrax {

engine::Task<bool> QuickEventHandleBridge::EnsurePrivacyAsync() {
    co_return true;
}

std::string QuickEventHandleBridge::Channel() {
    return "50197";
}

// Signs this device's own user in.
void QuickEventHandleBridge::BeginLoginFlow() {
    const std::string& user = engine::Device::UniqueId();
    // The channel goes out twice, as a number here and as text from Channel(); a change has to
    // reach both.
    const CheckUserInfoReqDto ask{user, "Player", "token of " + user, 50197, Channel()};
    CheckUserInfo.Send(ask, [user](const Reply<CheckUserInfoRespDto>& answer) {
        auto& current = CurrentUserInfoManager::Instance();
        current.UserId = user;
        current.NickName = answer->nickName;
        current.Channel = Channel();
        current.MemberId = answer->memberId;
        current.MemberNo = answer->memberNo;
        current.AccessToken = answer->accessToken;
        LoginParam player{answer ? "Success" : "Fail", user, answer->memberNo, answer->nickName};
        player.NewFlag = answer->newFlag;
        // Fired last, so listeners find CurrentUserInfoManager already filled.
        engine::Events::Fire(LoginEventArgs{.loginParam = player});
    });
}

}  // namespace kelvrax
