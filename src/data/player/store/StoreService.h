// The offers of the daily shop: three for gold and six for gems, drawn for each day and again when the player wants
// others.
#pragma once

#include <string>
#include <vector>

#include "data/player/rewards/RewardsDto.h"
#include "data/player/store/Goods.h"

namespace kelvrax {

class StoreService {
public:
    using Offers = std::vector<DailyShopItemDto>;

    static const Offers& GetDailyShopRewardsDtoData();  // today's; drawn when nobody has asked yet
    // Others in place of those, and the day's free gems with them if asked for.
    static const Offers& ResetDailyShopItemList(const std::string& date, int refreshCount, bool resetFreeGem);
    static bool IsBought(int storeId);                 // today
    static void SetDailyShopCliamRecord(int storeId);  // it is; part of the purchase's transaction
    static RewardsDto ToReward(const DailyShopItemDto& offer);

    static bool HasFreeGems();  // today's; also before anybody has asked for the day's offers
};

}  // namespace kelvrax
