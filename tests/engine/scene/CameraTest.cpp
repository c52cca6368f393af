/*
 * Checks Camera on a fixed screen, from world to pixels and back, and which camera Main() gives
 * while cameras are disabled and destroyed.
 */
#include "engine/scene/Camera.h"

#include <doctest/doctest.h>

#include "engine/draw/Screen.h"
#include "engine/scene/SceneTree.h"

using namespace kelvrax::engine;

TEST_CASE("a camera leads between the world and the screen") {
    SceneTree tree;
    Screen::SetPixels({1125, 2340});
    Node& node = tree.World().NewChild("camera");
    Camera& camera = node.Add<Camera>();
    CHECK(camera.ToScreen({0, 0}) == Vec2{562.5f, 1170});
    CHECK(camera.ToScreen({1, -1}) == Vec2{662.5f, 1070});  // 100 units a unit of the world at the design size
    node.SetPosition({3, 2});
    camera.SetSize(5.85f);
    // The size is half the visible height: 1170 / 5.85 = 200 pixels a unit. The point lies one
    // unit above the camera, so 1170 + 200 = 1370.
    CHECK((camera.ToScreen({3, 3}) - Vec2{562.5f, 1370}).Length() < 0.01f);
    CHECK((camera.ToWorld({562.5f, 1370}) - Vec3{3, 3}).Length() < 0.01f);
}

TEST_CASE("the camera that runs longest is the main one") {
    SceneTree tree;
    CHECK_FALSE(Camera::Main());
    Camera& first = tree.World().NewChild().Add<Camera>();
    Camera& second = tree.World().NewChild().Add<Camera>();
    CHECK(Camera::Main() == &first);
    first.SetEnabled(false);
    CHECK(Camera::Main() == &second);
    second.GetNode().DestroyNow();
    CHECK_FALSE(Camera::Main());
}
