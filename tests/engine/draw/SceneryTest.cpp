#include "engine/draw/Scenery.h"

#include <doctest/doctest.h>

#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/ui/Backdrop.h"

using namespace kelvrax::engine;

TEST_CASE("a wide window shows the game in its middle, and the place goes on beside it without a seam") {
    Window window("test", {600, 200});
    window.Show(Painter(window.Size()));
    CHECK(Screen::Pixels() == Vec2{150, 200});
    CHECK(Screen::Left() == 225);

    const Sprite& land = *Sprites::Find("bg.w04");
    Sprites::Want(land);
    Sprites::Wait();
    const auto paint = [&](float left) {
        Painter painter(window.Size());
        painter.PushMatrix({1, 0, 0, 1, Screen::Left(), 0});
        Scenery::Paint(painter, land, {left, -8, 100, 216.5f}, {0, 0, 150, 200}, {});
        painter.PopMatrix();
        Scenery::PaintSides(painter);
        window.Show(std::move(painter));
        return window.Picture();
    };
    auto picture = paint(25);
    const auto at = [&](int x, int y) { return picture->Pixels()[static_cast<std::size_t>(y * 600 + x)]; };
    const auto differ = [&](std::uint32_t a, std::uint32_t b) {
        int most = 0;
        for (int shift = 0; shift < 24; shift += 8)
            most = std::max(most, std::abs(static_cast<int>(a >> shift & 255) - static_cast<int>(b >> shift & 255)));
        return most;
    };
    for (const int y : {20, 60, 110}) {
        CAPTURE(y);
        CHECK(differ(at(249, y), at(250, y)) < 24);  // the picture's own edges
        CHECK(differ(at(349, y), at(350, y)) < 24);
        for (const int x : {5, 100, 500, 595}) CHECK(differ(at(x, y), 0xff38101c) > 24);  // no bare window
    }
    picture = paint(25.5f);  // its edges lie in the middle of a pixel
    for (const int x : {250, 350}) CHECK(differ(at(x, 60), at(x + 1, 60)) < 24);
    Screen::SetPixels({1125, 2340});
    Sprites::SetScale(1);
}

TEST_CASE("wide screens show all that stands on a form's picture, not a part of it as large as they are") {
    Sprite town;
    town.size = {1125, 2436};
    constexpr float highest = 2 * 860;  // how much of the picture its buildings take
    for (const Vec2 screen : {Vec2{1125, 2436}, Vec2{1125, 2000}, Vec2{1455, 1940}})
        CHECK(highest * Backdrop::ScaleFor(town, screen) < screen.y);
}
