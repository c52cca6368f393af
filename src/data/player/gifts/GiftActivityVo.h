// A gift activity as the player sees it at this moment, and the bags that it sells: packs, event shops, daily gifts.
// They are made anew each time that somebody asks, so whoever keeps one asks again after a purchase.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "data/player/AppMetricaDataDto.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct DRSettingGiftActivity;
struct MemberGiftActivityDo;

// From 1000 on a bag is paid with the material of that id.
NAMED_ENUM(GiftBagType, AdExchange = 1, Buy, DiamondExchange, CoinExchange, Task, Activity = 10, Free = 20)

NAMED_ENUM(GiftActPeriodType, Unlimited, DayLimit, Daily, DaysLoop = 10, RelayLoop, PreBuyDay = 21, PreBuyDayLimited)

struct GiftBagVo {
    int Id = 0, ActivityId = 0;
    int BagType = 0;  // a GiftBagType, or what it is paid with
    int Price = 0;
    std::string ProductId;  // for real money
    int StoreSort = INT32_MAX;
    std::string Title;
    int Multiple = 0;                             // what it is worth, in percent of its price
    int PurchaseCount = 0, CanPurchaseCount = 0;  // now, and at most
    int LimitService = 0;                         // 1: the game server counts
    bool CanClaim = false;                        // it was paid for with its whole activity, and its day has come
    std::vector<RewardsDto> Rewards;
    std::vector<RewardsDto> SelectableRewards;  // the player takes SelectableCount of these as well
    int SelectableCount = 0, RandomCount = 0;
    std::string Optional;  // materials that the player turns into one of their goods each: "5010#5012"
    int StarLevel = 0;     // of the chest that it stands for
    std::string BoxItemId, TitleLanguage;

    // Bags of no gift activity: what the codes of their grants begin with, where they come from, what is recorded when
    // one is taken, in the same transaction, and who hears of it then. With an advert, how it was earned: "watch_ad".
    std::string Code;
    AppMetricaDataDto From;
    std::function<void()> Record;
    std::function<void(const std::vector<RewardsDto>& given, const std::string& advert)> Taken;

    int Left() const { return std::max(CanPurchaseCount - PurchaseCount, 0); }
    std::string Name() const { return "Home/" + Title; }  // a term
    bool IsFree() const { return BagType == int(GiftBagType::AdExchange) || BagType == int(GiftBagType::Free); }
};

struct GiftActivityVo {
    int Id = 0, FormId = 0, PeriodType = 0;
    bool Enabled = false;
    bool CanRestart = false;                                     // it is over, and could begin once more
    std::optional<std::int64_t> ActStartTs, ActEndTs;            // ms; the first only where the server sets it
    std::optional<std::int64_t> StartTs;                         // since when the player takes part
    std::optional<std::int64_t> ResetTs;                         // until when its counts hold
    std::int64_t DelayCloseTs = 0;                               // ms that it stays open after its end
    int PurchaseCount = 0, CanPurchaseCount = 0, LoopCount = 0;  // of all bags together; how often it began anew
    std::vector<GiftBagVo> Bags;
    std::optional<int> LastBuyBagId;
    std::string ProductId;  // where it is sold as a whole
    int Multiple = 100;
    bool CanClaim = false;  // it was bought as a whole
    bool HideForAllBuy = true;
    std::string ActiveBox, MutualId, TaskCategory;
    int ActiveNumId = 0;

    // No record: the player hasn't begun it.
    static GiftActivityVo Of(const DRSettingGiftActivity& row, const MemberGiftActivityDo* record);

    bool IsInProgress() const;  // the player takes part, and it isn't over
    bool CanBuyMore() const;
    const GiftBagVo* Find(int bagId) const;
    const GiftBagVo* Next() const;  // of a chain: the first that wasn't taken; none at the end
    bool HasFree() const;           // something can be taken without paying
};

}  // namespace kelvrax
