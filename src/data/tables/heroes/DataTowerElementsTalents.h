// The trees of talents that each element has, and the special ones among them.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/TowerElementRows.h"

namespace kelvrax {

class DataTowerElementsTalents : public DataBase {
public:
    // Of an element's material, layer by layer
    const auto& GetTowerElementsTalentsList(int material) const { return byElement_[material]; }
    const DRTowerElementsAdditionalAttribute* GetAdditionalAttribute(int id) const { return special_.GetDataRow(id); }

private:
    Table<DRTowerElementsTalents> talents_{*this};
    Groups<&DRTowerElementsTalents::MaterialId> byElement_{talents_};
    Table<DRTowerElementsAdditionalAttribute> special_{*this};
};
REGISTER_DATA(DataTowerElementsTalents);

}  // namespace kelvrax
