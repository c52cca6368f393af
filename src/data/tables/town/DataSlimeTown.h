// The town's buildings: what their levels cost and bring, and what the alchemy workshop makes of what.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SlimeTownRows.h"

namespace kelvrax {

namespace SlimeTownId {
enum {
    TowerOfTheWise = 101,  // its level opens the other buildings, and lets them grow
    TowerOfElements,
    FountainOfWishes,
    CrystalVein,
    SlimeCanteen,  // the royal institute
    Blacksmith,
    AlchemyWorkshop
};
}

struct SlimeTownWiseUpgrade {
    int worldId = 0, maxWave = 0;
    FIELDS(worldId, maxWave)
};
struct SlimeTownMaterials {
    int materialId = 0;
    double interval = 0;  // seconds, for so much of it
    int value = 0;
    int maxValue = 0;  // it makes no more than this
    FIELDS(materialId, interval, value, maxValue)
};
struct SlimeTownParams {
    int MaxBeliefLevel = 0;
    FIELDS(MaxBeliefLevel)
};
struct SlimeTownGainProps {
    int materialId = 0;
    int value = 0, maxValue = 0;  // for an advert, on a day
    FIELDS(materialId, value, maxValue)
};

// The way to a level, and what the building gives while it stands there.
struct SlimeTownLevelData {
    explicit SlimeTownLevelData(const DRSlimeTownLevel& row);

    int UpgradeLevel;
    SlimeTownWiseUpgrade UpgradeWorldLevel;  // how far the player must be, for the tower of the wise
    int UpgradeTowerLevel;                   // how high that tower must be, for all others
    std::vector<SlimeTownMaterials> UpgradeMaterials;
    int UpgradeTime;  // seconds
    int SkipDiamond;
    SlimeTownMaterials Outputs;
    SlimeTownParams Params;
    SlimeTownGainProps GainProps;
    std::vector<int> UnlockBuildingIds;
};

struct SlimeTownAlchemyData {
    explicit SlimeTownAlchemyData(const DRSettingSlimeTownAlchemy& row);

    const DRSettingSlimeTownAlchemy* Row;
    std::optional<std::string> SourceType, SourceQuality;
};

class DataSlimeTown : public DataBase {
public:
    const SlimeTownLevelData* GetSlimeTownLevelData(int slimeTownId, int level) const;
    int GetSlimeTownMaxLevel(int slimeTownId) const;
    int GetSlimeTownMaxBeliefLevel() const;

    const DRSlimeTown* GetSlimeTownData(int slimeTownId) const;      // none for what only decorates the town
    std::vector<const DRSlimeTown*> GetActiveSlimeTownData() const;  // without that
    const std::vector<DRSlimeTown>& GetAllSlimeTownData() const { return buildings_.GetAllDataRows(); }
    const DRSlimeTownPopMaterial* GetSlimeTownPopMaterialData(int material) const {
        return shown_.GetDataRow(material);
    }

    const SlimeTownAlchemyData* GetSlimeTownAlchemyDataById(int id) const;
    const std::vector<SlimeTownAlchemyData>& GetAllSlimeTownAlchemyData() const {
        return recipes_;
    }  // as they are shown

private:
    void OnLoad() override;
    void OnUnload() override;

    Table<DRSlimeTown> buildings_{*this};
    Table<DRSlimeTownLevel> levelRows_{*this};
    Table<DRSlimeTownPopMaterial> shown_{*this};
    Table<DRSettingSlimeTownAlchemy> recipeRows_{*this};
    std::map<int, std::vector<SlimeTownLevelData>> levels_;  // by building
    std::vector<SlimeTownAlchemyData> recipes_;
};
REGISTER_DATA(DataSlimeTown);

}  // namespace kelvrax
