// The skins of slimes: which one each wears, and which ones were ever the player's. They are remembered apart from the
// slimes, so that a slime which goes and comes back has them again.
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "data/player/slimes/Slimes.h"

namespace kelvrax {

struct DRMaterials;
struct DRTowerSkin;

struct TowerSkinRecordInfo : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_Tower_Dto_TowerSkinRecordInfo";
    std::int32_t TowerId = 0;
    std::vector<std::int32_t> SkinIdList;
    FIELDS_AFTER(StoredRecord, TowerId, SkinIdList)
};

class TowerSkinApi {
public:
    static void saveSkinInfo(int towerId, int skinId, bool isEquip = true);  // the player gets it, and its avatar
    static std::vector<std::int32_t> checkSkinInfo(int towerId);             // all that ever were the player's
    static void AddMissingSkinIds(TowerDataDto& slime, const std::vector<std::int32_t>& skinIds);
    static void RecoverLostSkinFromRecord();

    static std::vector<const DRTowerSkin*> GetShownSkins(int towerId);  // those of a theme to players who have it
    static bool HasSkin(const TowerDataDto& slime, const DRTowerSkin& skin);
    static bool Wears(const TowerDataDto& slime, const DRTowerSkin& skin);
    static std::vector<std::pair<int, double>> GetRaises(const DRTowerSkin& skin);  // talents, and by which share

    static const DRTowerSkin* getTowerSkinByTowerId(int towerId);       // that the slime wears; without the slime: null
    static std::string getTowerSkinNameByTowerId(int towerId);          // as the figure names it; none: ""
    static std::string GetTowerSkinName4Game(int towerId, int skinId);  // 0: the one that it came with
    static int GetDefaultSkinIdByTowerId(int towerId);                  // 0: it has no skins
    static const DRTowerSkin* SkinIn(const RewardsDto& reward);         // none: it is something else
    static int checkHasSkinByRewardsInfo(
        const std::string& materialId);               // shards in place of a skin that the player has; 0: none
    static RewardsDto OrShards(RewardsDto goods);     // shops: so nobody pays for a skin twice
    static bool IsOffered(const DRMaterials& goods);  // skins are to those who have their theme, all else to everybody
};

}  // namespace kelvrax
