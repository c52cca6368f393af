#include "engine/motion/Drift.h"

#include <doctest/doctest.h>

#include "engine/draw/Screen.h"
#include "engine/scene/Camera.h"
#include "engine/scene/SceneTree.h"

using namespace kelvrax::engine;

namespace {

// How many pictures lie in each quarter of the screen
std::array<int, 4> Quarters(SceneTree& tree) {
    Painter painter(Screen::Pixels());
    painter.Draw(tree);
    std::array<int, 4> quarters{};
    for (std::size_t i = 0; i < painter.Vertices().size(); i += 4) {
        const auto& corner = painter.Vertices()[i];
        ++quarters[(corner.x > Screen::Pixels().x / 2) + 2 * (corner.y > Screen::Pixels().y / 2)];
    }
    return quarters;
}

}  // namespace

TEST_CASE("snow falls wherever the camera goes and however long, and clouds stay in the sky") {
    const Sprite* flake = Sprites::Find("effect.bead");
    Sprites::Want(*flake);
    Sprites::Wait();
    SceneTree tree;
    auto& camera = tree.World().NewChild().Add<Camera>();
    auto& drift = tree.World().NewChild().Add<Drift>();
    drift.look = {.sprite = flake, .every = {150, 150}, .speed = {-20, -60}};
    for (const Vec3 place : {Vec3{}, Vec3{400, -90}, Vec3{-3000, 0}}) {
        camera.GetNode().SetPosition(place);
        drift.OnUpdate({1000, 1000});
        for (const int flakes : Quarters(tree)) CHECK(flakes > 8);
    }
    drift.look = {.sprite = flake, .every = {150, 0}, .speed = {20, 0}, .from = 0.9f};
    const auto clouds = Quarters(tree);
    CHECK(clouds[0] + clouds[1] > 4);
    CHECK(clouds[2] + clouds[3] == 0);
}
