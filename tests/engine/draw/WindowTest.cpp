#include "engine/draw/Window.h"

#include <doctest/doctest.h>

#include "TemporaryFolder.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Camera.h"
#include "engine/scene/SceneTree.h"

using namespace kelvrax::engine;

namespace {

// One pixel of the page, much enlarged, is a picture of one colour.
struct OneColor {
    Texture page{4, 4};
    Sprite sprite{.name = "one", .size = {10, 10}, .page = &page, .texels = {1, 1, 2, 2}};
    explicit OneColor(std::uint32_t color) {
        std::array<std::uint32_t, 16> pixels;
        pixels.fill(color);
        page.Write(0, 0, 4, 4, pixels.data(), 4);
    }
};

bool Near(std::uint32_t a, std::uint32_t b) {  // drivers round differently
    for (int shift = 0; shift < 32; shift += 8)
        if (std::abs(static_cast<int>(a >> shift & 255) - static_cast<int>(b >> shift & 255)) > 2) return false;
    return true;
}

}  // namespace

TEST_CASE("the window shows colours, flashes, grey and light as painted, and draws nothing twice") {
    Window window("test", {60, 20});
    OneColor red(0xff0000ff);
    const auto paint = [&] {
        Painter painter(window.Size());
        painter.Fill({0, 0, 60, 20}, Color::Hex(0x003300));
        painter.Picture(red.sprite, {0, 0, 10, 10});
        painter.Picture(red.sprite, {10, 0, 10, 10}, {.color = {0.5f, 1, 1, 1}});
        painter.Picture(red.sprite, {20, 0, 10, 10}, {.flash = 0.5f, .flashColor = {0, 0, 1, 1}});
        painter.Picture(red.sprite, {30, 0, 10, 10}, {.additive = true});
        painter.Picture(red.sprite, {40, 0, 10, 10}, {.color = {1, 1, 1, 0.5f}});
        return painter;
    };
    CHECK(window.Show(paint()));
    CHECK_FALSE(window.Show(paint()));
    const auto picture = window.Picture();
    REQUIRE(picture->Width() == 60);
    const auto at = [&](int x, int y) { return picture->Pixels()[static_cast<std::size_t>(y * 60 + x)]; };
    const std::uint32_t expected[] = {0xff0000ff, 0xff000080, 0xff800080, 0xff0033ff, 0xff001980, 0xff003300};
    for (int i = 0; i < 6; ++i) {
        CAPTURE(i);
        CHECK(Near(at(10 * i + 5, 15), expected[i]));
    }
    CHECK(Near(at(5, 5), 0xff003300));  // y points up

    const std::uint32_t blue = 0xffff0000;
    red.page.Write(1, 1, 1, 1, &blue, 1);
    CHECK(window.Show(paint()));  // the same triangles, other pixels

    const TemporaryFolder folder;
    window.Save(folder / "shot.png");
    CHECK(std::filesystem::file_size(folder / "shot.png") > 0);
}

TEST_CASE("a picture that gets the place of one that is gone shows nothing of it") {
    Window window("test", {60, 20});
    const auto shows = [&](int height, std::uint32_t color) {
        Texture page(4, height);
        const std::vector<std::uint32_t> pixels(4 * static_cast<std::size_t>(height), color);
        page.Write(0, 0, 4, height, pixels.data(), 4);
        const float rows = static_cast<float>(height) - 2;
        const Sprite sprite{.name = "one", .size = {10, 10}, .page = &page, .texels = {1, 1, 2, rows}};
        Painter painter(window.Size());
        painter.Picture(sprite, {0, 0, 60, 20});
        window.Show(std::move(painter));
        const auto picture = window.Picture();
        return Near(picture->Pixels()[30], color) && Near(picture->Pixels()[19 * 60 + 30], color);
    };
    CHECK(shows(64, 0xff0000ff));
    CHECK(shows(4, 0xff00ff00));
    CHECK(shows(64, 0xffff0000));
    CHECK(shows(128, 0xff00ffff));
}

