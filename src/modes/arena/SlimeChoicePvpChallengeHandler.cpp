#include "modes/arena/SlimeChoicePvpChallengeHandler.h"

#include "data/player/slimes/Slimes.h"
#include "modes/arena/ArenaSeason.h"

namespace kelvrax {
namespace {

constexpr const char* Mode = "Pvp";

}  // namespace

std::vector<MultiTowerSelectDataDto> SlimeChoicePvpChallengeHandler::InitSelection() {
    auto slimes = ArenaSeason::Instance().SlimeSelections();
    std::erase_if(slimes, [](const auto& slime) { return !MemberDataManager::HasSlime(slime.TowerId); });
    return slimes;
}

int SlimeChoicePvpChallengeHandler::GetSlimeCount() const {
    const auto owned = static_cast<int>(MemberDataManager::SortObtainedTower().size());
    return std::min(ArenaSeason::Instance().DeployableSlimeCount(), std::max(owned, 1));
}

void SlimeChoicePvpChallengeHandler::SaveSelectedTower(int towerId, int place) {
    Put({{}, towerId, place, Mode}, chosen_);
}

bool SlimeChoicePvpChallengeHandler::StartBattle(const std::vector<int>& towerIds) {
    std::vector<MultiTowerSelectDataDto> team;
    for (const int slime : towerIds) team.push_back({{}, slime, static_cast<int>(team.size()) + 1, Mode});
    ArenaSeason::Instance().SetSlimeSelections(team);
    start_(towerIds);
    return true;
}

}  // namespace kelvrax
