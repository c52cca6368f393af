/*
 * Moves a camera over a flat map and checks its zoom, its limits and what it follows.
 * CameraControl keeps the zoom and the point looked at; CameraInput is tied to it through
 * cameraControl and turns arrows and pointer into movement. Screen and input are shared by the
 * whole program, so the fixture sets them up and puts them back.
 */
#include "ui/camera/CameraControl.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "engine/device/Input.h"
#include "ui/camera/CameraInput.h"

using namespace kelvrax;
using engine::Vec2;
using engine::Vec3;

namespace {

struct Map {
    // The order of the members matters: the screen's size is read before the constructor changes
    // it, and place must exist before control is added to it.
    const Vec2 before = engine::Screen::Pixels();
    engine::Node& place = engine::App::Tree().World().NewChild("camera");
    CameraControl& control = place.Add<CameraControl>();

    explicit Map(engine::Rect size = {-200, -200, 400, 400}) {
        engine::Screen::SetPixels({1000, 500});
        engine::Input::Reset();
        // In the middle of the screen, since a pointer at the edge moves the camera.
        engine::Input::Move({500, 250});
        control.mapSize = size;
        place.SetPosition({0, 30, -30});
        engine::App::Frame(0.02f);
    }
    ~Map() {
        place.DestroyNow();
        engine::Input::Reset();
        engine::Screen::SetPixels(before);
    }
};

}  // namespace

TEST_CASE("a map's camera goes ever less far beyond its nearest and furthest zoom, and springs back") {
    Map map;
    CHECK(map.control.zoomDist() == 40);
    // The limits are 15 and 40. The numbers fit log10(1 + excess), with the excess held at 20: 50
    // gives 40 + log10(11) = 41.0414, and 100 gives 40 + log10(21) = 41.3222.
    const std::pair<float, float> zooms[] = {{30, 30}, {50, 41.0414f}, {100, 41.3222f}, {5, 13.9586f}};
    for (const auto& [asked, seen] : zooms) {
        map.control.SetZoom(asked);
        CHECK(map.control.zoomDist() == doctest::Approx(seen));
        CHECK(map.control.rawZoomDist() == asked);
    }
    map.place.Add<CameraInput>().cameraControl = map.control;
    map.control.SetZoom(50);
    engine::App::Frame(0.02f);
    // Of the 10 beyond the limit, 4 are gone after 0.02 s; the next 0.1 s must end on the limit
    // and not past it.
    CHECK(map.control.rawZoomDist() == doctest::Approx(46));
    engine::App::Frame(0.1f);
    CHECK(map.control.rawZoomDist() == 40);

    map.control.springyZoom = false;
    map.control.SetZoom(100);
    CHECK(map.control.zoomDist() == 40);
}

TEST_CASE("a map's camera never shows what lies beyond the map") {
    Map map;
    // The second way is the longer one, as it leads back across the map from the side that the
    // first has reached.
    for (const Vec3 way : {Vec3{500, 0, 500}, Vec3{-900, 0, -900}}) {
        map.control.PanCamera(way);
        engine::App::Frame(0.02f);
        Perspective seen{map.place.WorldPosition()};
        seen.LookAt(map.control.lookPosition());
        for (const Vec2 corner : {Vec2{0, 0}, Vec2{1000, 0}}) {
            const auto floor = seen.ToFloor(corner, 0);
            REQUIRE(floor);
            // The map reaches from -200 to 200 on both axes; 0.1 is left for rounding.
            CHECK(std::abs(floor->x) < 200.1f);
            CHECK(std::abs(floor->z) < 200.1f);
        }
        const Vec2 middle = map.control.GetScreenPos(map.control.lookPosition());
        CHECK(middle.x == doctest::Approx(500));
        CHECK(middle.y == doctest::Approx(250));
    }

    // The first map is still alive, so this one remembers 1000 x 500 as the former size. It is
    // destroyed first, and the other then restores the real one.
    Map small({-1, -1, 2, 2});
    small.control.PanCamera({50, 0, 0});
    // A map of 2 x 2 is smaller than the view, so the range for the point looked at shrinks to no
    // width, and panning by 50 can't leave it.
    CHECK(small.control.lookBounds().w == 0);
    CHECK(small.control.lookPosition().x == small.control.lookBounds().x);
}

TEST_CASE("a map's camera follows something until the player moves it") {
    Map map;
    auto& input = map.place.Add<CameraInput>();
    input.cameraControl = map.control;
    engine::Node& ship = engine::App::Tree().World().NewChild("ship");
    ship.SetPosition({12, 0, 5});
    map.control.TrackObject(ship);
    engine::App::Frame(0.02f);
    CHECK(map.control.lookPosition() == Vec3{12, 0, 5});

    engine::Input::HoldArrows({-1, 0});
    engine::Input::NextFrame();
    engine::App::Frame(0.1f);
    CHECK_FALSE(map.control.Tracking());
    // The speed is 30 units a second: 0.1 s takes x from 12 to 9, and later the screen's edge
    // takes z from 5 to 8.
    CHECK(map.control.lookPosition().x == doctest::Approx(9));
    engine::Input::HoldArrows({});
    engine::Input::Move({500, 500 - 1e-3f});  // the upper edge
    engine::Input::NextFrame();
    engine::App::Frame(0.1f);
    CHECK(map.control.lookPosition().z == doctest::Approx(8));
    input.Pause();
    // The pointer is still at the edge, so it is Pause that holds the camera.
    engine::App::Frame(0.1f);
    CHECK(map.control.lookPosition().z == doctest::Approx(8));

    map.control.SetZoom(27.5f);  // half way
    CHECK(input.GetPanSpeedForZoomLevel() == doctest::Approx(0.6f));
    ship.DestroyNow();
}