TEST_CASE("what fades as a whole doesn't show through itself") {
    struct Square : Component {
        Color color;
        explicit Square(Color color) : color(color) {}
        void OnPaint(Painter& painter) override { painter.Fill({0, 0, 20, 20}, color); }
    };
    constexpr std::uint32_t red = 0xff0000, green = 0x00ff00, blue = 0x0000ff;
    Node top;
    Node& panel = top.NewChild();
    panel.Add<Square>(Color::Hex(red));
    const auto add = [](Node& parent, std::uint32_t color, Vec3 at) -> Node& {
        Node& node = parent.NewChild();
        node.SetPosition(at);
        node.Add<Square>(Color::Hex(color));
        return node;
    };
    Node& button = add(panel, green, {10, 0});
    add(button, blue, {10, 0});
    const auto colors = [&](float panelAlpha, float buttonAlpha) {
        panel.SetAlpha(panelAlpha);
        button.SetAlpha(buttonAlpha);
        Window window("test", {40, 20});
        Painter painter(window.Size());
        painter.Draw(top, {});
        window.Show(std::move(painter));
        const auto picture = window.Picture();
        std::vector<std::uint32_t> colors;
        for (int x = 5; x < 40; x += 10) colors.push_back(picture->Pixels()[static_cast<std::size_t>(10 * 40 + x)]);
        return colors;
    };
    const struct {
        float panel, button;
        std::uint32_t expected[4];  // from left to right: the panel, the button on it, its blue part twice
    } cases[] = {{1, 1, {0xff0000ff, 0xff00ff00, 0xffff0000, 0xffff0000}},
                 {0.5f, 1, {0xff000080, 0xff008000, 0xff800000, 0xff800000}},
                 {1, 0.5f, {0xff0000ff, 0xff008080, 0xff800000, 0xff800000}},
                 {0.5f, 0.5f, {0xff000080, 0xff004040, 0xff400000, 0xff400000}}};
    for (const auto& c : cases) {
        CAPTURE(c.panel);
        CAPTURE(c.button);
        const auto seen = colors(c.panel, c.button);
        for (std::size_t i = 0; i < 4; ++i) CHECK(Near(seen[i], c.expected[i]));
    }
}

TEST_CASE("a bent world is higher at its sides, and the screens over it stay straight") {
    struct Band : Component {
        void OnPaint(Painter& painter) override { painter.Fill({-20, -2, 40, 4}, {}); }
    };
    Window window("test", {30, 40});
    SceneTree tree;
    tree.World().NewChild().Add<Band>();
    auto& camera = tree.World().NewChild().Add<Camera>();
    camera.SetSize(20);
    camera.SetCurvature(0.25f);
    Node& screen = tree.Overlay().NewChild();
    screen.SetPosition({15, 3});
    screen.Add<Band>();
    tree.Step({0.1f, 0.1f});
    Painter painter(window.Size());
    painter.Draw(tree);
    window.Show(std::move(painter));
    const auto picture = window.Picture();
    const auto bright = [&](int x, int up) {
        return (picture->Pixels()[static_cast<std::size_t>((39 - up) * 30 + x)] & 255) > 128;
    };
    CHECK(bright(15, 20));
    CHECK_FALSE(bright(0, 20));
    CHECK(bright(0, 29));
    for (const int x : {0, 15}) CHECK(bright(x, 3));
}

TEST_CASE("another size of the window is another size of all pictures") {
    Window window("test", {1125, 2340});
    const Sprite& coin = *Sprites::Find("coin");
    Sprites::Want(coin);
    Sprites::Wait();
    const float before = coin.texels.w / coin.inside.w;
    CHECK(before == doctest::Approx(100));
    window.Resize({562, 1170});
    window.Show(Painter(window.Size()));
    CHECK(Screen::Pixels() == Vec2{562, 1170});
    CHECK(coin.page);  // the old picture serves until the new one is there
    Sprites::Wait();
    CHECK(coin.texels.w / coin.inside.w == doctest::Approx(50));
    Screen::SetPixels({1125, 2340});
    Sprites::SetScale(1);
}
