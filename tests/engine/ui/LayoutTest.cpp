/*
 * Checks where rows, columns, grids and forms put their boxes. A case builds a form from markup
 * with Hand, changes nodes by their id, lets the layout run and reads sizes or places on the
 * screen. Layout::RebuildNow gives the new places at once, hand.Frame with the next picture;
 * without one of them a change isn't seen yet.
 */
#include "engine/ui/Layout.h"

#include <doctest/doctest.h>

#include "Hand.h"
#include "engine/text/Label.h"
#include "engine/ui/Showcase.h"

using namespace kelvrax::engine;

TEST_CASE("sizes are right on the next line, however deep a change lies") {
    Hand hand(
        R"(<form name="F"><col id="outer" at="lt" pad="10"><row id="inner" gap="20" pad="5 0"><text id="text" text="ab" size="40"/><box id="box" wh="100 50"/></row><box id="last" at="fc" wh="0 30"/></col></form>)");
    // The width of the text depends on the font, so the rest is measured against it: padding of 10
    // and 5 on both sides, a gap of 20 and a box of 100 make 150. The last box fills the column
    // without its padding, hence 130.
    const float width = hand["text"].Size().x;
    CHECK(hand["outer"].Size().x == doctest::Approx(width + 150));
    CHECK(hand["last"].Size().x == doctest::Approx(width + 130));
    hand.Get<Label>("text").SetText("abab");
    Layout::RebuildNow(hand["outer"]);
    CHECK(hand["text"].Size().x == doctest::Approx(2 * width));
    CHECK(hand["last"].Size().x == doctest::Approx(2 * width + 130));
    hand["text"].SetActive(false);
    // Starting at a box deep inside must also correct the outermost column. Without the text no
    // gap is left either: 20 + 10 + 100 = 130 wide, 20 + 50 + 30 = 100 high.
    Layout::RebuildNow(hand["box"]);
    CHECK(hand["outer"].Size() == Vec2{130, 100});
    hand["text"].SetActive(true);
    hand["inner"].NewChild().MakeFrame();  // without a layout: takes no room
    hand["box"].SetSiblingIndex(0);
    Layout::RebuildNow(hand["text"]);
    // The box now comes first, after both paddings, at 10 + 5 = 15; the text follows at 15 + 100 +
    // 20 = 135.
    CHECK(Showcase::OnScreen(hand["box"]).x == doctest::Approx(15));
    CHECK(Showcase::OnScreen(hand["text"]).x == doctest::Approx(135));
}

TEST_CASE("the last line of a grid may stand in the middle, unless it is full") {
    Hand hand(
        R"(<form name="F"><grid last="c" at="lt" wh="320 0" cols="3" gap="10"><box id="a" wh="100 50"/><box wh="100 50"/><box id="c" wh="100 50"/><box id="d" wh="100 50"/><box id="e" wh="100 50"/></grid></form>)");
    // Two boxes take 210 of the 320, so the line begins at 110 / 2 = 55; a single one begins at
    // 220 / 2 = 110. Three fill the line, and the last stands at 220.
    const auto leftOf = [&](const char* id) { return Showcase::OnScreen(hand[id]).x; };
    CHECK(leftOf("a") == 0);
    CHECK(leftOf("d") == 55);
    hand["e"].SetActive(false);
    hand.Frame();
    CHECK(leftOf("d") == 110);
    hand["d"].SetActive(false);
    hand.Frame();
    CHECK(leftOf("c") == 220);
}

TEST_CASE("code may move and size what a layout has placed") {
    Hand hand(
        R"(<form name="F"><row id="row" at="lt"><box id="a" wh="100 100"/><box id="b" wh="100 100"/></row><box id="other" at="rb" wh="300 300"/></form>)");
    const auto leftOf = [&](const char* id) {
        Layout::RebuildNow(hand["row"]);
        return Showcase::OnScreen(hand[id]).x;
    };
    // What code adds is kept as a distance from the layout's own place. The box belongs at 100 and
    // shows at 130, then at 200 + 30, and once its neighbour is gone at 0 + 30 + 5.
    hand["b"].GetFrame()->anchored = {30, 0};
    CHECK(leftOf("b") == 130);
    hand["a"].SetSize({200, 100});
    CHECK(leftOf("b") == 230);
    hand["b"].SetPosition(hand["b"].Position() + Vec3(5, 0));
    hand["a"].SetActive(false);
    CHECK(leftOf("b") == 35);
    hand["b"].SetParent(hand["other"], true);  // keeps its place in the new parent as well
    CHECK(Showcase::OnScreen(hand["b"]).x == doctest::Approx(35));
    hand.Frame();
    CHECK(Showcase::OnScreen(hand["b"]).x == doctest::Approx(35));
}

TEST_CASE("a form that was away while the screen changed fits when it is back") {
    Hand hand(R"(<form name="F"><box id="full" at="ff"/></form>)");
    // Detached, the form isn't in the tree when the size changes, so it has to be measured anew on
    // its return.
    auto form = hand.view->Detach();
    Screen::SetPixels({1125, 2000});
    hand.Frame();
    Canvas::Of(hand.tree).Add(std::move(form));
    hand.Frame();
    CHECK(hand["full"].Size() == Vec2{1125, 2000});
}

TEST_CASE("forms follow the shape of the screen") {
    Hand hand(
        R"(<form name="F"><box id="full" at="ff"/><safe><box id="corner" at="lt" wh="10 10"/><box id="end" at="rb" wh="10 10"/></safe></form>)");
    struct Case {
        Vec2 pixels;
        Rect full, corner, end;
    };
    // The screen is at least 1125 units wide: 562.5 pixels are doubled, which makes 1000 high into
    // 2000. On a wider screen the safe part stays 1125 wide in the middle, (1455 - 1125) / 2 = 165
    // from the left. It leaves 80 free above and 40 below.
    for (const Case& each : {Case{{1125, 2436}, {0, 0, 1125, 2436}, {0, 80, 10, 10}, {1115, 2386, 10, 10}},
                             Case{{562.5f, 1000}, {0, 0, 1125, 2000}, {0, 80, 10, 10}, {1115, 1950, 10, 10}},
                             Case{{1455, 1940}, {0, 0, 1455, 1940}, {165, 80, 10, 10}, {1280, 1890, 10, 10}}}) {
        Screen::SetPixels(each.pixels);
        hand.Frame();
        CHECK(Showcase::OnScreen(hand["full"]) == each.full);
        CHECK(Showcase::OnScreen(hand["corner"]) == each.corner);
        CHECK(Showcase::OnScreen(hand["end"]) == each.end);
        // Units must end up as pixels: the far corner of the full box has to meet the far corner
        // of the screen.
        const Vec2 corner = hand["full"].WorldMatrix() * Vec2{each.full.w / 2, each.full.h / 2};
        CHECK(corner.x == doctest::Approx(each.pixels.x));
        CHECK(corner.y == doctest::Approx(each.pixels.y));
    }
}
