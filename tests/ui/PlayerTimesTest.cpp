/*
 * Checks labels and a button that follow the player's data and, for durations, the server's clock.
 * Each test has a player file and a scene tree of its own, hangs the component on a node and reads
 * the text back. Times are fixed first, so that the expected texts are exact. Where data changes
 * later, the node is switched off and on, the tree is stepped or the component is told again
 * before the text is read.
 */
#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/GameInfo.h"
#include "data/player/GuideSpines.h"
#include "data/player/MemberInfo.h"
#include "data/player/boss/BossChallenge.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/ranking/LocalRankings.h"
#include "data/player/rewards/LeaveRewards.h"
#include "data/player/store/AutoBattleCards.h"
#include "data/tables/GameTables.h"
#include "engine/scene/SceneTree.h"
#include "framework/ServerTimeComponent.h"
#include "ui/AdButtonWrapper.h"
#include "ui/PlayerLabels.h"
#include "ui/Widgets.h"
#include "ui/time/EndTimes.h"
#include "ui/time/WelcomeBackTime.h"

using namespace kelvrax;

TEST_CASE("the time away counts from when the player left") {
    const PlayerFile file;
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-03-01 12:00:00"));
    engine::SceneTree tree;
    Node& node = tree.Overlay().NewChild();
    node.Add<WelcomeBackTime>();
    // Switching the node off and on makes the component work out its text anew from the stored
    // time.
    const auto shown = [&](const char* left) {
        GameInfo::Change([left](GameInfoDto& game) { game.LeaveTimes = left; });
        node.SetActive(false);
        node.SetActive(true);
        return node.Get<Label>()->Text();
    };
    CHECK(shown("2024-03-01 05:35:50") == "06:24:10h");
    // Nine hours have passed, but no more than eight are counted.
    CHECK(shown("2024-03-01 03:00:00") == "08:00:00h");
    // A zero, a time 100 seconds ahead of the server and a text that is no date all count as no
    // time away. The repair puts the server's time in their place.
    for (const char* unusable : {"0", "2024-03-01 12:01:40", "soon"}) {
        CHECK(shown(unusable) == "00:00:00h");
        MemberDataManager::RepairTimeAway();
        CHECK(GameInfo::Get().LeaveTimes == "2024-03-01 12:00:00");
    }
    // The change alters nothing in the record, but making it is enough: an unusable time now
    // counts as one hour.
    Records<&GuideSpines::GuideSpine>::Change("Idle Reward", [](auto&) {});
    CHECK(shown("0") == "01:00:00h");
}

TEST_CASE("the time left of auto-battles is that of the card which ends first") {
    const PlayerFile file;
    const DateTime now = DateTimeUtility::Parse("2024-03-01 12:00:00");
    ServerTimeComponent::SetServerTime(now);
    // The longer card is stored first, so taking simply the first one would give the wrong text.
    AutoBattleCardDataManager::UpdateCardStatus("9901", 1, {.endTime = now + std::chrono::hours(50)});
    AutoBattleCardDataManager::UpdateCardStatus("9902", 1, {.endTime = now + std::chrono::hours(3)});
    engine::SceneTree tree;
    Node& node = tree.Overlay().NewChild();
    const Label& text = node.Add<Label>();
    node.Add<AutoBattleLeftTime>();
    tree.Step({0.02f, 0.02f});
    CHECK(text.Text() == "3小时");
}

TEST_CASE("the travel package counts down from its unlocking and stays at its last minute") {
    const PlayerFile file;
    LoadGameTables();
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-03-04 12:00:00"));
    engine::SceneTree tree;
    Node& node = tree.Overlay().NewChild();
    const Label& text = node.Add<Label>();
    node.Add<TravelPackageTime>();
    // Three days run from the unlocking. After 45 of the 72 hours 27 are left, which is one day
    // and three hours. After 73 hours the time is over, yet the text stays at one minute and the
    // node in view. Without a date the full three days are shown.
    const std::pair<const char*, const char*> unlocked[] = {
        {"", "3天"}, {"2024-03-02 15:00:00", "1天 3小时"}, {"2024-03-01 11:00:00", "1分钟"}};
    for (const auto& [date, left] : unlocked) {
        MemberInfo::Change([date = date](MemberInfoDto& member) { member.TravelPackageUnlockDate = date; });
        node.SetActive(false);
        node.SetActive(true);
        tree.Step({0.02f, 0.02f});
        CHECK(text.Text() == left);
        CHECK(node.Active());
    }
}

TEST_CASE("labels know the player's server and tickets") {
    const PlayerFile file;
    LoadGameTables();
    engine::SceneTree tree;
    // The tag argument carries the type, since a plain call can't name a lambda's template
    // argument. A component that brings no label counts as an empty text.
    const auto shown = [&tree]<class T>(std::in_place_type_t<T>) {
        Node& node = tree.Overlay().NewChild();
        node.Add<T>();
        return node.Get<Label>() ? node.Get<Label>()->Text() : "";
    };
    CHECK(shown(std::in_place_type<ServerName>) == "");
    MemberDataManager::UpsertLocalLeaderBoardData("World", {.capabilitiesown = {{.server = "S12"}}});
    CHECK(shown(std::in_place_type<ServerName>) == "S12");
    MemberDataManager::addBosschallengeTicketsOther(4, {});
    // Only the tickets are compared, so the test doesn't depend on the number after the slash.
    CHECK(shown(std::in_place_type<AttemptsLestTmp>).starts_with("4/"));
}

TEST_CASE("a button for an ad shows the tickets that spare it, until its gift is claimed") {
    const PlayerFile file;
    LoadGameTables();
    engine::SceneTree tree;
    // The ticket, cover and count are siblings of the button that holds the component, under the
    // names given here.
    Node& gift = tree.Overlay().NewChild();
    Node& button = gift.NewChild("adBtn");
    const Node& ticket = gift.NewChild("adTicketNode");
    const Node& cover = gift.NewChild("greyBg");
    const Label& count = gift.NewChild("adTicketText").Add<Label>();
    auto& ad = button.Add<AdButtonWrapper>();
    ad.SetClaimed(false);
    CHECK(!ticket.Active());
    MaterialDataManager::AddMaterialCount(EnumMaterial::AdTicket, 3);
    // The first call met an empty bag; this one finds three tickets.
    ad.SetClaimed(false);
    CHECK(ticket.Active());
    CHECK(count.Text() == "x3");
    ad.SetClaimed(true);
    CHECK(!button.Active());
    CHECK(!cover.Active());
    // With this off, a claimed gift keeps its button in view and puts the cover over it, where
    // both were hidden before.
    ad.hideForAllBuy = false;
    ad.SetClaimed(true);
    CHECK(button.Active());
    CHECK(cover.Active());
}
