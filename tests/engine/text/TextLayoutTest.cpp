/*
 * Checks how a text is broken, shrunk, coloured and placed within a room. A layout does its work
 * in the constructor, and the cases then read letters, size, bounds and fit from it. Heights run
 * upwards, and a line is 1.25 times as high as its size: 50 at the size 40 that a style has by
 * default.
 */
#include "engine/text/TextLayout.h"

#include <doctest/doctest.h>

#include "engine/base/Utf8.h"

using namespace kelvrax::engine;

namespace {

// The lines with "|" between them.
std::string Lines(const TextLayout& layout) {
    std::string lines;
    // A change of height between two letters marks a new line. Starting from the first letter's
    // own height keeps a bar from the front, and an empty layout gives an empty string.
    float y = layout.Letters().empty() ? 0 : layout.Letters()[0].at.y;
    for (const auto& letter : layout.Letters()) {
        if (letter.at.y != y) lines += '|';
        y = letter.at.y;
        Utf8::Append(lines, letter.code);
    }
    return lines;
}

}  // namespace

TEST_CASE("a text fits its room") {
    struct Case {
        std::string_view text;
        TextFit fit;
        Vec2 room;
        std::string_view lines;
        float size, width;
        bool fits;
    };
    // Wrapping makes letters smaller only when the lines are too high. Three lines of 50 don't go
    // into 100, but at 36 eleven letters take 396 and two lines take 90. It stops at 28, even if
    // four lines of 35 still exceed 60. In the bracket case a sixth letter would fit, 240 of 260,
    // but the closing bracket after it may not begin a line, so both go down. Shrinking goes by
    // width, 40 * 150 / 238.4 = 25.17, and may reach the width and still not count as fitting.
    const Case cases[] = {
        {"史莱姆找不到回城堡的路了，请检查网络后重试。",
         TextFit::Wrap,
         {400, 1000},
         "史莱姆找不到回城堡的|路了，请检查网络后重|试。",
         40,
         400,
         true},
        {"史莱姆找不到回城堡的路了，请检查网络后重试。",
         TextFit::Wrap,
         {400, 100},
         "史莱姆找不到回城堡的路|了，请检查网络后重试。",
         36,
         396,
         true},
        {"史莱姆找不到回城堡的路了，请检查网络后重试。",
         TextFit::Wrap,
         {200, 60},
         "史莱姆找不到回|城堡的路了，请|检查网络后重|试。",
         28,
         196,
         false},
        {"One club, one Slime, one bonk. Supercalifragil",
         TextFit::Wrap,
         {300, 1000},
         "One club, one |Slime, one |bonk. |Supercalifragil",
         40,
         290.96f,
         true},
        {"史莱姆（冰晶）“你好”100%", TextFit::Wrap, {260, 1000}, "史莱姆（冰|晶）“你|好”100%", 40, 200, true},
        {"攻击力 +25%", TextFit::Shrink, {150, 60}, "攻击力 +25%", 25.17f, 150, false},
        {"攻击力 +25%", TextFit::Shrink, {200, 60}, "攻击力 +25%", 33.56f, 200, true},
        {"攻击力 +25%", TextFit::None, {150, 60}, "攻击力 +25%", 40, 238.4f, false},
    };
    for (const Case& expected : cases) {
        CAPTURE(expected.text);
        const TextLayout layout(expected.text, {.fit = expected.fit}, {0, 0, expected.room.x, expected.room.y});
        CHECK(Lines(layout) == expected.lines);
        CHECK(layout.Size() == doctest::Approx(expected.size).epsilon(0.001));
        CHECK(layout.Bounds().w == doctest::Approx(expected.width).epsilon(0.001));
        CHECK(layout.Fits() == expected.fits);
    }
}

TEST_CASE("tags change letters, and what is no tag is shown as it stands") {
    // The tags overlap instead of nesting: the colour goes on after the size has ended. A part is
    // the size relative to the style, 80 / 40 = 2.
    const TextLayout layout("a<size=80>b<color=#d8442a>史</size>莱</color>x\\ny", {}, {0, 0, 1000, 100});
    CHECK(Lines(layout) == "ab史莱x|y");
    const auto& letters = layout.Letters();
    CHECK(letters[1].part == 2);
    CHECK(letters[2].part == 2);
    CHECK(letters[3].part == 1);
    CHECK(letters[2].color == Color::Hex(0xd8442a));
    CHECK(!letters[4].color);

    for (const std::string_view odd : {"<b>a</b>", "<color=red>x", "<color=#12>", "<color=#12345g>", "<size=>",
                                       "<size=-4>", "<size=99999999999999>", "<", "<color=#d8442a", "a>b", "\\"})
        CHECK(Lines(TextLayout(odd, {}, {0, 0, 1000, 100})) == odd);
    // A byte that begins no letter and the two bytes of an unfinished one give a replacement sign
    // apiece.
    CHECK(Lines(TextLayout("\xff\xe5\x8f", {}, {0, 0, 1000, 100})) == "���");
    CHECK(Lines(TextLayout("</color>", {.size = 0, .fit = TextFit::Wrap}, {})) == "");
}

TEST_CASE("lines stand where the alignment puts them") {
    // Letters stand a quarter of their size above the bottom of their line: the first line here
    // reaches from 0 to 50, its letters are at 10. At size 20 the lowest line begins at -50 and
    // its letter is at -45.
    const Rect room{-100, -50, 200, 100};
    const TextLayout start("史莱\\n姆", {.across = TextAlign::Start, .down = TextAlign::Start}, room);
    CHECK(start.Letters()[0].at == Vec2{-100, 10});
    CHECK(start.Letters()[2].at == Vec2{-100, -40});
    const TextLayout end("史莱\\n姆", {.size = 20, .across = TextAlign::End, .down = TextAlign::End}, room);
    CHECK(end.Letters()[0].at == Vec2{60, -20});
    CHECK(end.Letters()[2].at == Vec2{80, -45});
    CHECK(TextLayout("史莱", {}, {}).Letters()[0].at == Vec2{-40, -15});  // around its place in the world
    CHECK(TextLayout::Measure("史莱\\n姆", {}) == Vec2{80, 100});
    // Two letters of 40 go into 85, the third needs a second line.
    CHECK(TextLayout::Measure("史莱姆", {.fit = TextFit::Wrap}, 85) == Vec2{80, 100});
}
