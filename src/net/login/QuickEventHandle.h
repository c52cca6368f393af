// Signs players in: asks for their consent once, lets the channel say who they are, and has the game server confirm it.
// LoginEventArgs then tells that CurrentUserInfoManager knows them. Whatever fails is offered to be tried again.
#pragma once

#include <optional>

#include "engine/motion/Completion.h"
#include "framework/events/LoginEvents.h"
#include "net/QuickStartApi.h"
#include "net/channel/ChannelListener.h"

namespace kelvrax {

class QuickEventHandle final : public ChannelListener {
public:
    static QuickEventHandle& Instance();

    engine::Completion<bool> EnsurePrivacyAsync();  // whether the player agreed to the terms
    static bool PrivacyAgreed();
    static std::string Channel();  // as players know it

    void TryInitOrLogin();  // once the player has agreed; before a flow it only wakes the channel

    // Subscribe to LoginEventArgs before: a player who has signed in already is told of at once.
    void BeginLoginFlow();
    void PrepareForRelogin();  // the next flow begins from the start

    void RequestExit();  // the back key: the second one within two seconds asks

    void onInitSuccess() override;
    void onInitFailed(const ChannelError& error) override;
    void onLoginSuccess(const ChannelUser& user) override;
    void onLoginFailed(const ChannelError& error) override;
    void onSwitchAccountSuccess(const ChannelUser& user) override;
    void onLogoutSuccess() override;
    void onPrivaceAgree() override;
    void onPrivaceRefuse() override;
    void onExitSuccess() override;

private:
    QuickEventHandle();
    void ResolvePrivacy(bool agreed);
    void CheckUser(const ChannelUser& user);
    void OnChecked(const ChannelUser& user, const Reply<CheckUserInfoRespDto>& answer);

    std::optional<engine::Completion<bool>> consent_;  // while the player decides

    enum class Sdk { Unknown, Starting, Ready } sdk_ = Sdk::Unknown;
    bool flowActive_ = false;   // the game waits for a player
    bool loginCalled_ = false;  // the channel's login is under way or done
    // What came while nobody waited for it.
    std::optional<ChannelUser> pendingUser_;
    std::optional<LoginParam> pendingLogin_;

    double firstBack_ = -1;  // s; when the back key was pressed; negative: not lately
};

}  // namespace kelvrax
