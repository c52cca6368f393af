/*
 * Checks what a player may do depending on how they are signed in: guests are held back from some
 * features, a sign-in by area finds the same member again, and the back key asks before it leaves.
 * The account in the player's file and the current session are two separate places for the
 * member's number, and the second test tells them apart. Forms are shared by the whole game, so
 * Player closes them at its end.
 */
#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "TestServer.h"
#include "data/player/AccountDataManager.h"
#include "data/tables/GameTables.h"
#include "engine/base/Clock.h"
#include "net/login/AreaController.h"
#include "net/login/GuestFeatureGuard.h"
#include "net/login/QuickEventHandle.h"
#include "net/store/CNSApi.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

struct Player : TestServer, PlayerFile {
    Player() { LoadGameTables(); }
    ~Player() { engine::UIForms::CloseAll(); }

    static void SetAccount(const std::string& user, const std::string& guest) {
        AccountDataManager::Change([&](MemberAccountDto& account) {
            account.GoogleUserId = user;
            account.GuestId = guest;
        });
    }
    static Reply<MemberAreaRespDto> SignInByArea() {
        // Ends the session first, so that the answer comes from a new sign-in. The coroutine
        // writes through a pointer into this call, which therefore has to wait for the answer.
        engine::Session::End();
        std::optional<Reply<MemberAreaRespDto>> answer;
        const auto keep = [](std::optional<Reply<MemberAreaRespDto>>* to) -> engine::Task<> {
            const auto member = co_await AreaController::LoginAndUpdateAreaInfo();
            to->emplace(member);
        };
        keep(&answer).Start();
        REQUIRE(HttpPeer::WaitFor([&] { return answer.has_value(); }));
        return *answer;
    }
};

}  // namespace

TEST_CASE("guests are sent to the settings before they play with others") {
    const Player player;
    CHECK_FALSE(GuestFeatureGuard::TryBlock(GuestRestrictedFeature::Pvp));
    Player::SetAccount("ann", "");
    CHECK_FALSE(GuestFeatureGuard::TryBlock(GuestRestrictedFeature::Pvp));
    Player::SetAccount("ann", "g1");
    CHECK_FALSE(GuestFeatureGuard::TryBlock(GuestRestrictedFeature::Pvp));
    CHECK_FALSE(HasUIForm(EnumUIForm::SeetingTips));
    // Only a user id that equals the guest id makes a guest. No account, no guest id, or two
    // different ids, as above, don't block.
    Player::SetAccount("g1", "g1");
    CHECK(GuestFeatureGuard::TryBlock(GuestRestrictedFeature::Pvp));
    GetUIForm(EnumUIForm::SeetingTips)->Find<engine::Button>("_btnConfirm")->Click();
    CHECK(HasUIForm(EnumUIForm::HomeSetting));
}

TEST_CASE("a sign-in by area finds the member again, whose file stays with its first area") {
    const Player player;
    Player::SetAccount("ann", "");
    const auto first = Player::SignInByArea();
    REQUIRE(first);
    CHECK(AccountDataManager::Get()->MemberId == first->memberId);
    CHECK(CurrentUserInfoManager::Instance().AccessToken == first->accessToken);

    AccountDataManager::Change([](MemberAccountDto& account) {
        // The file now names another member and area. A further sign-in must leave the 42 in the
        // file, while the session gets the number from the server.
        account.MemberId = 42;
        account.AreaCode = "eu";
    });
    CHECK(Player::SignInByArea()->memberId == first->memberId);
    CHECK(AccountDataManager::Get()->MemberId == 42);
    CHECK(CurrentUserInfoManager::Instance().MemberId == first->memberId);

    // The server refuses the token, and the failed request has to bring up the form by itself.
    CurrentUserInfoManager::Instance().AccessToken = "expired";
    CHECK_FALSE(TestServer::Ask(CNSApi::GetUnDeliveredOrders));
    CHECK(HasUIForm(EnumUIForm::Disconnect));
}

TEST_CASE("the back key asks only when it is pressed twice within two seconds") {
    const Player player;
    const auto pressAfter = [](float seconds) {
        engine::Clock::Advance(seconds);
        QuickEventHandle::Instance().RequestExit();
        return HasUIForm(EnumUIForm::SeetingTips);
    };
    CHECK_FALSE(pressAfter(5));
    // 2.1 seconds are too long, so this press counts as a new first one, and the next, 1.9 seconds
    // later, is the second.
    CHECK_FALSE(pressAfter(2.1f));
    CHECK(pressAfter(1.9f));
    GetUIForm(EnumUIForm::SeetingTips)->Find<engine::Button>("_btnCancel")->Click();
    // The two presses that led to the question are used up, so this one is a first press again.
    CHECK_FALSE(pressAfter(0.1f));
}
