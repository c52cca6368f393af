// The shop of an event that sells draws: it takes what they bring beside the prizes.
#include "data/player/analytics/ReportText.h"
#include "data/player/analytics/ShopController.h"
#include "events/summon/SummonForm.h"
#include "store/EventExchangeShop.h"
#include "ui/items/ExchangeItem.h"
#include "ui/rewards/MaterialCounter.h"

namespace kelvrax {
namespace {

class SummonShop final : public SummonForm {
    UI_NODE(List<ExchangeOffer>, exchangeViewList);
    UI_NODE(MaterialCounter, voucherXinNum);
    UI_NODE(Node, iconVoucherXin);
    UI_NODE(MaterialCounter, voucherMaoNum);
    UI_NODE(Node, iconVoucherMao);

    // The rarer coin stands first; relics have none, so there it is what their summons cost.
    void OnInit() override {
        const SummonEvent& event = Summon();
        voucherXinNum.Count(event.core ? event.core : event.coin, iconVoucherXin);
        voucherMaoNum.Count(event.core ? event.coin : event.ticket, iconVoucherMao);
    }
    void OnOpen() override {
        exchangeViewList.Clear();
        EventForm::OnOpen();
        Run(AskForOffers());
        ReportEvent("open_window", {{"window_id", ReportText::Name(Summon().type)}});
        const bool isChristmas = Summon().countsDraws;
        ShopController::shop_action_open(isChristmas ? ShopEnum::ChristmasShop : ShopEnum::RelicSummon,
                                         ShopTabEnum::EventShop);
    }
    Task<> AskForOffers() {
        const auto run = ShopRun();
        if (!run) co_return;
        const bool isKnown = co_await EventExchangeShop::Load(*run);
        if (isKnown) OnRefresh();
    }
    std::optional<EventExchangeShop::Run> ShopRun() const {
        const EventBaseDto* config = Summon().Config();
        if (!config) return std::nullopt;
        return EventExchangeShop::Run{Summon().type, config->shopId, config->id, config->startTime,
                                      config->endTime + config->delayCloseTime};
    }

    void OnRefresh() override {
        const auto run = ShopRun();
        if (!run) return;
        auto offers = EventExchangeShop::Offers(*run, Forms().confirm, [this] { OnRefresh(); });
        for (ExchangeOffer& offer : offers)
            if (offer.Voucher == EnumMaterial::ChristmasDemonCore)
                offer.Confirm = EnumUIForm::ChristmasShopExchangeConfirm;
        exchangeViewList.Show(offers);
    }
};
REGISTER_FORM(SummonShop, "ChristmasShop", "RelicShop");

}  // namespace
}  // namespace kelvrax
