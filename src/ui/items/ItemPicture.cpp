/*
 * Turns table ids into picture names: a material leads to the id of an item, and that item's asset
 * path gives the name.
 */
#include "ui/items/ItemPicture.h"

#include "data/tables/DataComponent.h"
#include "data/tables/assets/DataItem.h"
#include "data/tables/catalogue/DataMaterials.h"

namespace kelvrax {

std::string PictureOfItem(int itemId) {
    const ItemData* item = GetData<DataItem>().GetItemData(itemId);
    // Drops the first folder: "icon/gem" becomes "gem". Without a slash, find gives npos, npos + 1
    // wraps to 0, and the whole path stays.
    return item ? item->AssetPath.substr(item->AssetPath.find('/') + 1) : "";
}

std::string PictureOfMaterial(int material) {
    const MaterialsData* row = GetData<DataMaterials>().GetMaterial(material);
    if (!row) return "";
    if (row->NoBgIconAssetIdV2 > 1) return PictureOfItem(row->NoBgIconAssetIdV2);
    return PictureOfItem(row->NoBgIconAssertId > 0 ? row->NoBgIconAssertId : row->RewardItemAssestId);
}

}  // namespace kelvrax
