/*
 * Walks the wall, the towers and the camera to the next place, and sets the line that shows how
 * far the heroes reach. SetTargetBattleArea starts a walk; MoveToTarget is then called with the
 * time passed until it returns true. First the wall steps right with the towers and the camera
 * trails behind, then the camera alone glides to the middle of the area. The battle hears of the
 * end of both parts, through OnWalked and then OnPlaceShown.
 */
#include "battle/entities/EntityPlayer.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/records/SpawnData.h"
#include "engine/base/Log.h"
#include "engine/scene/Camera.h"

namespace kelvrax {
namespace {

constexpr float WalkSpeed = 15 / 3.25f, CameraSpeed = 10 / 3.25f;  // units and shares a second
constexpr float CameraDelay = 1.5f;                                // it follows after so many units
constexpr float RangeToLine = 5;                                   // of an attack range in a unit of the line
constexpr float DungeonRange = 36, HellHeight = 1.6f;

}  // namespace

REGISTER_ENTITY(EntityPlayer);

void EntityPlayer::OnShow() {
    EntityLogicEx::OnShow();
    farSide_.SetSprite(Bind<engine::Image>("imgIcon").GetSprite());
    farSide_.GetNode().SetScale({-1, 1, 1});
    // Back to its layout place before initialPosX_ is read and ResetRangeLine moves it, so the
    // range of an earlier showing doesn't count.
    rangeLine_.SetPosition(initialLine_);
    initialPosX_ = rangePoint_.WorldPosition().x;
    moveTarget_.reset();
    if (const auto* data = GetUserData().Get<EntityDataTower>())
        ResetRangeLine(static_cast<float>(data->SlimAttribute.AttackRange()));
}

LevelControl* EntityPlayer::Level() const {
    const auto* data = GetUserData().Get<EntityDataTower>();
    return data ? data->LevelControl : nullptr;
}
double EntityPlayer::GetTowerAttackRange() const {
    const auto* data = GetUserData().Get<EntityDataTower>();
    return data ? data->SlimAttribute.AttackRange() : 0;
}

float EntityPlayer::GetShownRangeX() const {
    const float line = GetRangePointX();
    return Level() ? std::min(line, Level()->Area().GetBattleAreaBounds().Right()) : line;
}

void EntityPlayer::ResetRangeLine(float attackRange) {
    const GameMode mode = Level() ? Level()->GetGameMode() : GameMode::Normal;
    rangeLine_.SetScale({1, mode == GameMode::Hell ? HellHeight : 1, 1});
    // Five units of range are one of the line: in dungeons 36 / 5 puts it 7.2 right of its layout
    // place, whatever range is passed in.
    const float range = mode == GameMode::Dungeons ? DungeonRange : Level() ? Level()->Reach(attackRange) : attackRange;
    rangeLine_.SetPosition({range / RangeToLine + initialLine_.x, initialLine_.y});
}

void EntityPlayer::SetTargetBattleArea(engine::Vec3 target, std::optional<engine::Rect> area) {
    moveTarget_ = target;
    area_ = area;
    movedDistance_ = 0;
    arrived_ = false;
    if (!area) engine::Log::Error("TargetBattleArea is null");
}

bool EntityPlayer::MoveToTarget(float seconds) {
    if (!moveTarget_) return true;
    const engine::Vec3 place = GetNode().WorldPosition();
    const float rest = moveTarget_->x - place.x;
    if (rest <= 0) {
        // This branch runs again on each call while the camera catches up; arrived_ lets OnWalked
        // through once a walk.
        if (!std::exchange(arrived_, true) && Level()) Level()->OnWalked();
        return MoveCameraToCenter(seconds);
    }
    // Cut to the rest so as not to overshoot: 0.1 s gives about 0.46 units, but with 0.3 left it
    // goes 0.3, and the next call notices the arrival.
    const float step = std::min(seconds * WalkSpeed, rest);
    movedDistance_ += step;
    initialPosX_ += step;
    GetNode().SetWorldPosition(place + engine::Vec3{step, 0});
    if (Level()) Level()->MoveTowers(step);
    if (movedDistance_ >= CameraDelay) FollowWithCamera(seconds);
    return false;
}

void EntityPlayer::FollowWithCamera(float seconds) {
    engine::Camera* camera = engine::Camera::Main();
    if (!camera) return;
    const float half = area_ ? area_->w / 2 : 5;
    const engine::Vec3 target{GetNode().WorldPosition().x - CameraDelay + half, 0};
    const engine::Vec3 from = camera->GetNode().WorldPosition();
    // Covers a share of the gap, about 0.31 of it in 0.1 s; the clamp keeps a long frame from
    // carrying the camera past its target.
    camera->GetNode().SetWorldPosition(from + (target - from) * std::clamp(seconds * CameraSpeed, 0.f, 1.f));
}
bool EntityPlayer::MoveCameraToCenter(float seconds) {
    engine::Camera* camera = engine::Camera::Main();
    if (camera && area_) {
        const float middle = area_->x + area_->w / 2;
        const engine::Vec3 from = camera->GetNode().WorldPosition();
        // A camera that is already right of the middle is set to it at once.
        const float x = std::min(middle, from.x + seconds * WalkSpeed);
        camera->GetNode().SetWorldPosition({x, from.y, from.z});
        if (middle - x >= 0.01f) return false;
    }
    if (Level()) Level()->OnPlaceShown();
    moveTarget_.reset();
    return true;
}

}  // namespace kelvrax
