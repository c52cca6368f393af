/*
 * Checks two kinds of scroll view with a simulated hand: one that follows the cursor, and one that
 * takes a drag as a submit.
 */
#include <doctest/doctest.h>

#include "Hand.h"
#include "ui/scroll/ClickableScrollRect.h"
#include "ui/scroll/MouseScroll.h"

using namespace kelvrax;
using engine::Vec2;

TEST_CASE("a scroll view may follow the mouse") {
    Hand hand(
        R"(<form name="F"><scroll id="map" wh="800 800"><box id="land" at="lt" wh="2000 1800"/></scroll></form>)");
    auto& follow = hand["map"].Add<MouseScroll>();
    auto& scroll = hand.Get<engine::ScrollView>("map");
    const Vec2 middle = hand.MiddleOf("map"), corner = middle + Vec2{380, -380};
    const auto positionAt = [&](Vec2 cursor) {
        engine::Input::Move(cursor);
        hand.Frame();
        return scroll.Position();
    };
    CHECK(positionAt(middle) == Vec2{0, 1});
    // Until this is set, the cursor in the middle leaves the view at its top left, which is {0,
    // 1}.
    follow.m_OverrideScrolling = true;
    CHECK(positionAt(middle) == Vec2{0.5f, 0.5f});
    // The corner is 380 of 400 units from the middle; with the buffer, the end of the way is
    // reached before the very edge.
    follow.scrollXBuffer = follow.scrollYBuffer = 0.1f;
    CHECK(positionAt(corner) == Vec2{1, 0});
    // This cursor is outside the view, so the position stays as it was; otherwise y would return
    // to 0.5.
    CHECK(positionAt(middle + Vec2{900, 0}) == Vec2{1, 0});
}

TEST_CASE("a drag on a clickable scroll view tells its owner once and moves nothing") {
    Hand hand(
        R"(<form name="F"><clickScroll id="pages" wh="800 800"><col id="all" at="ft"><box wh="800 2000"/></col></clickScroll></form>)");
    auto& pages = hand.Get<ClickableScrollRect>("pages");
    int submits = 0;
    pages.onSubmit = [&] { ++submits; };
    hand.Press(hand.MiddleOf("pages"));
    for (int i = 1; i < 4; ++i) hand.Move(hand.MiddleOf("pages") + Vec2{0, 60.0f * static_cast<float>(i)});
    CHECK(submits == 0);
    hand.Release();
    CHECK(submits == 1);
    CHECK(pages.Offset() == Vec2{});
    // The wheel still scrolls the view, and it doesn't count as a submit.
    pages.OnWheel({0, -1});
    hand.Wait(0.5f);
    CHECK(pages.Offset().y > 100);
    CHECK(submits == 1);
}
