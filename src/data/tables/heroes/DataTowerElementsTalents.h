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
    const DRTowerElementsAdditionalAttribute* GetAdditionalAttribute(int id) const { return special_.GetDataRow(id); }
    const Table<DRTowerElementsLevel>& Levels() const { return levels_; }  // of the tower

private:
    Table<DRTowerElementsTalents> talents_{*this};
    Groups<&DRTowerElementsTalents::MaterialId> byElement_{talents_};
    Table<DRTowerElementsAdditionalAttribute> special_{*this};
    Table<DRTowerElementsLevel> levels_{*this};
};
REGISTER_DATA(DataTowerElementsTalents);

}  // namespace kelvrax
