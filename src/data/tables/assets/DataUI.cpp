/*
 * Builds the data of forms and finds a form by its asset's path.
 */
#include "data/tables/assets/DataUI.h"

#include "data/tables/assets/DataAssetPath.h"

namespace kelvrax {

UIData::UIData(const DRUIForm& row)
    : Id(row.Id),
      UIForm(row),
      AssetPath(GetData<DataAssetPath>().GetAssetsPathByAssetsId(row.AssetId)),
      UIGroupData(GroupOf(GetData<DataUI>().groups_.GetDataRow(row.UIGroupId), "UIGroup", row.UIGroupId)) {}

// Goes from the path to the asset's id, then to the first row with that asset, then to the form
// built from it; null as soon as a step finds nothing.
const UIData* DataUI::GetUIDataByAssetsPath(const std::string& assetName) const {
    const DRAssetPath* asset = GetData<DataAssetPath>().GetDRAssetPathByAssetsPath(assetName);
    const DRUIForm* row = asset ? byAsset_.Find(asset->Id) : nullptr;
    return row ? GetUIData(row->Id) : nullptr;
}

}  // namespace kelvrax
