#include "data/player/store/Goods.h"

#include "data/player/MemberInfo.h"
#include "data/tables/store/DataStore.h"

namespace kelvrax::MemberDataManager {

const GoodsDto& GetGoodsDto(const StoreData& storeData) {
    if (!Goods::Has(storeData.ItemId()))
        Goods::Change(storeData.ItemId(), [&](GoodsDto& goods) { goods.IndexId = storeData.Id; });
    return Goods::Find(storeData.ItemId());
}

void SetShopFreeCliamState() {
    MemberInfo::Change(
        [](MemberInfoDto& member) { member.StoreGoldFirstFreeGet = member.StoreDiamondFirstFreeGet = 1; });
}

}  // namespace kelvrax::MemberDataManager
