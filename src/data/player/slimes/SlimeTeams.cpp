#include "data/player/slimes/SlimeTeams.h"

#include "data/player/KeyValueDataManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/StartStep.h"

namespace kelvrax::MemberDataManager {
namespace {

using Selections = Collection<MultiTowerSelectDataDto>;

const StartStep takeOver(StartTurn::Repairs, "the team of old files", CheckMultiTowerSelectData);

}  // namespace

std::vector<MultiTowerSelectDataDto> GetMultiTowerSelectData(GameMode gameMode) {
    std::vector<MultiTowerSelectDataDto> team;
    for (const auto& [id, selection] : Selections::All())
        if (selection.GameMode == rec::NameOf(gameMode)) team.push_back(selection);
    return team;
}

void SetMultiTowerSelectData(MultiTowerSelectDataDto selection) {
    DBComponent::Together([&] {
        Selections::RemoveIf([&](const MultiTowerSelectDataDto& other) {
            return other.GameMode == selection.GameMode &&
                   (other.TowerId == selection.TowerId || other.EquipIndex == selection.EquipIndex);
        });
        selection._id = 0;
        if (selection.EquipIndex != -1) Selections::Add(std::move(selection));
    });
}

void DelMultiTowerSelectTowerData(int towerId) {
    DBComponent::Together([=] {
        Selections::RemoveIf([=](const MultiTowerSelectDataDto& selection) { return selection.TowerId == towerId; });
        LeagueTeam.Remove();  // it is made anew
    });
}

void CheckMultiTowerSelectData() {
    if (!IsUnlocked("SlimeHard")) return;
    std::vector<MultiTowerSelectDataDto> team;
    for (const auto& [id, slime] : Collection<MultiTowerDataDto>::All())
        if (slime.Equip && slime.EquipIndex < 3) team.push_back({{}, slime.TowerId, slime.EquipIndex, "Hard"});
    if (team.empty()) return;
    DBComponent::Transaction([&] {
        for (const MultiTowerSelectDataDto& selection : team) SetMultiTowerSelectData(selection);
        Collection<MultiTowerDataDto>::Replace({});
    });
}

}  // namespace kelvrax::MemberDataManager
