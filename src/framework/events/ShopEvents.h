// What the player has claimed or been granted in shops, cards, passes and daily gifts.
#pragma once

#include <string>
#include <vector>

namespace kelvrax {

struct RewardsDto;

struct HomeShopRedPointEventArgs {
    std::vector<int> StoreIdList;
};  // the categories with something free
struct RefreshShopItemEventArgs {
    std::string scriptName;
};  // empty: all
struct RefreshDailyPackItemEventArgs {
    std::string refreshId;
};  // a store id; empty: all
struct ShopChapterEventArgs {
    int ChapterIndex = 0;
    std::string Model;  // the game mode
};
struct RefreshEquipWishEventArgs {
    bool hasData = false;
};
struct BattlePassResetEventArgs {};
struct BoosterClaimRefreshEventArgs {};
struct LifeCardRefreshEventArgs {};
struct MonthlyCardRefreshEventArgs {};
struct RefreshMothlyCardEventArgs {
    std::vector<RewardsDto> rewardsDtoList;
    std::string refreshId;  // the card's id
    bool showCongratulate = true;
};
struct GrantBagEventArgs {
    int BagId = 0;
    std::vector<RewardsDto> Rewards;
};
struct DailyGiftCloseEventArgs {};
struct RefreshDailyEventArgs {
    int senceType = 0;
};  // 1 gift added, 2 day box claimed, 3 daily box gift claimed
struct DailyBoxChangeEventArgs {};
struct WelcomeBackQuickEarningEventArgs {};
struct LevelBoxChangeEventArgs {};

}  // namespace kelvrax
