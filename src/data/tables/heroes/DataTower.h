// The slimes that fight: who they are, what each level gives and costs, and their skins; with DataTowerSkills their
// skills. Areas that opened later give other attributes for the same levels; signing in sets the server's type.
#pragma once

#include "data/tables/heroes/AdditionalAttributeDto.h"
#include "data/tables/heroes/DataTowerSkills.h"
#include "data/tables/rows/EquipmentRows.h"

namespace kelvrax {

using TowerSkinData = DRTowerSkin;

struct TowerLevelData {
    int TowerId = 0, TowerLevel = 0, ATK = 0, HP = 0;
    int ResumeCrystal = 0;           // what reaching this level costs
    std::string EvolutionMaterials;  // what breaking through at it costs: "1002#5000&4006#30"
    int AdditionalType = 0, AdditionalType4NewServer = 0;
    std::vector<int> AdditionalId, AdditionalId4NewServer;
};

struct Tower {  // a slime that players can have
    const TowerData& Data;
    const std::map<int, TowerLevelData>& Levels;
    int GetNextLevelCap(int lastEvolutionLevel) const;  // where it must break through next
};

class DataTower : public DataTowerSkills {
public:
    template <class T>
    using ByLevel = std::map<int, std::vector<T>>;

    void InitServerType(int areaType) { serverType_ = areaType; }  // 1, and 2 for areas that opened later
    int GetServerType() const { return serverType_; }

    // Null where there is nothing; the first two tell the log.
    const Tower* GetTowerById(int towerId) const;
    const TowerData* GetTowerByItemId(int itemId) const;
    const TowerData* GetTowerDataByMaterialId(int shardMaterialId) const { return byShard_.Find(shardMaterialId); }
    const std::map<int, Tower>& GetAllTowerDatas() const { return towers_; }
    const std::vector<TowerData>& GetAllTowerData() const { return rows_.GetAllDataRows(); }
    const std::vector<const TowerData*>& GetAllTowerDatasByRarityLevel(const std::string& rarityLevel) const {
        return byRarity_[rarityLevel];
    }
    // Those of the rarity "SS" only when the player has them.
    std::vector<const TowerData*> GetTowerDatasByRarityLevel(const std::string& rarityLevel,
                                                             const std::vector<int>& excluded,
                                                             const std::function<bool(int towerId)>& isUnlocked) const;
    std::vector<int> GetTowerIdsByElementMaterialId(int elementMaterialId) const;  // the rarest first

    const std::map<int, TowerLevelData>& GetAllTowerLevelByTowerId(int towerId) const;  // throws for an unknown slime
    const TowerLevelData& GetTowerLevelData(int towerId, int level) const;              // and for an unknown level

    const std::vector<const TowerSkinData*>& GetTowerSkinData(int towerId) const;  // the log hears of unknown slimes
    const TowerSkinData* getTowerSkinById(int skinId) const { return skinRows_.GetDataRow(skinId); }
    const TowerSkinData* getTowerSkinByMaterialId(int materialId) const {
        return materialId ? skinByMaterial_.Find(materialId) : nullptr;  // the skin that a slime comes with has none
    }

    // What a slime's levels add, for the server's type. Nothing for a slime that players can't have.
    std::pair<int, const std::vector<int>&> GetAdditionalByServerType(
        const TowerLevelData& level) const;  // the type, and ids
    ByLevel<AdditionalAttributeDto> GetAllAdditionalById(int towerId) const;
    std::vector<AdditionalAttributeDto> GetAllAdditionalByTowerLevel(int towerId, int level) const;
    ByLevel<const DRSettingEquipmentAdditionalAttribute*> GetAllEquipAdditionalById(int towerId) const;
    std::optional<std::string> GetAdditionalVariable(int towerId, int level) const;
    std::vector<int> GetUnlockAdditionalById(int towerId, int currentLevel) const;  // of equipment, up to this level

private:
    void OnLoad() override;
    std::map<int, TowerLevelData> MakeLevels(const TowerData& tower) const;
    TowerLevelData MakeLevel(const TowerData& tower, const DRTowerLevelGrowth& growth) const;

    Table<DRTowerSkin> skinRows_{*this};
    Table<DRTowerLevelBreak> breaks_{*this};
    Table<DRTowerLevelGrowth> growthRows_{*this};
    Table<DRTowerLevelSkill> levelRows_{*this};
    Index<&DRTower::ShardMaterialId> byShard_{rows_, Repeated::FirstCounts};
    Index<&DRTower::ItemId> byItem_{rows_, Repeated::FirstCounts};
    Groups<&DRTower::RarityLevel> byRarity_{rows_};
    Groups<&DRTowerSkin::TowerId> skins_{skinRows_};
    Index<&DRTowerSkin::MaterialId> skinByMaterial_{skinRows_, Repeated::FirstCounts};
    Groups<&DRTowerLevelGrowth::GrowthLevelId> growth_{growthRows_};
    Groups<&DRTowerLevelSkill::TowerId> additions_{levelRows_};

    std::map<int, std::map<int, TowerLevelData>> levels_;  // of every slime, whether players can have it or not
    std::map<int, Tower> towers_;
    int serverType_ = 1;
};
REGISTER_DATA(DataTower);

}  // namespace kelvrax
