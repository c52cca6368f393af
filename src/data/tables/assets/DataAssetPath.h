// Where each asset comes from, "sound/slime.hit" or "item/gold1", by the number that other tables name it by.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/AssetRows.h"

namespace kelvrax {

class DataAssetPath : public DataBase {
public:
    // These two throw for an unknown number.
    const DRAssetPath& GetDRAssetPathByAssetsId(int assetId) const {
        const DRAssetPath* row = paths_.GetDataRow(assetId);
        if (!row) throw std::runtime_error(fmt::format("Can not find assetId {} from data table AssetsPath", assetId));
        return *row;
    }
    const std::string& GetAssetsPathByAssetsId(int assetId) const {
        return GetDRAssetPathByAssetsId(assetId).AssetPath;
    }

    // Of "sprite/coin" or "puppet/foe.Wolf" what a layout's src takes.
    std::string GetPicture(int assetId) const {
        const std::string& path = GetAssetsPathByAssetsId(assetId);
        return path.substr(path.find('/') + 1);
    }

    const DRAssetPath* GetDRAssetPathByAssetsPath(const std::string& path) const { return byPath_.Find(path); }
    const std::vector<DRAssetPath>& GetAllAssetsPathDataRaw() const { return paths_.GetAllDataRows(); }

private:
    Table<DRAssetPath> paths_{*this};
    Index<&DRAssetPath::AssetPath> byPath_{paths_, Repeated::FirstCounts};
};
REGISTER_DATA(DataAssetPath);

}  // namespace kelvrax
