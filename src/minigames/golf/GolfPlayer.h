// The slime at the tee with its club: an arrow swings up and down until the player stops it, a word says how good that
// was, and the club comes down. It sits on the <entity name="golf.tee">.
#pragma once

#include "engine/motion/Completion.h"
#include "engine/motion/Sequence.h"
#include "engine/scene/Component.h"
#include "minigames/golf/GolfSwing.h"

namespace kelvrax {

class GolfPlayer final : public engine::Component {
public:
    void ReStart();  // looks forward to the next swing
    void StartSwing();
    void StopSwing();
    float GetCurrentAngle() const;

    engine::Completion<> CheckAngleEffect(const GolfGrade& grade);  // until the club hits the ball
    void ChangeSkin(int multiple);

private:
    engine::Node& Part(std::string_view id) const;
    void SwingOn(float to);
    engine::Task<> Play(const GolfGrade* grade, engine::Completion<> hit);
    void ShowGrade(const GolfGrade& grade);

    engine::Ref<engine::Tween> swing_;
};

}  // namespace kelvrax
