// The player's slimes: those that are owned, and those that are offered and shown locked.
#pragma once

#include <functional>

#include "data/player/Records.h"

namespace kelvrax {

struct TowerDataDto : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_Tower_Dto_TowerDataDto";
    std::int32_t TowerId = 0, CurrentLevel = 1;
    bool Unlock = false;  // owned
    bool Equip = false;   // chosen to fight
    std::int32_t LastEvolutionLevel = 0;
    std::optional<std::int64_t> HideTs;  // until then it is offered, ms
    std::int32_t SkinId = 0;             // 0: the one that it came with
    std::vector<std::int32_t> SkinIdList;
    std::int32_t StarLevel = 0;  // the game goes by Stars()
    std::optional<std::int64_t> UnlockTs;
    std::int32_t SlimeAcquireSource = 0;
    FIELDS_AFTER(StoredRecord, TowerId, CurrentLevel, Unlock, Equip, LastEvolutionLevel, HideTs, SkinId, SkinIdList,
                 StarLevel, UnlockTs, SlimeAcquireSource)

    int Stars() const;  // none until stars are released
};

// Presets for other modes and the analytics follow this. It comes after each stored change of a slime.
struct TowerChangedEventArgs {
    int TowerId = 0;
    bool EquipChanged = false;  // it was chosen to fight, or another one in its place
};

namespace MemberDataManager {

std::vector<const TowerDataDto*> GetAllTowerInfo();  // a new player gets the first slime and sees the others
const TowerDataDto* GetTowerInfoById(int id);        // neither owned nor shown: null
const TowerDataDto* GetEquipSlime();
std::vector<TowerDataDto> SortObtainedTower();  // the commonest first
bool HasSlime(int id);
int GetLuckCount();  // what chests, wheels and bosses go by; one slime brings some
int GetUnlockTowerCountByRarityLevel(const std::string& rarityLevel, const std::vector<int>& excludeSlimeIds = {});
std::vector<int> GetUnlockTowerIdsInCondition(const std::vector<int>& towerIds);  // the owned ones of these

// An absent slime is made first. Who gets one this way also gets its avatar and the skins that were once his; quests
// and home hear of it.
void SetTowerInfoById(int id, const std::function<void(TowerDataDto&)>& change);
void BoughtSlime(int slimeId);
void UnlockSlime(int slimeId, std::optional<std::int64_t> hideTs = {});  // shows it, locked
void UnEquipAllTowers();
void EquipSlime(int slimeId);  // it fights from now on, in place of the one before
void CountSlimes();            // for the quests, whose count may have missed some

}  // namespace MemberDataManager
}  // namespace kelvrax
