/*
 * Starts the team from the selection kept in ArenaSeason and writes a changed one back there
 * through Remember.
 */
#include "modes/arena/SlimeChoicePvpChallengeHandler.h"

#include "data/player/slimes/Slimes.h"
#include "modes/arena/ArenaSeason.h"

namespace kelvrax {

SlimeChoicePvpChallengeHandler::SlimeChoicePvpChallengeHandler(Start start)
    : ChallengeTeam("Pvp", ArenaSeason::Instance().SlimeSelections(), std::move(start)) {}

int SlimeChoicePvpChallengeHandler::GetSlimeCount() const {
    const auto owned = static_cast<int>(MemberDataManager::SortObtainedTower().size());
    // With 5 allowed and 3 owned the team has 3 places; with none owned it still has 1.
    return std::min(ArenaSeason::Instance().DeployableSlimeCount(), std::max(owned, 1));
}

void SlimeChoicePvpChallengeHandler::Remember(const Team& team) {
    ArenaSeason::Instance().SetSlimeSelections(team);
}

}  // namespace kelvrax
