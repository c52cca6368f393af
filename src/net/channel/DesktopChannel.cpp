#include "net/channel/DesktopChannel.h"

#include "data/player/CurrentUserInfoManager.h"
#include "engine/base/Deployment.h"
#include "engine/base/MainThread.h"
#include "framework/text/NumberUtil.h"
#include "net/channel/AccountPanel.h"
#include "net/channel/LostPlayers.h"
#include "net/channel/TestStore.h"
#include "net/store/CNSApi.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/NetLoading.h"

namespace kelvrax {
namespace {

ChannelListener* listener = nullptr;

void Tell(std::function<void(ChannelListener&)> what) {
    engine::MainThread::Post([what = std::move(what)] {
        if (listener) what(*listener);
    });
}

using SignedIn = void (ChannelListener::*)(const ChannelUser&);

void Offer(const ChannelAccount& account, SignedIn signedIn) {
    ChannelUser user;
    user.uid = account.uid;
    user.userName = account.userName;
    user.token = account.token;
    Tell([=](ChannelListener& told) { (told.*signedIn)(user); });
}

// A disk that refuses is told to the listener, which lets the player try again.
void Try(void (ChannelListener::*failed)(const ChannelError&), const std::function<void()>& work) {
    try {
        work();
    } catch (const std::exception& error) {
        Requests::MeetFullDisk();
        Tell([failed, why = ChannelError{error.what()}](ChannelListener& told) { (told.*failed)(why); });
    }
}

void LogOut() {
    ChannelAccounts::Leave();
    Tell(&ChannelListener::onLogoutSuccess);
}

void Choose(SignedIn signedIn, std::function<void()> logOut) {
    const auto choose = [signedIn](const ChannelAccount& account) {
        if (account.uid != CurrentUserInfoManager::Instance().UserId) Offer(account, signedIn);
    };
    OpenUIForm(EnumUIForm::AccountPanel, AccountPanelParam{.Chosen = choose, .LogOut = std::move(logOut)});
}

// An order counts once, however often the server hears of it. So when its answer got lost, it is told again.
engine::Task<bool> TellServer(QuickOrderCallbackAsk paid) {
    for (int tries = 0; tries < 3; ++tries) {
        const auto answer = co_await CNSApi::QuickOrderCallback(paid);
        if (answer.Code() != Reply<Nothing>::NoAnswer) co_return bool(answer);
    }
    co_return false;
}

engine::Task<> AskForConsent() {
    const bool agreed = co_await AskPlayer("word.privacy", "channel.privacy", "channel.agree", "channel.decline",
                                           EnumUIForm::PrivacyConsent);
    Tell(agreed ? &ChannelListener::onPrivaceAgree : &ChannelListener::onPrivaceRefuse);
}

}  // namespace

void DesktopChannel::SetListener(ChannelListener* to) {
    listener = to;
}

void DesktopChannel::ShowPrivacyDialog() {
    AskForConsent().Start();
}

void DesktopChannel::Init() {
    Try(&ChannelListener::onInitFailed, [] {
        ChannelAccounts::All();
        Tell(&ChannelListener::onInitSuccess);
    });
}

void DesktopChannel::Login() {
    if (ChannelAccounts::HasLeft()) return Choose(&ChannelListener::onLoginSuccess, {});
    Try(&ChannelListener::onLoginFailed, [] {
        const std::vector<ChannelAccount> accounts = ChannelAccounts::All();
        if (accounts.empty() && !LostPlayers::Find().empty()) return Choose(&ChannelListener::onLoginSuccess, {});
        Offer(accounts.empty() ? ChannelAccounts::Create() : accounts.front(), &ChannelListener::onLoginSuccess);
    });
}

void DesktopChannel::ShowAccounts() {
    Choose(&ChannelListener::onSwitchAccountSuccess, LogOut);
}

void DesktopChannel::Exit() {
    Tell(&ChannelListener::onExitSuccess);
}

void DesktopChannel::Report(const RoleInfo& role) {
    ChannelAccounts::Use(CurrentUserInfoManager::Instance().UserId, role.gameRoleID);
}

engine::Task<ChannelPayment> DesktopChannel::Pay(ChannelOrder order) {
    if (engine::Deployment::Text("TestStore") != "on") {
        co_return ChannelPayment{.problem = "The store is closed."};
    }
    const engine::Completion<bool> decided;
    OpenUIForm(EnumUIForm::TestStore, TestStoreParam{order.goodsName, order.price, decided});
    const bool confirmed = co_await decided;
    if (!confirmed) co_return ChannelPayment{.result = ChannelPayment::Cancelled, .problem = "Payment Canceled"};
    if (!order.isOnSale()) co_return ChannelPayment{.problem = "The event has ended."};
    const NetWait wait;  // the store's page stays until its own server has answered
    const QuickOrderCallbackAsk paid{NumberUtil::GenShortUuid(), order.cpOrderID, order.extrasParams, order.price};
    const bool known = co_await TellServer(paid);
    if (!known) co_return ChannelPayment{};
    co_return ChannelPayment{ChannelPayment::Paid, paid.orderId};
}

void DesktopChannel::Refund(const std::string& orderId) {
    CNSApi::QuickRefundCallback.Send({orderId});
}

}  // namespace kelvrax
