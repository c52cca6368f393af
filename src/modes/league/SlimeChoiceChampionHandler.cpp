/*
 * Keeps the line-up that the player puts together for a league battle. It begins with the stored
 * selection or a default, and changes of single places stay in chosen_. StartBattle works on the
 * list it is handed: it checks that, stores it through ChampionController and then runs the
 * callback.
 */
#include "modes/league/SlimeChoiceChampionHandler.h"

#include "data/player/slimes/Slimes.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

// Who fights alone is at first the one that fights elsewhere, too.
std::vector<MultiTowerSelectDataDto> SlimeChoiceChampionHandler::InitSelection() {
    auto stored = ChampionController::SlimeSelections();
    const TowerDataDto* equipped = MemberDataManager::GetEquipSlime();
    // The default needs a team of one and an equipped slime that passes the check; otherwise the
    // selection starts empty.
    if (stored.empty() && ChampionController::TeamSize() == 1 && equipped &&
        ChampionController::CheckSlime(equipped->TowerId, false))
        stored.push_back({{}, equipped->TowerId, 1, "Champion"});
    return stored;
}

void SlimeChoiceChampionHandler::SaveSelectedTower(int towerId, int place) {
    Put({{}, towerId, place, "Champion"}, chosen_);
}

bool SlimeChoiceChampionHandler::StartBattle(const std::vector<int>& towerIds) {
    if (static_cast<int>(towerIds.size()) != GetSlimeCount()) {
        ShowTip("Please select slime");
        return false;
    }
    std::vector<MultiTowerSelectDataDto> team;
    for (const int slime : towerIds) {
        // One refusal ends it before anything is stored.
        if (!ChampionController::CheckSlime(slime, true)) return false;
        // Places count from 1: the size is still 0 for the first slime.
        team.push_back({{}, slime, static_cast<int>(team.size()) + 1, "Champion"});
    }
    ChampionController::SetSlimeSelections(team);
    if (started_) started_();
    return true;
}

bool SlimeChoiceChampionHandler::HasSeasonRules() const {
    const SeasonTimeInfoDto* season = ChampionController::Current();
    return season && season->HasRules();
}

void SlimeChoiceChampionHandler::ShowWorldEffectsDetail() {
    OpenUIForm(EnumUIForm::LeagueWorldEffectForm);
}

}  // namespace kelvrax
