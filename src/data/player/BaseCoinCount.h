// What an hour of play brings the player in coins, by what the enemies of the furthest world drop. Rewards that are
// worth some hours of income count by it.
#pragma once

namespace kelvrax::MemberDataManager {

int getBaseCoinCount();  // of the difficulty that brings most; at least 3000

}  // namespace kelvrax::MemberDataManager
