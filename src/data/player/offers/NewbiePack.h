// The pack for new players: a reward on each of the first three days after it was bought.
#pragma once

#include <array>

namespace kelvrax::MemberDataManager {

enum class NewbieDay { Ahead, Claimable, Claimed };

void SetNewbiePackOrder();
void CancelNewbiePackOrder();

int getNewbiePackClimeDayCount();  // the days that have begun, 1 to 3
bool getNewbiePackCanClime();
std::array<NewbieDay, 3> getNewbiePackClimeInfo();

}  // namespace kelvrax::MemberDataManager
