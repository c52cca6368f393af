// The views of list rows, icons and marks by id; the stage of items shows them.
#pragma once

#include "data/tables/assets/PooledAsset.h"

namespace kelvrax {

// Turns item rows into assets with a path and a pool group, and lets the stage of items find them
// by id. ItemData refers to names, paths and groups held elsewhere, so it lasts only as long as
// those do.
struct ItemData : PooledAsset {
    explicit ItemData(const DRItem& row);
};
using ItemGroupData = PooledGroup;

class DataItem : public DataBase {
public:
    const ItemData* GetItemData(int id) const { return items_.Find(id); }
    std::vector<const ItemGroupData*> GetAllItemGroupData() const {
        return Referred(items_.All(), &PooledAsset::Group);
    }

private:
    friend struct ItemData;
    void OnLoad() override {
        // The lookup holds this, so the stage must not ask once this object is gone.
        ShowFrom(engine::Stage::Items(), GetAllItemGroupData(), [this](int id) { return GetItemData(id); });
    }

    Table<DRItem> rows_{*this};
    Table<DRItemGroup> groupRows_{*this};
    Views<DRItemGroup, PooledGroup> groups_{groupRows_};
    Views<DRItem, ItemData> items_{rows_};
};
REGISTER_DATA(DataItem);

inline ItemData::ItemData(const DRItem& row)
    : PooledAsset{row.Id, row.Name, GetData<DataAssetPath>().GetAssetsPathByAssetsId(row.AssetId),
                  GroupOf(GetData<DataItem>().groups_.Find(row.ItemGroupId), "ItemGroup", row.ItemGroupId)} {}

}  // namespace kelvrax
