/*
 * Carries the player through the channel's sign-in: privacy consent, Init, Login, the game
 * server's check of the user, and at last LoginEventArgs. The channel answers through the on...
 * methods, and each answer moves the flow one step on. What arrives while flowActive_ is false
 * waits in pendingUser_ or pendingLogin_ until BeginLoginFlow, which picks up from wherever things
 * stand and can therefore be called again for a retry. Logging out or switching accounts resets
 * this state through PrepareForRelogin. Escape is handled here too, as a double press that leads
 * to the exit dialog.
 */
#include "net/login/QuickEventHandle.h"

#include "data/player/CurrentUserInfoManager.h"
#include "engine/app/App.h"
#include "engine/app/TapClose.h"
#include "engine/base/Log.h"
#include "engine/device/Input.h"
#include "engine/device/Preferences.h"
#include "engine/record/Json.h"
#include "framework/AppUtility.h"
#include "net/channel/DesktopChannel.h"
#include "net/login/AccessTokenHelper.h"
#include "net/login/AreaController.h"
#include "net/login/ChannelData.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using engine::Log;
using engine::Preferences;

constexpr const char* AgreedKey = "qs_privacy_agreed";
constexpr double ExitBackDoubleTapSeconds = 2;

// What a record says without the password in it.
template <class T>
std::string Masked(T record, std::string T::*secret) {
    // The record came by value, so only the copy is masked and the caller's secret stays usable.
    record.*secret = "***";
    return rec::ToJson(record);
}

void Store(const CheckUserInfoRespDto& member, const ChannelUser& user) {
    auto& current = CurrentUserInfoManager::Instance();
    current.UserId = user.uid;
    current.NickName = member.nickName;
    current.MemberId = member.memberId;
    current.MemberNo = member.memberNo;
    current.Channel = std::to_string(DesktopChannel::Type);
    current.AccessToken = member.accessToken;
    current.AreaCode = member.areaCode;
    current.AreaName = member.areaName;
    current.gameZoneId = member.gameZoneId;
    current.gameZoneName = member.gameZoneName;
}

LoginParam ParamOf(const CheckUserInfoRespDto& member, const ChannelUser& user) {
    return {.Result = "Success",
            .UserId = user.uid,
            .MemberNo = member.memberNo,
            .Nickname = user.userName,
            .AreaCode = member.areaCode,
            .AreaName = member.areaName,
            .NewFlag = member.newFlag,
            .gameZoneId = member.gameZoneId,
            .gameZoneName = member.gameZoneName};
}

engine::Task<> OfferRetry(std::function<void()> retry) {
    const bool again = co_await AskToRetry("Please check your network and retry.");
    if (again) retry();
}

engine::Task<> AskToExit() {
    const bool sure = co_await AskPlayer("Tips", "退出游戏", "OK", "Cancel", EnumUIForm::SeetingTips);
    if (sure) DesktopChannel::Exit();
}

}  // namespace

QuickEventHandle& QuickEventHandle::Instance() {
    static QuickEventHandle instance;
    return instance;
}

QuickEventHandle::QuickEventHandle() {
    DesktopChannel::SetListener(this);
    engine::App::EachFrame([this](engine::FrameTime) {
        for (const engine::Typing& typing : engine::Input::Typed()) {
            // The order counts: TapClose is called only for an Escape outside text input, and the
            // exit is requested only if it returns false.
            if (typing.key == engine::Typing::Key::Escape && !engine::Input::TakesText() && !engine::TapClose())
                RequestExit();
            if (typing.key == engine::Typing::Key::Menu && PrivacyAgreed()) DesktopChannel::ShowAccounts();
        }
    });
}

bool QuickEventHandle::PrivacyAgreed() {
    return Preferences::Get<int>(AgreedKey) == 1;
}

std::string QuickEventHandle::Channel() {
    return ChannelData::GetLabel(std::to_string(DesktopChannel::Type));
}

