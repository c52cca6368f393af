// The slimes that fight together in the modes for several, a team for each mode.
#pragma once

#include "data/player/Records.h"
#include "data/player/Value.h"
#include "framework/GameMode.h"

namespace kelvrax {

struct MultiTowerSelectDataDto : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_MultiTower_Dto_MultiTowerSelectDataDto";
    std::int32_t TowerId = 0;
    std::int32_t EquipIndex = -1;  // its place in the team; -1: in none
    std::string GameMode;          // by its name
    FIELDS_AFTER(StoredRecord, TowerId, EquipIndex, GameMode)
};

inline constexpr PerSeason<std::vector<MultiTowerSelectDataDto>> LeagueTeam{"champion.slm.select"};

// How team screens see a slime. Old files hold their one team in these records.
struct MultiTowerDataDto : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_MultiTower_Dto_MultiTowerDataDto";
    std::int32_t TowerId = 0, CurrentLevel = 0;
    bool Unlock = false, Equip = false;
    std::int32_t EquipIndex = -1, LastEvolutionLevel = 0;
    FIELDS_AFTER(StoredRecord, TowerId, CurrentLevel, Unlock, Equip, EquipIndex, LastEvolutionLevel)
};

// Into a team that isn't stored yet, in place of who was there and of its own old place; below 1 it just goes.
inline void Put(MultiTowerSelectDataDto slime, std::vector<MultiTowerSelectDataDto>& team) {
    std::erase_if(team, [&](const MultiTowerSelectDataDto& other) {
        return other.TowerId == slime.TowerId || other.EquipIndex == slime.EquipIndex;
    });
    if (slime.EquipIndex >= 1) team.push_back(std::move(slime));
}

namespace MemberDataManager {

std::vector<MultiTowerSelectDataDto> GetMultiTowerSelectData(GameMode gameMode);
void SetMultiTowerSelectData(MultiTowerSelectDataDto selection);  // takes the place of who was there
void DelMultiTowerSelectTowerData(int towerId);                   // from every team
void CheckMultiTowerSelectData();                                 // takes over the one team of old files

}  // namespace MemberDataManager
}  // namespace kelvrax
