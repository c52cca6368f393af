#include "engine/device/Input.h"

#include <doctest/doctest.h>

using namespace kelvrax::engine;

namespace {

// "B0" began at x 0, M moved, S stationary, E ended, C canceled; nothing when no finger is there.
std::string Next() {
    Input::NextFrame();
    std::string shown;
    for (const Touch& touch : Input::Touches()) {
        shown += "BMSEC"[static_cast<int>(touch.phase)];
        shown += std::to_string(static_cast<int>(touch.position.x));
    }
    return shown;
}

}  // namespace

TEST_CASE("Every step of a touch is seen in a frame of its own") {
    Input::Reset();
    Input::Move({5, 0});  // nothing is down
    Input::Press({1, 0});
    Input::Release();
    Input::Press({2, 0});
    Input::Move({3, 0});
    Input::Move({4, 0});
    CHECK(Next() == "B1");
    CHECK(Next() == "E1");
    CHECK(Next() == "B2");
    CHECK(Next() == "M4");
    CHECK(Next() == "S4");
    Input::Press({9, 0}, 1);
    CHECK(Next() == "S4B9");
    Input::SetFocused(false);
    CHECK(Next() == "C4C9");
    CHECK(Next() == "");
    Input::Reset();
}