// Gives a completion that is already set when consent is on record. Otherwise callers wait for
// ResolvePrivacy, and those who ask while the dialog is open share one consent_ and open no second
// dialog.
engine::Completion<bool> QuickEventHandle::EnsurePrivacyAsync() {
    if (PrivacyAgreed()) {
        const engine::Completion<bool> known;
        known.Set(true);
        return known;
    }
    if (!consent_) {
        consent_.emplace();
        DesktopChannel::ShowPrivacyDialog();
    }
    return *consent_;
}

void QuickEventHandle::ResolvePrivacy(bool agreed) {
    Preferences::Set(AgreedKey, agreed ? 1 : 0);
    Preferences::Save();
    // consent_ is emptied before the waiters hear the answer, so one who asks again after a
    // refusal gets a new dialog and not the old answer.
    if (const auto asked = std::exchange(consent_, std::nullopt)) asked->Set(agreed);
}

void QuickEventHandle::onPrivaceAgree() {
    Log::Debug("Quick-onPrivaceAgree....................");
    ResolvePrivacy(true);
    Fire(LoginPrivaceEventArgs{true});
    // Consent can also be asked for outside the login flow; then it is only saved, and
    // BeginLoginFlow finds it later.
    if (flowActive_) TryInitOrLogin();
}

void QuickEventHandle::onPrivaceRefuse() {
    Log::Debug("Quick-onPrivaceRefuse....................");
    ResolvePrivacy(false);
    AppUtility::CloseApp();
}

void QuickEventHandle::BeginLoginFlow() {
    flowActive_ = true;
    // The most advanced result wins: a checked login is announced, an unchecked user is checked,
    // and only without either does the channel get asked. The exchange empties each slot, so
    // nothing is delivered twice.
    if (const auto login = std::exchange(pendingLogin_, std::nullopt)) return FireNow(LoginEventArgs{{}, login});
    if (const auto user = std::exchange(pendingUser_, std::nullopt)) return CheckUser(*user);
    if (PrivacyAgreed()) return TryInitOrLogin();
    // The completion isn't needed here, because onPrivaceAgree goes on with the flow itself.
    EnsurePrivacyAsync();
}

// Forgets the last login but keeps sdk_ when it is Ready, so the next flow goes straight to Login
// without another Init.
void QuickEventHandle::PrepareForRelogin() {
    flowActive_ = loginCalled_ = false;
    if (sdk_ == Sdk::Starting) sdk_ = Sdk::Unknown;  // it may never have heard of it
    pendingUser_.reset();
    pendingLogin_.reset();
}

// Takes one step at a time: Unknown starts Init, and onInitSuccess comes back here for Login.
// While sdk_ is Starting, a call does nothing. loginCalled_ is set only if the checks before it
// hold, so a call that comes too early doesn't use up the one Login.
void QuickEventHandle::TryInitOrLogin() {
    if (sdk_ == Sdk::Unknown) {
        sdk_ = Sdk::Starting;
        DesktopChannel::Init();
    } else if (sdk_ == Sdk::Ready && flowActive_ && !std::exchange(loginCalled_, true)) {
        DesktopChannel::Login();
    }
}

void QuickEventHandle::onInitSuccess() {
    Log::Debug("Quick-onInitSuccess....................");
    sdk_ = Sdk::Ready;
    TryInitOrLogin();
}

void QuickEventHandle::onInitFailed(const ChannelError& error) {
    Log::Debug("Quick-onInitFailed：{}", rec::ToJson(error));
    // Back to Unknown, or the retry would find Starting and never call Init again.
    sdk_ = Sdk::Unknown;
    loginCalled_ = false;
    if (flowActive_) OfferRetry([this] { BeginLoginFlow(); }).Start();
}

void QuickEventHandle::onLoginFailed(const ChannelError& error) {
    Log::Debug("Quick-onLoginFailed：{}", rec::ToJson(error));
    // Without this the retry would reach TryInitOrLogin and be held back by the earlier call.
    loginCalled_ = false;
    OfferRetry([this] { BeginLoginFlow(); }).Start();
}

