// What the statistics hear of expeditions.
#pragma once

#include <vector>

#include "data/player/expedition/SlimeExpedition.h"

namespace kelvrax {

struct RewardsDto;

namespace ExpeditionReports {

void expedition_start(const SlimeExpeditionTaskDto& task);
void expedition_finish(const SlimeExpeditionTaskDto& task, const std::vector<RewardsDto>& rewards);
void chest_action(int maps, const std::vector<RewardsDto>& rewards);  // they opened the chest

}  // namespace ExpeditionReports
}  // namespace kelvrax
