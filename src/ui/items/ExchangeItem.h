// A good of a shop with a coin of its own: what it costs and how often the shop still gives it. A tap asks how many the
// player wants. The rows of all these shops are one of these:
//   UI_NODE(List<ExchangeOffer>, goods);   goods.Show(offers);
#pragma once

#include "ui/ItemView.h"
#include "ui/dialogs/ExchangeConfirm.h"

namespace kelvrax {

class ExchangeItem final : public ItemView<ExchangeOffer> {
    UI_NODE(List<RewardsDto>, materialParent);
    UI_NODE(Label, limitNumTmp);
    UI_NODE(Node, imgCoin);
    UI_NODE(Label, priceTmp);
    UI_NODE(Button, btnBuy);
    UI_NODE(Button, btnSoldOut);

    void OnInit() override;
    void OnShow() override;
    void ShowLock();
    void ShowPrice();
};

}  // namespace kelvrax
