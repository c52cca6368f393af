/*
 * Shows the running offer with its price, rewards and countdown, and starts the purchase on a
 * click. It ends the offer when it is opened too late or the countdown runs out, while a delivered
 * purchase just closes the form.
 */
#include "commerce/offers/SpecialOffer.h"
#include "framework/events/PurchaseEvents.h"
#include "store/MyIAPManager.h"
#include "ui/Form.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

class SpecialOffers final : public Form<> {
    UI_NODE(TimerWrapper, time);
    UI_NODE(Label, priceText);
    UI_NODE(List<RewardsDto>, rewards);
    UI_NODE(Button, btnBuy);

    void OnInit() override {
        // The product is looked up at the click, since no offer need be on yet when the form is
        // set up.
        Click(btnBuy, [] { MyIAPManager::Purchase(SpecialOffer::Goods().ProductId); });
    }
    void OnOpen() override {
        if (!SpecialOffer::IsOn()) return End();
        const StoreData& goods = SpecialOffer::Goods();
        const IAPSkuItem* product = MyIAPManager::GetProduct(goods.ProductId);
        priceText.SetText(product ? product->formatPrice : "");
        rewards.Show(SpecialOffer::RewardsOf(goods));
        const auto end = [this] {
            End();
            return true;
        };
        time.SetEndAt(SpecialOffer::EndsAt(), end, TimerWrapper::ClockFormat);
        On<CloseSpecialOffersEventArgs>([this](const auto&) { Close("get"); });
    }
    void End() {
        Close("");  // also where the end can't be stored
        SpecialOffer::End();
    }
};
REGISTER_FORM(SpecialOffers);

}  // namespace
}  // namespace kelvrax
