// Asks whether to spend gems or gold on what it shows: goods of the shops, a slime, a layer of the pass. Each of them
// opens it with an ExchangeOffer, under the id of its own layout.
#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "framework/text/NumberUtil.h"
#include "ui/dialogs/ExchangeConfirm.h"

namespace kelvrax {
namespace {

class ConfirmPurchase final : public OfferForm {
    UI_NODE(Button, btnPrice);
    UI_NODE(Label, textPrice);

    void OnInit() override {
        Click(btnPrice, [this] { return Buy(); });
    }
    void OnOpen() override {
        ShowGoods();
        textPrice.SetText(std::to_string(Param().Price));
        if (Node* gold = Find<Node>("goldImg")) gold->SetActive(Param().Voucher == EnumMaterial::gold);
        if (Node* gems = Find<Node>("diamondImg")) gems->SetActive(Param().Voucher != EnumMaterial::gold);
        ShowShort();
        On<MaterialChangedEventArgs>([this](const auto&) { ShowShort(); });
    }
    // Some layouts have a picture of their own, or only a number beside it.
    void ShowGoods() {
        if (auto* goods = Find<List<RewardsDto>>("center"))
            goods->Show(Param().Bag.empty() ? std::vector{Param().Goods} : Param().Bag);
        if (Label* number = Find<Label>("textNum"))
            number->SetText("x" + NumberUtil::Short(static_cast<double>(Param().Goods.GetCount())));
    }
    bool IsShort() const { return Param().Has() < Param().Price; }
    void ShowShort() {
        if (IsShort() != Markup::IsOn(btnPrice.GetNode())) Markup::SetOn(btnPrice.GetNode(), IsShort());
    }
};
REGISTER_FORM(ConfirmPurchase);

}  // namespace
}  // namespace kelvrax
