// The shop of an event that sells draws: it takes what they bring beside the prizes.
#include "data/player/analytics/ReportText.h"
#include "data/player/analytics/ShopController.h"
#include "events/summon/SummonForm.h"
#include "store/EventExchangeShop.h"
#include "ui/items/ExchangeItem.h"
#include "ui/rewards/MaterialCounter.h"

namespace kelvrax {
namespace {

// What takes the rare coin has a card of its own.
class SummonGoods final : public List<ExchangeOffer> {
public:
    void Show(const std::vector<ExchangeOffer>& offers) {
        Clear();
        for (const ExchangeOffer& offer : offers) {
            UseItem(offer.Voucher == EnumMaterial::ChristmasDemonCore ? "ChristmasExchangeShopItem" : "");
            Add(offer);
        }
    }
};

class SummonShop final : public SummonForm {
    UI_NODE(SummonGoods, exchangeViewList);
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
        EventForm::OnOpen();
        ReportEvent("open_window", {{"window_id", ReportText::Name(Summon().type)}});
        ShopController::shop_action_open(Summon().type, ShopTabEnum::EventShop);
    }

    void OnRefresh() override {
        const EventBaseDto* config = Summon().Config();
        if (!config) return;
        const EventExchangeShop::Run run{Summon().type, config->shopId, 0, config->startTime,
                                         config->endTime + config->delayCloseTime};
        auto offers = EventExchangeShop::Offers(run, Forms().confirm, [this] { OnRefresh(); });
        std::erase_if(offers, [&event = Summon()](const ExchangeOffer& offer) {
            return offer.Voucher != event.coin && offer.Voucher != event.core;
        });
        for (ExchangeOffer& offer : offers)
            if (offer.Voucher == EnumMaterial::ChristmasDemonCore)
                offer.Confirm = EnumUIForm::ChristmasShopExchangeConfirm;
        exchangeViewList.Show(offers);
    }
};
REGISTER_FORM(SummonShop);

}  // namespace
}  // namespace kelvrax
