#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/GameInfo.h"
#include "data/player/GuideSpines.h"
#include "data/player/MemberInfo.h"
#include "engine/scene/SceneTree.h"
#include "framework/ServerTimeComponent.h"
#include "ui/Widgets.h"
#include "ui/time/NewBiePackEndTime.h"
#include "ui/time/WelcomeBackTime.h"

using namespace kelvrax;

TEST_CASE("the time away counts from when the player left") {
    const PlayerFile file;
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-03-01 12:00:00"));
    engine::SceneTree tree;
    Node& node = tree.Overlay().NewChild();
    node.Add<WelcomeBackTime>();
    const auto shown = [&](const char* left) {
        GameInfo::Change([left](GameInfoDto& game) { game.LeaveTimes = left; });
        node.SetActive(false);
        node.SetActive(true);
        return node.Get<Label>()->Text();
    };
    CHECK(shown("2024-03-01 05:35:50") == "06:24:10h");
    CHECK(shown("2024-03-01 03:00:00") == "08:00:00h");
    for (const char* unusable : {"0", "2024-03-01 12:01:40", "soon"}) {
        CHECK(shown(unusable) == "00:00:00h");
        CHECK(GameInfo::Get().LeaveTimes == "2024-03-01 12:00:00");
    }
    Records<&GuideSpines::GuideSpine>::Change("Idle Reward", [](auto&) {});
    CHECK(shown("0") == "01:00:00h");
}

TEST_CASE("a bought newcomers' pack tells when its next reward comes") {
    const PlayerFile file;
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-03-01 21:30:00"));
    engine::SceneTree tree;
    Node& node = tree.Overlay().NewChild();
    const Node& offer = node.NewChild("timeEnIn");
    Node& reward = node.NewChild("timeNextReward");
    const Label& text = reward.NewChild("timeNextRewardText").Add<Label>();
    MemberInfo::Change([](MemberInfoDto& member) { member.NewbiePackState = 2; });
    node.Add<NewBiePackEndTime>();
    CHECK(!offer.Active());
    CHECK(reward.Active());
    CHECK(text.Text() == "2小时 30分钟");
    CHECK(MemberInfo::Get().NewbiePackBuyDate == "2024-03-01 21:30:00");
}
