// The shop of the guild war: goods for its coins, so often in a round.
#include "data/EnumMaterial.h"
#include "engine/base/Log.h"
#include "social/guildwar/GuildWarDataManage.h"
#include "social/guildwar/GuildWarViews.h"
#include "store/EventExchangeShop.h"
#include "ui/OpenUIForm.h"
#include "ui/items/ExchangeItem.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Built anew at each call, so the shop follows the round that is current then. Without a season
// the shopId is 0.
EventExchangeShop::Run ThisRound() {
    const GuildWarDataManage& war = GuildWarDataManage::Instance();
    // A copy, so the times don't depend on how long the round they come from lives.
    const GuildWarRoundTimeInfo times = war.Round().Times();
    return {"GuildWar", war.CurrentSeasonInfo ? war.CurrentSeasonInfo->shopId : 0, war.CycleId(), times.roundStart,
            times.roundEnd};
}

class GuildWarShop final : public Form<> {
    UI_NODE(MaterialCounter, txtCoin);
    UI_NODE(Node, imgCoin);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(List<ExchangeOffer>, content);

    void OnInit() override { txtCoin.Count(EnumMaterial::GuildWarCoin, imgCoin); }
    void OnOpen() override {
        On<RunEventArgs>([this](const RunEventArgs& changed) {
            // A change of another run doesn't concern this shop. For the war's, the goods are
            // loaded again and the timer gets the new end.
            if (changed.run == "war") Run(LoadGoods());
        });
        ShowRound();
    }
    void ShowRound() {
        timerWrapper.SetEndAt(ThisRound().end);
        ShowGoods();
    }
    Task<> LoadGoods() {
        const bool isKnown = co_await EventExchangeShop::Load(ThisRound());
        // If loading fails, the goods shown so far stay.
        if (isKnown) ShowRound();
    }
    void ShowGoods() {
        // The offers get ShowGoods as their callback, so the list can be built again after an
        // exchange.
        content.Show(
            EventExchangeShop::Offers(ThisRound(), EnumUIForm::GuildWarShopExchangeConfirm, [this] { ShowGoods(); }));
    }
};
REGISTER_FORM(GuildWarShop);

}  // namespace

Task<> OpenWarShop() {
    const EventExchangeShop::Run round = ThisRound();
    // A cycleId of 0 means there is no round to sell for, so the page doesn't open.
    if (round.cycleId == 0)
        co_return engine::Log::Error("GuildWarShopUtil OpenGuildWarShop failed, RoundTimeInfo is null! shopId: {0}",
                                     round.shopId);
    // Loading has to come first, because the form's OnOpen shows the goods without asking for
    // them.
    const bool isKnown = co_await EventExchangeShop::Load(round);
    if (isKnown) OpenUIForm(EnumUIForm::GuildWarShop);
}

}  // namespace kelvrax
