/*
 * Shows one offer of a shop and decides what a tap on it leads to. OnShow fills the row and
 * listens for changed materials, so that the price mark stays right after a purchase elsewhere. A
 * lock comes before all else: it hides the limit, keeps the row from looking sold out, and makes a
 * tap tell the reason.
 */
#include "ui/items/ExchangeItem.h"

#include "data/player/materials/MaterialDataManager.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

REGISTER_ITEM(ExchangeItem);

void ExchangeItem::OnInit() {
    Click(btnBuy, [this] {
        // Owning exactly the price is enough. Being short stops the tap here just for offers with
        // IsShortAtOnce; others still open the confirmation.
        if (Data().Locked.empty() && Data().IsShortAtOnce && Data().Has() < Data().Price)
            Data().TellShort();
        else if (Data().Locked.empty())
            OpenUIForm(Data().Confirm, ExchangeOffer(Data()));
        else
            ShowTipText(Data().Locked);
    });
    Click(btnSoldOut, [this] { ShowTip(Data().SoldOut); });
}

void ExchangeItem::OnShow() {
    materialParent.Show(std::vector{Data().Goods});
    Data().ShowVoucher(imgCoin);
    limitNumTmp.GetNode().SetActive(Data().Limit > 0 && Data().Locked.empty());
    limitNumTmp.SetText(fmt::format("{}/{}", Data().Most.value_or(0), Data().Limit));
    // An empty Most isn't equal to 0, so such an offer stays on sale.
    const bool soldOut = Data().Locked.empty() && Data().Most == 0;
    btnBuy.GetNode().SetActive(!soldOut);
    btnSoldOut.GetNode().SetActive(soldOut);
    ShowLock();
    ShowPrice();
    On<MaterialChangedEventArgs>([this](const MaterialChangedEventArgs&) { ShowPrice(); });
}

// Only some shops have goods that open later.
void ExchangeItem::ShowLock() {
    if (Node* lock = Find<Node>("lockObj")) lock->SetActive(!Data().Locked.empty());
    if (Label* reason = Find<Label>("txtUnlock")) reason->SetText(Data().Locked);
}

void ExchangeItem::ShowPrice() {
    priceTmp.SetText(std::to_string(Data().Price));
    Markup::SetOn(btnBuy.GetNode(), Data().Has() < Data().Price);
}

}  // namespace kelvrax
