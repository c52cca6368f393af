/*
 * Shows one row of the store: what is sold, its price, how many are left, and a button to buy or
 * one that says it is sold out. OnShow fills in the goods, while RefreshBtn sets what can change
 * and runs again at each RefreshSlimeTownMaterialEventArgs. A tap on the buy button opens a form
 * with the row.
 */
#include "ui/items/PointsStoreItem.h"

#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/TownStores.h"
#include "framework/text/StringUtility.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/params/TownParams.h"

namespace kelvrax {

REGISTER_ITEM(PointsStoreItem);

void PointsStoreItem::OnInit() {
    Click(btnBuy, [this] {
        OpenUIForm(EnumUIForm::MaterialsDetailInfo, MaterialsDetailInfoOpenParam{.ItemData = Data().DrSlimeTownStore});
    });
    Click(btnSoldOut, [] { ShowTip("Come Back Tomorrow"); });
}

void PointsStoreItem::OnShow() {
    // This has to come first: RefreshBtn dereferences the row without a check.
    if (!Data().DrSlimeTownStore) return Hide();
    materialParent.Show(
        std::vector{RewardUtil::GetMaterialReward(Data().DrSlimeTownStore->MaterialId, Data().DrSlimeTownStore->Num)});
    RefreshBtn();
    On<RefreshSlimeTownMaterialEventArgs>([this](const RefreshSlimeTownMaterialEventArgs&) { RefreshBtn(); });
}

void PointsStoreItem::RefreshBtn() {
    const DRSlimeTownStore& good = *Data().DrSlimeTownStore;
    // A maximum of 0 means that there is no limit, so the count is hidden and the buy button
    // stays.
    const bool limited = good.MaxPurchNum != 0;
    // With 3 of 5 bought, 2 are left and the label reads "2/5". More purchases than the maximum
    // count as 0 left, not as a negative number.
    const int left = std::max(good.MaxPurchNum - CrystalStore::Find(good.Id).ExchangeNum, 0);
    tmpCiShu.GetNode().SetActive(limited);
    tmpCiShu.SetText(std::to_string(left) + "/" + std::to_string(good.MaxPurchNum));
    btnBuy.GetNode().SetActive(!limited || left > 0);
    btnSoldOut.GetNode().SetActive(limited && left == 0);

    // The balance only decides which of the two price labels is seen; the buy button doesn't
    // depend on it.
    const bool affordable =
        good.CurrentPrice <= static_cast<double>(MaterialDataManager::GetMaterialCount(EnumMaterial::LeaguePoint));
    for (Label* label : {&price, &redPrice}) label->SetText(StringUtility::InvariantCultureToString(good.CurrentPrice));
    price.GetNode().SetActive(affordable);
    redPrice.GetNode().SetActive(!affordable);
}

}  // namespace kelvrax
