// The arena's shop: goods for the coins of glory, so often in a season.
#include "data/EnumMaterial.h"
#include "modes/arena/ArenaSeason.h"
#include "store/EventExchangeShop.h"
#include "ui/items/ExchangeItem.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Offers the goods of the current season with a countdown to its end. ShowSeason sets the timer
// and starts LoadGoods, which waits for the shop to load and then draws the offers. Season() is
// put together from ArenaSeason at each use, so no step works with the dates of an earlier season.
class PvpShop final : public Form<> {
    UI_NODE(MaterialCounter, pointNum);
    UI_NODE(Node, imgPoint);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(List<ExchangeOffer>, materialParent);

    static EventExchangeShop::Run Season() {
        const ArenaSchedule& season = ArenaSeason::Instance().CurrentSeasonInfo();
        return {"pvp", season.Shop(), season.arenaId, season.battleStartTime, season.settlementEndTime};
    }
    void OnInit() override { pointNum.Count(EnumMaterial::GloryCoins, imgPoint); }
    void OnOpen() override {
        // Loading takes time and can fail, so goods from an earlier opening are removed first.
        materialParent.Clear();
        On<RunEventArgs>([this](const RunEventArgs& changed) {
            if (changed.run == "arena") ShowSeason();
        });
        ShowSeason();
    }
    void ShowSeason() {
        timerWrapper.SetEndAt(Season().end);
        Run(LoadGoods());
    }
    Task<> LoadGoods() {
        const bool isKnown = co_await EventExchangeShop::Load(Season());
        if (isKnown) ShowGoods();
    }
    void ShowGoods() {
        // Each list of offers carries a callback that draws the goods again without loading them.
        materialParent.Show(
            EventExchangeShop::Offers(Season(), EnumUIForm::PVPShopExchangeConfirm, [this] { ShowGoods(); }));
    }
};
REGISTER_FORM(PvpShop);

}  // namespace
}  // namespace kelvrax
