/*
 * Carries the team between the choice page and the guild war. It starts from the remembered team,
 * takes changes into chosen_ and hands the final list on when the battle starts.
 */
#include "modes/guildwar/SlimeChoiceGuildWarChallengeHandler.h"

#include "data/player/slimes/Slimes.h"
#include "modes/guildwar/GuildWarDataManage.h"

namespace kelvrax {
namespace {

constexpr const char* Mode = "GuildWar";

}  // namespace

std::vector<MultiTowerSelectDataDto> SlimeChoiceGuildWarChallengeHandler::InitSelection() {
    auto slimes = GuildWarDataManage::Instance().SlimeSelections();
    // A remembered slime that the player doesn't have can't be offered.
    std::erase_if(slimes, [](const auto& slime) { return !MemberDataManager::HasSlime(slime.TowerId); });
    return slimes;
}

int SlimeChoiceGuildWarChallengeHandler::GetSlimeCount() const {
    return static_cast<int>(GuildWarDataManage::Slimes);
}

void SlimeChoiceGuildWarChallengeHandler::SaveSelectedTower(int towerId, int place) {
    Put({{}, towerId, place, Mode}, chosen_);
}

bool SlimeChoiceGuildWarChallengeHandler::StartBattle(const std::vector<int>& towerIds) {
    std::vector<MultiTowerSelectDataDto> team;
    // Places count from 1: the team is still empty for the first slime, which gives 0 + 1.
    for (const int slime : towerIds) team.push_back({{}, slime, static_cast<int>(team.size()) + 1, Mode});
    // Remembered before start_ takes over.
    GuildWarDataManage::Instance().SetSlimeSelections(team);
    start_(towerIds);
    return true;
}

}  // namespace kelvrax
