/*
 * Checks that a scene camera's size follows the shape of the window each time AdaptUI runs,
 * whatever shape came before.
 */
#include "ui/Adapter.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Camera.h"

using namespace kelvrax;

TEST_CASE("the camera sees what suits the screen, also after the window has changed its shape") {
    const engine::Vec2 before = engine::Screen::Pixels();
    engine::Node& place = engine::App::Tree().World().NewChild("place");
    const auto& camera = place.Add<engine::Camera>();
    // The first shape comes back at the end, so that a size left over from 1536 x 2048 would be
    // noticed: 12.1875 has to return.
    const std::pair<engine::Vec2, float> shapes[] = {
        {{1080, 2340}, 12.1875f}, {{1536, 2048}, 9.884616f}, {{1080, 2340}, 12.1875f}};
    for (const auto& [pixels, size] : shapes) {
        engine::Screen::SetPixels(pixels);
        Adapter::AdaptUI({});
        CHECK(camera.Size() == doctest::Approx(size));
    }
    place.DestroyNow();
    engine::Screen::SetPixels(before);
    Adapter::AdaptUI({});
}
