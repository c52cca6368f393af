// Slimes that go back: to the shop that refunds them, or to their first level.
#pragma once

#include "data/player/AppMetricaDataDto.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct TowerDataDto;

namespace MemberDataManager {

std::vector<RewardsDto> LevelCosts(const TowerDataDto& slime);  // everything that its levels have cost
// Its costs go back to the player; the skins and stars wait for its return.
// With the last slime of the highest rarity the pack for their stars goes as
// well.
void RefundtSlimeNew(int slimeId, const AppMetricaDataDto& metrica);

}  // namespace MemberDataManager
}  // namespace kelvrax
