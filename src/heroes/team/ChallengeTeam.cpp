/*
 * Keeps the chosen team in memory while the player edits it, and hands it to Remember() just
 * before the battle starts.
 */
#include "heroes/team/ChallengeTeam.h"

#include "data/player/slimes/Slimes.h"

namespace kelvrax {

ChallengeTeam::ChallengeTeam(std::string mode, Team last, Start start)
    : mode_(std::move(mode)), start_(std::move(start)), chosen_(std::move(last)) {
    std::erase_if(chosen_, [](const auto& slime) { return !MemberDataManager::HasSlime(slime.TowerId); });
    // If the second of three slimes is gone, the third moves up to place 2.
    for (int place = 0; auto& slime : chosen_) slime.EquipIndex = ++place;  // a gap may lie beyond the places shown
}

void ChallengeTeam::SaveSelectedTower(int towerId, int place) {
    Put({{}, towerId, place, mode_}, chosen_);
}

bool ChallengeTeam::StartBattle(const std::vector<int>& towerIds) {
    Team team;
    // Places follow the order of the ids, counted from 1.
    for (const int slime : towerIds) team.push_back({{}, slime, static_cast<int>(team.size()) + 1, mode_});
    Remember(team);
    start_(towerIds);
    return true;
}

}  // namespace kelvrax