void QuickEventHandle::onLoginSuccess(const ChannelUser& user) {
    Log::Warning("Quick-onLoginSuccess:{}", Masked(user, &ChannelUser::token));
    if (flowActive_) return CheckUser(user);
    Log::Warning("Quick-onLoginSuccess 提前到达，先缓存，等 BeginLoginFlow 再处理");
    pendingUser_ = user;
}

void QuickEventHandle::CheckUser(const ChannelUser& user) {
    const CheckUserInfoReqDto ask{user.uid, user.userName, user.token, DesktopChannel::Type, DesktopChannel::Name};
    Log::Warning("Quick-CheckUserInfo 请求开始：{}", Masked(ask, &CheckUserInfoReqDto::token));
    // The user is captured by value, since the channel's reference needn't last until the answer;
    // OnChecked needs it for storing and for a retry.
    CheckUserInfo.Send(ask, [this, user](const Reply<CheckUserInfoRespDto>& answer) { OnChecked(user, answer); });
}

void QuickEventHandle::OnChecked(const ChannelUser& user, const Reply<CheckUserInfoRespDto>& answer) {
    // These two codes come before the general failure, which would offer a retry that can't open a
    // closed account.
    if (answer.Code() == AccessTokenHelper::Restricted || answer.Code() == AccessTokenHelper::Banned)
        return AccessTokenHelper::ShowUserUnableLog(answer.Code(), answer->endTime.value_or(0));
    if (!answer) {
        Log::Warning("Quick-CheckUserInfo---error, errorCode:[{}] user:{}", answer.Code(), user.uid);
        return void(OfferRetry([this, user] { CheckUser(user); }).Start());
    }
    Log::Warning("Quick-CheckUserInfo---success:{}", Masked(*answer, &CheckUserInfoRespDto::accessToken));
    Store(*answer, user);
    // The area is entered before the login is announced, so listeners already find its prices in
    // force.
    AreaController::Enter(answer->areaCode);
    // Goes through the same slot whether or not the flow is active: BeginLoginFlow announces it
    // now or whenever it is next called.
    pendingLogin_ = ParamOf(*answer, user);
    if (flowActive_) BeginLoginFlow();
}

// The login that follows the logout finds the new user. When the player can't leave from here, nothing changes.
void QuickEventHandle::onSwitchAccountSuccess(const ChannelUser& user) {
    Log::Debug("Quick-onSwitchAccountSuccess:{}", Masked(user, &ChannelUser::token));
    AppUtility::Logout([this, user] {
        // Must run first, as it clears both fields set below. With loginCalled_ true the channel
        // isn't asked to log in again, and the next BeginLoginFlow checks the waiting user.
        PrepareForRelogin();
        loginCalled_ = true;
        pendingUser_ = user;
    });
}

void QuickEventHandle::onLogoutSuccess() {
    Log::Debug("Quick-onLogoutSuccess....................");
    AppUtility::Logout([this] { PrepareForRelogin(); });
}

void QuickEventHandle::RequestExit() {
    // AskToExit uses this form as well, so further presses don't stack a second question on the
    // first.
    if (HasUIForm(EnumUIForm::SeetingTips)) return;
    const double now = engine::Clock::RealNow();
    // A negative firstBack_ means no press is waiting. After one at 10.0 s, a press at 11.5 s asks
    // to exit, while one at 12.5 s counts as a new first press.
    if (firstBack_ < 0 || now - firstBack_ > ExitBackDoubleTapSeconds) {
        firstBack_ = now;
        ShowTip("再按一次退出！");
        return;
    }
    // Ends the pair, so that after a Cancel it takes two presses again.
    firstBack_ = -1;
    if (engine::UIForm* tip = GetUIForm(EnumUIForm::UITip)) tip->Close();
    AskToExit().Start();
}

void QuickEventHandle::onExitSuccess() {
    Log::Debug("Quick-onExitSuccess....................");
    AppUtility::CloseApp();
}

}  // namespace kelvrax
