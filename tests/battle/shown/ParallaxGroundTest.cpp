/*
 * Walks the main camera through a loaded scene and checks that the ground's pieces keep covering
 * the view, while the ground itself moves by a share of the camera's way.
 */
#include "battle/shown/ParallaxGround.h"

#include <doctest/doctest.h>

#include <cmath>

#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/scene/Camera.h"

using namespace kelvrax;

namespace {

// The ground node belongs to the scene's root, so the pointer is good only until the destructor
// unloads the scene.
struct Road {
    Road() {
        engine::Scene::Load("scene/Dungeon bg.lair");
        ground = &engine::Scene::Root().NewChild("Road");
    }
    ~Road() { engine::Scene::Unload(); }
    // Moves the camera first and then runs a whole frame, in which the ground can react to the
    // step.
    void Go(float x) {
        engine::Node& camera = engine::Camera::Main()->GetNode();
        camera.SetWorldPosition(camera.WorldPosition() + engine::Vec3{x, 0});
        engine::App::Frame(0.02f);
        engine::App::FrameEnd();
    }
    // Seen from its left to its right edge, with neighbours that are turned to each other
    bool IsWhole() const {
        constexpr float Width = 11.25f;
        const float middle = engine::Camera::Main()->GetNode().WorldPosition().x;
        // The limits start reversed, so a ground without children covers nothing and fails.
        float left = 1e9f, right = -1e9f;
        for (std::size_t i = 0; i < ground->ChildCount(); ++i) {
            const engine::Node& one = ground->Child(i);
            left = std::min(left, one.WorldPosition().x - Width / 2);
            right = std::max(right, one.WorldPosition().x + Width / 2);
            for (std::size_t k = 0; k < i; ++k) {
                const engine::Node& other = ground->Child(k);
                const float apart = std::abs(one.WorldPosition().x - other.WorldPosition().x);
                // Pieces closer than 11.25 overlap. Those exactly 11.25 apart are neighbours and
                // need different x scales, one mirrored against the other; pieces further apart
                // may look alike.
                if (apart < Width - 0.01f || (apart < Width + 0.01f && one.Scale().x == other.Scale().x)) return false;
            }
        }
        return left <= middle - Width / 2 + 0.01f && right >= middle + Width / 2 - 0.01f;
    }

    engine::Node* ground;
};

}  // namespace

TEST_CASE("Ground passes by without a gap, as far as anybody walks, and follows its share of the way") {
    for (const auto& [share, moved] : {std::pair{0.f, 0.f}, {1.f, 12.f}, {-0.5f, -6.f}}) {
        CAPTURE(share);
        Road road;
        road.ground->Add<ParallaxGround>("bg.lair", share);
        // A frame without a step comes before the walk of 4 × 3 = 12. A share of -0.5 then gives
        // -6.
        road.Go(0);
        for (int i = 0; i < 4; ++i) road.Go(3);
        CHECK(road.ground->WorldPosition().x == doctest::Approx(moved));
        // Goes 120 to the right and 120 back, checking every step.
        for (const float way : {3.f, -3.f})
            for (int i = 0; i < 40; ++i) {
                road.Go(way);
                REQUIRE(road.IsWhole());
            }
    }
}
