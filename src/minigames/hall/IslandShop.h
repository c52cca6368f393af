// The shop of a game: its gifts, and what its coins buy. While the game closes late, only the latter.
//   OpenUIForm(MiniGame::Id(game.forms.shop), IsLandShopData{IslandShopTypeEnum::Exchange});    nothing: the gifts
#pragma once

#include "minigames/hall/MiniGameShop.h"
#include "ui/home/DotView.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/time/EndTimes.h"

namespace kelvrax {

enum class IslandShopTypeEnum { Monopoly, Exchange };
enum class IsLandShopShowTypeEnum { All, Current };  // current: the other tab is hidden while the gifts are shut
struct IsLandShopData {
    IslandShopTypeEnum ShopType = IslandShopTypeEnum::Monopoly;
    IsLandShopShowTypeEnum ShowType = IsLandShopShowTypeEnum::All;
};

class IslandShop final : public Form<std::optional<IsLandShopData>> {
    UI_NODE(MaterialCounter, diceNum);
    UI_NODE(MaterialCounter, voucherNum);
    UI_NODE(MaterialCounter, coinNum);
    UI_NODE(MaterialCounter, gemNum);
    UI_NODE(Node, tabs);
    UI_NODE(Button, tabMonopolyBtn);
    UI_NODE(Button, tabExchangeBtn);
    UI_NODE(DotView, dailyGiftBtnTip);
    UI_NODE(List<MiniGameShop::Gift>, dailyGiftContent);
    UI_NODE(List<MiniGameShop::Gift>, dailySpecialContent);
    UI_NODE(List<MiniGameShop::Gift>, dailySpecialContent2);
    UI_NODE(List<MiniGameShop::Gift>, weeklySpecialContent);
    UI_NODE(DailySpecialPackagesRefreshTimer, dailySpecialTime);
    UI_NODE(TimerWrapper, weeklySpecialTime);
    UI_NODE(List<ExchangeOffer>, exchangeContent);
    UI_NODE(Node, timerBg);
    UI_NODE(Label, seasonIndexText);
    UI_NODE(TimerWrapper, timerWrapper);

    const MiniGame& Game() const { return MiniGame::Of(*this); }
    void OnInit() override;
    void OnOpen() override;
    void ShowTab(IslandShopTypeEnum tab);
    void ShowGoods();
    bool HasSeason() const;
    void ShowSeason();
};

}  // namespace kelvrax
