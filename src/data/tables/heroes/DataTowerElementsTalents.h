// The trees of talents that each element has, the special ones among them, and how far the tower opens them.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/TowerElementRows.h"

namespace kelvrax {

class DataTowerElementsTalents : public DataBase {
public:
    const DRTowerElementsTalents* GetDRTowerElementsTalents(int id) const { return talents_.GetDataRow(id); }
    // Of an element's material, layer by layer
    const auto& GetTowerElementsTalentsList(int material) const { return byElement_[material]; }
    std::vector<int> LastOfLayers(int material,
                                  int layer) const {  // the last one, perhaps special, of each up to there
        std::map<int, int> last;
        for (const DRTowerElementsTalents* talent : byElement_[material])
            if (talent->LayerNum <= layer) last[talent->LayerNum] = talent->Id;
        std::vector<int> talents;
        for (const auto& [number, id] : last) talents.push_back(id);
        return talents;
    }
    const DRTowerElementsAdditionalAttribute* GetAdditionalAttribute(int id) const { return special_.GetDataRow(id); }
    const Table<DRTowerElementsLevel>& Levels() const { return levels_; }  // of the tower

private:
    Table<DRTowerElementsTalents> talents_{*this};
    Groups<&DRTowerElementsTalents::MaterialId, &DRTowerElementsTalents::LayerNum> byElement_{talents_};
    Table<DRTowerElementsAdditionalAttribute> special_{*this};
    Table<DRTowerElementsLevel> levels_{*this};
};
REGISTER_DATA(DataTowerElementsTalents);

}  // namespace kelvrax
