// The button that takes a bag. It names the price, and is grey once the bag can't be had; a tap then says why. What the
// player has to choose first, it asks for.
//   UI_NODE(BagButton, buyBtn);   buyBtn.Show(bag);
// Where a layout has a button for each way to pay, each is given the bag and hides when it isn't meant:
//   buyButton.ShowFor(bag, GiftBagType::Buy);   adButton.ShowFor(bag, GiftBagType::AdExchange);
#pragma once

#include "store/GiftBagController.h"
#include "ui/Widgets.h"

namespace kelvrax {

class BagButton final : public Panel {
public:
    void Show(GiftBagVo bag, GiftBagController::How how = {});
    void ShowFor(const GiftBagVo& bag, GiftBagType type, const GiftBagController::How& how = {});
    void HideTickets();  // of adverts

private:
    void OnInit() override;
    void ShowPrice();
    bool CanBeHad() const;
    Task<> Take();

    GiftBagVo bag_;
    GiftBagController::How how_;
};

}  // namespace kelvrax
