// The player's line on the battlefield: the wall, which enemies want to reach, and how far the heroes shoot. In battles
// that go from place to place it walks there with the heroes, and the camera follows.
#pragma once

#include <algorithm>
#include <optional>

#include "battle/entities/EntityLogicEx.h"
#include "engine/draw/Image.h"

namespace kelvrax {

class LevelControl;

class EntityPlayer : public EntityLogicEx {
public:
    float GetWallPointX() const { return wallPoint_.WorldPosition().x; }
    float GetInitialPosX() const { return initialPosX_; }  // of the line if nobody could shoot at all
    float GetRangePointX() const { return rangeLine_.WorldPosition().x + 0.2f; }  // who is beyond isn't aimed at
    // What is seen of that, and of its line: where nobody is out of reach they end with the field.
    float GetShownRangeX() const;
    float GetRangeLinePointX() const { return std::min(rangePoint_.WorldPosition().x, GetShownRangeX()); }
    static float GetWallPosX() { return 0; }  // the middle of the field, where some enemies' ranges begin
    float GetEntityPlayerPointY() const { return GetNode().WorldPosition().y; }
    double GetTowerAttackRange() const;
    void ResetRangeLine(float attackRange);

    void SetTargetBattleArea(engine::Vec3 target, std::optional<engine::Rect> area);
    bool MoveToTarget(float seconds);  // whether it has arrived, and the camera with it

protected:
    void OnShow() override;

private:
    LevelControl* Level() const;
    void FollowWithCamera(float seconds);
    bool MoveCameraToCenter(float seconds);

    engine::Image& farSide_ = Bind<engine::Image>("farSide");  // of the wall; only broad screens see it
    engine::Node& rangeLine_ = Bind<engine::Node>("RangeLine");
    engine::Node& rangePoint_ = Bind<engine::Node>("RangePoint");
    engine::Node& wallPoint_ = Bind<engine::Node>("WallPoint");
    const engine::Vec3 initialLine_ = rangeLine_.Position();
    float initialPosX_ = 0;

    std::optional<engine::Vec3> moveTarget_;
    std::optional<engine::Rect> area_;
    float movedDistance_ = 0;
    bool arrived_ = false;
};

}  // namespace kelvrax
