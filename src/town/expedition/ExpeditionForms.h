// What the forms of the expedition are opened with, and how all of them show a task.
#pragma once

#include <functional>

#include "data/player/expedition/SlimeExpedition.h"
#include "data/player/rewards/RewardsDto.h"
#include "data/tables/rows/ExpeditionRows.h"
#include "ui/Form.h"

namespace kelvrax {

struct ExpeditionTaskParam {
    SlimeExpeditionTaskDto task;
    std::function<void(const SlimeExpeditionTaskDto&)> changed;  // its slimes have left, or were called home
};

struct ExpeditionTaskDetailReturnData {
    SlimeExpeditionTaskDto task;
    std::function<void()> ClaimCallBack;
};

struct SlimeExpeditionCongratulationsData {
    std::vector<RewardsDto> RewardsList;
    int SuccessType = SlimeExpeditionTaskDto::Good;
    std::function<void(engine::Vec2 from)> closed;  // pixels: where the rewards were
};

struct SlimeExpeditionUpgradeSuccessData {
    const DRSlimeExpeditionLevel *before, *now;
    std::function<void()> CloseUICallBack;
};

std::string ExpeditionFrame(const SlimeExpeditionTaskDto& task);    // of its quality, "frame.EPIC"
std::string ExpeditionPicture(const SlimeExpeditionTaskDto& task);  // of its place
void ShowExpedition(View& form, const SlimeExpeditionTaskDto& task);
std::string ExpeditionBonus(float share);  // "Bonus+6.00%"

}  // namespace kelvrax
