#include "ui/dialogs/ExchangeConfirm.h"

#include "data/player/equipment/MemberEquipDto.h"
#include "data/player/materials/Wallet.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/equipment/DataSettingEquip.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/CommonRewardItem.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {

REGISTER_FORM(ExchangeConfirm, "PVPShopExchangeConfirm", "ValorExchangeConfirm", "ChristmasShopExchangeConfirm",
              "ChristmasShopExchangeConfirm2", "GuildWarShopExchangeConfirm", "RelicExchangeConfirm",
              "IslandExchangeConfirm", "GolfShopExchangeConfirm", "BingoShopExchangeConfirm",
              "DragonShopExchangeConfirm", "MaterialsDetailInfo", "ExchangeDetail", "GuildShopItemDetail");

std::int64_t ExchangeOffer::Has() const {
    return Balance ? Balance() : Wallet::Balance(Voucher);
}

void ExchangeOffer::ShowVoucher(Node& picture) const {
    if (Voucher) Markup::Set(picture, "src", "item." + std::to_string(Voucher));
}

void ExchangeConfirm::OnInit() {
    stepper.OnChange([this](int count) { ShowCount(count); });
    Click(buyBtn, &ExchangeConfirm::Buy);
}

void ExchangeConfirm::OnOpen() {
    ShowGoods();
    Param().ShowVoucher(imgVoucher);
    stepper.Start(1, 1, Most());
}

void ExchangeConfirm::ShowGoods() {
    const RewardsDto& goods = Param().Goods;
    materialItem.Show(std::vector{goods});
    for (View* view : materialItem.Views())
        if (auto* button = view->GetNode().Get<Button>()) button->SetInteractable(false);
    if (const auto piece = goods.PropCategory == "Equip" ? MemberEquipDto::Sample(goods.Id()) : nullptr) {
        const DRSettingEquip* equip = GetData<DataSettingEquip>().FindEquipById(piece->EquipId);
        materialName.SetTerm(equip ? "Equip/" + equip->EquipName : "");
        materialDesc.SetTerm(equip ? "Equip/" + equip->EquipDesr : "");
    } else if (const MaterialsData* material = GetData<DataMaterials>().GetMaterial(goods.Id())) {
        materialName.SetTerm("Home/" + material->Name);
        materialDesc.SetTerm("Home/" + material->Describe);
    }
}

int ExchangeConfirm::Most() const {
    if (Param().Most) return *Param().Most;
    const std::int64_t affordable = Param().Price > 0 ? Param().Has() / Param().Price : 1;
    return static_cast<int>(std::min<std::int64_t>(affordable, INT32_MAX));
}

void ExchangeConfirm::ShowCount(int count) {
    for (View* view : materialItem.Views())
        static_cast<CommonRewardItem*>(view)->ResetRewardNum(Param().Goods.GetCount() * count);
    const std::int64_t total = Param().Price * count;
    const bool enough = Param().Has() >= total;
    for (Label* label : {&priceNum, &priceRedNum}) {
        label->SetText(std::to_string(total));
        label->GetNode().SetActive(enough == (label == &priceNum));
    }
}

Task<> ExchangeConfirm::Buy() {
    const int count = stepper.Value();
    if (Param().Has() < Param().Price * count) {
        const auto getMore = Param().Short;
        if (!getMore) co_return ShowTip(Param().Missing);
        Close();
        co_return getMore();
    }
    const auto rewards = co_await Param().Exchange(count);
    if (!rewards) co_return;
    const auto exchanged = Param().Exchanged;
    Close("get");
    ShowRewards(*rewards);
    if (exchanged) exchanged();
}

}  // namespace kelvrax
