#include "commerce/shop/GoodsPicture.h"

#include "data/tables/assets/DataItem.h"
#include "engine/app/Layouts.h"
#include "engine/record/Json.h"

namespace kelvrax {
namespace {

struct ShopItemId {
    int item = 0, icon = 0;  // views: the row of the shop, and the picture in it
    FIELDS(item, icon)
};

}  // namespace

void ShowGoodsPicture(Node& view, const StoreData& row) {
    const int icon = rec::FromJson<ShopItemId>(row.ShopItemId).icon;
    if (const ItemData* picture = GetData<DataItem>().GetItemData(icon))
        engine::Layouts::Dress(view, picture->AssetPath);
}

}  // namespace kelvrax
