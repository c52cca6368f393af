/*
 * Shows one offer with a stepper for the count and buys it on the button. OnOpen shows the goods
 * and the voucher and starts the stepper at 1 with Most as its upper end; its changes come back
 * through ShowCount, which multiplies amount and price. The button hands the stepper's value to
 * OfferForm::Buy, which checks the vouchers, then the shards, and only then pays through the
 * offer's Exchange. The form stays open when the shards check or the exchange fails.
 */
#include "ui/dialogs/ExchangeConfirm.h"

#include "data/player/equipment/MemberEquipDto.h"
#include "data/player/materials/Wallet.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/equipment/DataSettingEquip.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/relics/DataRelicLoader.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/rewards/CommonRewardItem.h"
#include "ui/rewards/RandomShards.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// Terms: what it is called, and what it is for.
std::pair<std::string, std::string> WordsFor(const RewardsDto& goods) {
    const std::string& category = goods.PropCategory;
    // The goods' id gives a sample piece, and its EquipId leads to the row with the words. Without
    // either, none of the other categories matches and the result is a pair of empty terms.
    if (const auto piece = category == "Equip" ? MemberEquipDto::Sample(goods.Id()) : nullptr) {
        const DRSettingEquip* equip = GetData<DataSettingEquip>().FindEquipById(piece->EquipId);
        if (equip) return {"Equip/" + equip->EquipName, "Equip/" + equip->EquipDesr};
    }
    if (const Tower* slime = category == "Slime" ? GetData<DataTower>().GetTowerById(goods.Id()) : nullptr)
        return {"Slime/" + slime->Data.NameId, "Slime/" + slime->Data.Describe};
    if (const auto* relic =
            category == "Relic" ? GetData<DataRelicLoader>().GetRelicBaseConfigById(goods.Id()) : nullptr)
        return {"Home/" + relic->RelicName, "Home/" + relic->RelicDesc};
    if (const auto* artifact =
            category == "Artifact" ? GetData<DataArtifactLoader>().GetArtifactBaseInfoById(goods.Id()) : nullptr)
        return {"Game/" + artifact->ArtifactName, "Game/" + artifact->ArtifactDescribe};
    const MaterialsData* material = category == "Material" ? GetData<DataMaterials>().GetMaterial(goods.Id()) : nullptr;
    if (!material) return {};
    return {"Home/" + material->Name, "Home/" + material->Describe};
}

}  // namespace

REGISTER_FORM(ExchangeConfirm);

std::int64_t ExchangeOffer::Has() const {
    return Balance ? Balance() : Wallet::Balance(Voucher);
}

void ExchangeOffer::ShowVoucher(Node& picture) const {
    if (Voucher) Markup::Set(picture, "src", "item." + std::to_string(Voucher));
}

void ExchangeOffer::TellShort() const {
    Short ? Short() : TellMissing(Voucher);
}

Task<> OfferForm::Buy(int count) {
    const ExchangeOffer offer = Param();  // outlasts the form
    if (offer.Has() < offer.Price * count) {
        // Short takes the place of the tip, so the form makes way for it first; a plain tip leaves
        // the form open for a smaller count.
        if (offer.Short) Close();
        co_return offer.TellShort();
    }
    // The shards are checked for everything the exchange may bring, the bag as well as the good
    // itself, and before anything is paid.
    std::vector<RewardsDto> goods = offer.Bag;
    goods.push_back(offer.Goods);
    const bool canDraw = co_await CanDrawShards(goods);
    if (!canDraw) co_return;
    const auto rewards = co_await offer.Exchange(count);
    if (!rewards) co_return;
    Close("get");
    ShowRewards(*rewards);
    if (offer.Exchanged) offer.Exchanged();
}

void ExchangeConfirm::OnInit() {
    stepper.OnChange([this](int count) { ShowCount(count); });
    Click(buyBtn, [this] { return Buy(stepper.Value()); });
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
    const auto [name, text] = WordsFor(goods);
    materialName.SetTerm(name);
    materialDesc.SetTerm(text);
}

int ExchangeConfirm::Most() const {
    // A limit from the shop counts without a look at the balance, so a count beyond the player's
    // means can be chosen and shows the red price. Otherwise the balance decides: 95 vouchers at a
    // price of 30 give 3. A price of 0 gives 1 and avoids the division.
    if (Param().Most) return std::min(*Param().Most, Param().MostAtOnce);
    const std::int64_t affordable = Param().Price > 0 ? Param().Has() / Param().Price : 1;
    return static_cast<int>(std::min<std::int64_t>(affordable, Param().MostAtOnce));
}

void ExchangeConfirm::ShowCount(int count) {
    for (View* view : materialItem.Views())
        static_cast<CommonRewardItem*>(view)->ResetRewardNum(Param().Goods.GetCount() * count);
    const std::int64_t total = Param().Price * count;
    const bool enough = Param().Has() >= total;
    // Just one of the two labels is active. With 95 vouchers and a price of 30, a count of 3 shows
    // 90 in priceNum, and a count of 4 shows 120 in priceRedNum.
    for (Label* label : {&priceNum, &priceRedNum}) {
        label->SetText(std::to_string(total));
        label->GetNode().SetActive(enough == (label == &priceNum));
    }
}

}  // namespace kelvrax
