// What the shop of a game sells: gifts for nothing, for an advert and for money, some of them a day and some a run, and
// goods for the game's coins.
//   goods.Show(MiniGameShop::Offers(game, [this] { ShowGoods(); }));     UI_NODE(List<ExchangeOffer>, goods)
#pragma once

#include "data/tables/events/DataMiniGames.h"
#include "minigames/hall/MiniGame.h"
#include "ui/dialogs/ExchangeConfirm.h"

namespace kelvrax {

struct MiniGameShop {
    using Gift = const DRSettingMiniGameStore*;

    static constexpr const char *Daily = "DailyGifts", *DailySpecial = "DailySpecialGifts",
                                *WeeklySpecial = "WeeklySpecialGifts";
    static std::vector<Gift> Gifts(const MiniGame& game, std::string_view type);

    static bool CanGetDailyGifts(Gift gift);
    static bool CanGetDailyGiftsByEnum(const MiniGame& game);  // any of them
    static Task<> GetDailyGift(Gift gift);                     // after its advert, where it has one

    static int Bought(Gift gift);  // of what costs money: today, or in this run
    static std::vector<ExchangeOffer> Offers(const MiniGame& game, std::function<void()> exchanged);
};

}  // namespace kelvrax
