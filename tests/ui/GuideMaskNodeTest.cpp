/*
 * Plays guide masks over small forms, with a simulated hand that taps and runs frames. A mask is
 * made for a target node and reports through a callback once it is in place; from then on it
 * follows the target from frame to frame. It goes away when it is closed or when its target is
 * hidden or destroyed. The logs and counters tell which taps came through to the buttons below.
 */
#include "ui/guide/GuideMaskNode.h"

#include <doctest/doctest.h>

#include "Hand.h"
#include "engine/ui/Button.h"

using namespace kelvrax;
using engine::Vec2;

TEST_CASE("the guide mask lets touches reach its target and nothing else, wherever that moves") {
    Hand hand(
        R"(<form name="F"><box id="other" tap="1" at="lt" wh="300 200"/><box id="next" tap="1" at="cc" wh="300 200"/></form>)");
    std::string log;
    for (const char* id : {"other", "next"}) hand.Get<engine::Button>(id).AddClick([&log, id] { log += id; });
    GuideMaskNode::CreateRectangleMask(&hand["next"], [&] { log += "shown "; });
    // The callback waits for a frame and isn't called while the mask is being made.
    CHECK(log == "");
    hand.Frame();
    hand.Tap("other");
    hand.Tap("next");
    CHECK(log == "shown next");
    hand["next"].SetPosition({0, -400});
    hand.Tap("next");
    // Without a target there is no hole, so the next tap is lost although the button is still
    // there.
    GuideMaskNode::SetTargetNil();
    hand.Tap("next");
    CHECK(log == "shown nextnext");
    GuideMaskNode::CloseGuideMask();
    // A second close finds no mask and has to be harmless.
    GuideMaskNode::CloseGuideMask();
    hand.Frame();
    hand.Tap("other");
    CHECK(log == "shown nextnextother");
    GuideMaskNode::CreateRectangleMask(&hand["next"]);
    hand["next"].SetActive(false);  // as with a form that closes
    hand.Frame();
    hand.Tap("other");
    CHECK(log == "shown nextnextotherother");
}

TEST_CASE("in a window that is pulled lower the guide's target stays in sight, also at the end of a list") {
    Hand hand(R"(<form name="F"><scroll at="ff" wh="0 100"><col at="ct" wh="900 0" gap="0"><box wh="900 2000"/>
        <box id="next" tap="1" wh="300 200"/><box wh="900 2000"/></col></scroll></form>)");
    int clicks = 0;
    hand.Get<engine::Button>("next").AddClick([&] { ++clicks; });
    GuideMaskNode::CreateRectangleMask(&hand["next"]);
    hand.Frame();
    // The target lies between two boxes of 2000 units, so it is out of sight unless the list is
    // scrolled to it. The frames that follow give the mask time to do so for the new window size.
    engine::Screen::SetPixels({1125, 1500});
    for (int i = 0; i < 3; ++i) hand.Frame();
    hand.Tap("next");
    CHECK(clicks == 1);
    GuideMaskNode::CloseGuideMask();
}

TEST_CASE("a round hole closes in on its target, and the player isn't locked in when that is gone") {
    Hand hand(
        R"(<form name="F"><box id="other" tap="1" at="lt" wh="300 200"/><box id="next" at="cc" wh="60 80"/></form>)");
    int shown = 0, clicks = 0;
    hand.Get<engine::Button>("other").AddClick([&] { ++clicks; });
    GuideMaskNode::CreateCircleMask(&hand["next"], 0, {}, [&] { ++shown; });
    // 1000 units wider, by 30 % less each frame of .02 s: 25 are left after the eleventh.
    for (int i = 0; i < 10; ++i) hand.Frame();
    CHECK(shown == 0);
    hand.Frame();
    CHECK(shown == 1);
    // The hole is in place now, yet a tap beside it is still swallowed.
    hand.Tap("other");
    CHECK(clicks == 0);
    hand["next"].Destroy();
    hand.Frame();
    hand.Frame();
    engine::Clock::Advance(0.5f);  // a quicker tap would still be for the mask
    hand.Tap("other");
    CHECK(clicks == 1);
}

TEST_CASE("a mask may catch every touch for itself") {
    GuideMaskNode::CloseGuideMask();
    Hand hand(R"(<form name="F"><box id="next" tap="1" at="cc" wh="300 200"/></form>)");
    int clicks = 0;
    GuideMaskNode::CreateRectangleMask(&hand["next"]);
    // The callback closes the mask while the mask is calling it. The second tap then finds none,
    // and the count stays at 1.
    GuideMaskNode::CreateMaskClick([&] {
        ++clicks;
        GuideMaskNode::CloseGuideMask();
    });
    hand.Tap(Vec2{10, 10});
    hand.Tap(Vec2{10, 10});
    CHECK(clicks == 1);
}
