// The pack for new players: a reward on each of the first three days after it was bought.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax::MemberDataManager {

enum class NewbieDay { Ahead, Claimable, Claimed };
enum class NewbieOffer { Open, Bought, Taken, Over };  // taken: all three days

NewbieOffer GetNewbiePackState();
std::int64_t NewbiePackEnd();  // ms; until then it can be bought

void SetNewbiePackOrder();
void CancelNewbiePackOrder();

int getNewbiePackClimeDayCount();  // the days that have begun, 1 to 3
bool getNewbiePackCanClime();
std::array<NewbieDay, 3> getNewbiePackClimeInfo();
std::vector<RewardsDto> ClaimNewbiePack();  // all days that wait; what was given

}  // namespace kelvrax::MemberDataManager
