#include "ui/rewards/LevelBoxItem.h"

#include <doctest/doctest.h>

#include "data/player/rewards/RewardUtil.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/app/Stage.h"

using namespace kelvrax;

TEST_CASE("a level box shows what is in it when its owner wants that, and hides it again") {
    LoadGameTables();
    engine::Scope owner;
    LevelBoxItemData data{
        .Box{.worldId = 1, .realWorldId = 1, .levelId = 10, .rewards = RewardUtil::Read("1001&20#1002&5")}};
    int taps = 0;
    data.reviceRewards = [&](const LevelBoxDto& box, const std::function<void()>& show) {
        CHECK(box.levelId == 10);
        ++taps;
        show();
    };
    View* box = engine::Stage::Items().Show({"item/LevelBoxItem", "View"}, engine::ViewType::Of<LevelBoxItem>(),
                                            engine::App::Tree().Overlay(), data, &owner);
    REQUIRE(box);
    CHECK(Markup::Find(box->GetNode(), "level")->Get<Label>()->Text() == "1-10");
    const Node& panel = *Markup::Find(box->GetNode(), "boxDetailInfo");
    for (const bool shown : {true, false, true}) {
        box->GetNode().Get<Button>()->Click();
        CHECK(panel.Active() == shown);
        CHECK(panel.GetAllInChildren<View>(true).size() == (shown ? 2 : 0));
        const engine::Rect room = panel.LocalRect();  // the box stands at the edge of the screen, what it shows on it
        if (shown) CHECK((panel.WorldMatrix() * engine::Vec2{room.x, room.y}).x > 0);
        engine::App::Frame(0.02f);
    }
    CHECK(taps == 3);
    panel.Get<Button>()->Click();
    CHECK_FALSE(panel.Active());
    for (const bool shown : {true, false, true}) {  // who closes it there sees it again at once
        (shown ? box->GetNode() : panel).Get<Button>()->Click();
        CHECK(panel.Active() == shown);
    }
}
