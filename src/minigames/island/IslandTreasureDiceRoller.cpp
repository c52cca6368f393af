/*
 * Draws a die from a single number between 0 and 1, which a tween drives: height, angle and face
 * all follow from it.
 */
#include "minigames/island/IslandTreasureDiceRoller.h"

#include <numbers>

namespace kelvrax {

void IslandTreasureDiceRoller::OnShow() {
    // No face is 0, so the picture is set for certain, and Fly(1) lays the die at rest.
    shown_ = 0;
    Fly(1);
}

void IslandTreasureDiceRoller::RollDie(int face) {
    result_ = face;
    Tweens().StopAll();
    Tweens().DoTo([] { return 0.0f; }, [this](float part) { Fly(part); }, 1, RollTime);
}

// Up and down again, and a small bounce; the face can't be read before it touches the ground.
void IslandTreasureDiceRoller::Fly(float part) {
    constexpr float Ground = 0.75f, High = 190, Bounce = 36, Turns = 2;
    constexpr int FacesSeen = 9;
    const bool flies = part < Ground;
    const float way = flies ? part / Ground : (part - Ground) / (1 - Ground);
    const float height = (flies ? High : Bounce) * std::sin(way * std::numbers::pi_v<float>);
    GetNode().GetFrame()->anchored.y = height;
    GetNode().SetAngle(flies ? 360 * Turns * (1 - way) : 0);
    // In the air faces run on from the result: for 6 they begin 1, 2, 3. The angle reaches 0 just
    // as the result shows.
    ShowFace(flies ? (result_ + static_cast<int>(way * FacesSeen)) % 6 + 1 : result_);
}

void IslandTreasureDiceRoller::ShowFace(int face) {
    if (face == std::exchange(shown_, face)) return;
    Markup::Set(GetNode(), "src", fmt::format("island.die{}", face));
}

}  // namespace kelvrax
