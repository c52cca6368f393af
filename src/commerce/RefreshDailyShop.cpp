// Asks whether to draw the daily shop's offers anew: for an advert where the ExchangeOffer costs nothing, else for
// gems.
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/WatchedAds.h"
#include "framework/CrossDayComponent.h"
#include "store/AppLovinUtility.h"
#include "ui/PriceButton.h"
#include "ui/dialogs/ExchangeConfirm.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Shows one of two buttons by the price it is opened with: at 0 the one for the advert, else the
// price with a countdown to the new day. Both lead to the same inherited Buy, the free way only
// after an advert.
class RefreshDailyShop final : public OfferForm {
    UI_NODE(Button, btnFree);
    UI_NODE(Node, adTicket);
    UI_NODE(Node, adTokenNode);
    UI_NODE(PriceButton, btnPrice);
    UI_NODE(Label, textPrice);
    UI_NODE(TimerWrapper, timerWrapper);

    void OnInit() override {
        Click(btnFree, &RefreshDailyShop::WatchAndRefresh);
        Click(btnPrice, [this] { return Buy(); });
    }
    void OnOpen() override {
        const bool free = Param().Price == 0;
        btnFree.GetNode().SetActive(free);
        adTicket.SetActive(MaterialDataManager::HasAdTicketMaterial());
        adTokenNode.SetActive(MemebrWatchAdService::CanReviceAdToken());
        btnPrice.GetNode().SetActive(!free);
        textPrice.SetText(std::to_string(Param().Price));
        // Set even at a price of 0, where the button is hidden.
        btnPrice.Need(Param().Voucher, Param().Price);
        timerWrapper.GetNode().SetActive(!free);
        // The countdown is started only where it can be seen.
        if (!free) timerWrapper.SetEndAtNewDay(TimerWrapper::ClockFormat);
        On<NewDayEventArgs>([this](const auto&) { Close(); });  // there are new offers anyway
    }

    // Buy waits for the advert's result. Without a reward the task ends before it, so the offers
    // stay as they are and the button can be used again.
    Task<> WatchAndRefresh() {
        const AppMetricaDataDto metrica{
            .Screen = "home_window", .Source = "daily_shop", .ItemId = "refresh_daily_shop", .Type = "material"};
        const auto earned = co_await AppLovinUtility::PlayRewardAds("DailyShop", metrica);
        if (earned) co_await Buy();
    }
};
REGISTER_FORM(RefreshDailyShop);

}  // namespace
}  // namespace kelvrax
