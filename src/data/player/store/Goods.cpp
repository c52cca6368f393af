/*
 * Supplies a record for goods that have none yet, and sets the marks for the first free gold and
 * gems.
 */
#include "data/player/store/Goods.h"

#include "data/player/MemberInfo.h"
#include "data/tables/store/DataStore.h"

namespace kelvrax::MemberDataManager {

GoodsDto GetGoodsDto(const StoreData& storeData) {
    // A known record may carry the IndexId of another row with the same item.
    if (const GoodsDto* known = Goods::Get(storeData.ItemId())) return *known;
    GoodsDto goods;
    goods.ItemId = storeData.ItemId();
    goods.IndexId = storeData.Id;
    return goods;
}

void SetShopFreeCliamState() {
    MemberInfo::Change(
        [](MemberInfoDto& member) { member.StoreGoldFirstFreeGet = member.StoreDiamondFirstFreeGet = 1; });
}

}  // namespace kelvrax::MemberDataManager
