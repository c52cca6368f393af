#include <doctest/doctest.h>

#include "Launched.h"
#include "data/player/offers/SevenDayEvent.h"
#include "framework/PlayerWork.h"
#include "home/popups/HomePopups.h"
#include "net/RemoteConfiguration.h"
#include "net/store/CNSApi.h"
#include "store/DeliverGoodsUtility.h"
#include "store/QuickPayManager.h"

using namespace kelvrax;

namespace {

// What the player reads after the game has looked for open orders.
std::vector<std::string> News() {
    std::vector<std::string> news;
    CNSController::CheckUnDeliveredOrders().Start();
    for (int frame = 0; frame < 60; ++frame) {
        Launched::Comes([] { return engine::Http::Running() == 0; });
        PlayerWork::Run({.dt = 1, .real = 1});
        engine::App::Frame(0.05f);
        CHECK_FALSE(HasUIForm(EnumUIForm::CongratulateBattlePass));  // nothing is open yet
        if (const engine::UIForm* dialog = GetUIForm(EnumUIForm::Disconnect)) {
            news.push_back(dialog->Find<Label>("_textContent")->Text());
            dialog->Find<Button>("_btnConfirm")->Click();
        }
    }
    return news;
}

}  // namespace

TEST_CASE("who has paid for a pass between two runs of its event reads at home when it opens, and only once") {
    Launched player;
    player.server->SetTime(DateTimeUtility::Parse("2026-05-05 12:00:00"));  // golf was last week
    player.Start();
    REQUIRE(Launched::ComesHome());
    MemberDataManager::ReflashMemberSevenDayEvent(
        "2026-04-21", RemoteConfiguration::Instance().composite->sevenDay->settingSevenDayRewardDto->id);
    const auto comeHome = [&] {
        player.Start();
        REQUIRE(Launched::Comes(HomePopups::IsFree));
        Texts::SetLanguage("English");
    };
    comeHome();
    CHECK(News().empty());
    for (const char* product : {"129", "500"})
        TestServer::Ask(CNSApi::QuickOrderCallback, {product, "cp", rec::ToJson(QuickOrderInfoDto{product})});
    const std::vector<std::string> news = News();
    REQUIRE(news.size() == 2);
    CHECK(news[0].find("7-Day Special Event Pass") != std::string::npos);
    CHECK(news[0].find("5/18/2026") != std::string::npos);
    CHECK(news[1].find("Golf Premium Pass") != std::string::npos);
    CHECK(news[1].find("5/25/2026") != std::string::npos);
    CHECK(News().empty());
    comeHome();
    CHECK(News().empty());

    TestServer::Ask(CNSApi::QuickOrderCallback, {"501", "cp", rec::ToJson(QuickOrderInfoDto{"501"})});
    CNSController::CheckUnDeliveredOrders().Start();
    REQUIRE(Launched::Comes([] { return EarlyOrders.Get().contains("501"); }));
    TestServer::Ask(CNSApi::QuickRefundCallback, {"501"});  // before the player has read anything
    comeHome();
    CHECK(News().empty());
}
