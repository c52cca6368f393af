// Shows how a ball flies: where it is, what it draws behind it, and what splashes where it comes down.
#pragma once

#include <map>

#include "engine/motion/Completion.h"
#include "engine/scene/Component.h"
#include "minigames/golf/GolfFlight.h"

namespace kelvrax {

// A hole of the course: its flag rises when a ball comes near and stays, and who hits it is cheered.
class GolfHole final : public engine::Component {
public:
    void NearHole();
    void ShowHoleEffect();
    void ReStart();
};

class GolfBall final : public engine::Component {
public:
    void SetCourse(engine::Node& course);  // the effects lie on it
    void ReStartGame();                    // back on the tee

    engine::Completion<> Fly(GolfFlight flight, const GolfSwing& swing);  // until all of its end was seen
    bool IsMoving() const { return isMoving_; }
    int Yards() const { return isMoving_ ? GolfCourse::Yards(Place().x) : flight_.distance; }
    engine::Vec2 Place() const { return GetNode().Position().Flat(); }

    void OnUpdate(engine::FrameTime frame) override;

private:
    engine::Node& Part(std::string_view id) const;
    void DoStart(const GolfSwing& swing);
    void TurnTails(engine::Vec2 way);
    void Touched(const GolfFlight::Touch& touch);
    void Splash(const std::string& effect, engine::Vec2 place);
    void ShowEnd();

    engine::Ref<engine::Node> course_;
    std::vector<engine::Ref<GolfHole>> holes_;
    std::map<std::string, engine::Ref<engine::Node>> effects_;
    GolfFlight flight_;
    engine::Completion<> ended_;
    float time_ = 0;
    std::size_t nextTouch_ = 0;
    bool isMoving_ = false, bouncePotion_ = false;
};

}  // namespace kelvrax
