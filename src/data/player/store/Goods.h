// What the shops remember of their goods: free claims, chests opened, the offers of the day.
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

struct StoreData;

// One for each item id; goods that sell the same item share it. Times are the server's, "yyyy-MM-dd HH:mm:ss".
struct GoodsDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_GoodsDto";
    std::int32_t ItemId = 0;
    std::int32_t IndexId = 0;  // the row of the store that it was first made for
    std::string FreeGetTime;
    std::string FreeGetNoAdTime;
    std::int32_t OpenCount = 0, OpenCount1 = 0;  // of chests
    FIELDS_AFTER(StoredRecord, ItemId, IndexId, FreeGetTime, FreeGetNoAdTime, OpenCount, OpenCount1)
};
using Goods = Records<&GoodsDto::ItemId>;

struct DailyShopItemDto {
    std::string PropCode;  // a material, or of equipment its quality
    std::int32_t Num = 0;
    std::int32_t Resources = 0;  // of equipment its picture
    std::string PropCategory = "Material";
    std::int32_t SequenceNumber = 0, ExtraReward = 0;
    std::int32_t StoreId = 0;
    std::string ItemName, CurrencyType;
    double CurrentPrice = 0;
    std::int32_t HasGet = 0;  // 1: bought
    FIELDS(PropCode, Num, Resources, PropCategory, SequenceNumber, ExtraReward, StoreId, ItemName, CurrencyType,
           CurrentPrice, HasGet)
};

struct DailyShopDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_DailyShopDto";
    std::string ResetDailyShopDate;              // the day that the offers were drawn for
    std::int32_t RefreshDailyShopDateTimes = 0;  // how often they were drawn anew on it
    std::vector<DailyShopItemDto> DailyShopItemDtoList;
    std::int32_t WeekLoopCount = 0;  // the week that the free material was chosen for
    std::string WeekFreeMaterialId;
    std::int32_t MonthlyLoopCount = 0;
    std::string MonthlyFreeMaterialId;
    bool CanGetCurrentDayFreeGem = false;
    FIELDS_AFTER(StoredRecord, ResetDailyShopDate, RefreshDailyShopDateTimes, DailyShopItemDtoList, WeekLoopCount,
                 WeekFreeMaterialId, MonthlyLoopCount, MonthlyFreeMaterialId, CanGetCurrentDayFreeGem)
};
using DailyShop = Single<DailyShopDto>;

struct DailyArtifactChestDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_DailyArtifactChestDto";
    std::string ResetDate;
    std::int32_t ExchangeTimes = 0;
    FIELDS_AFTER(StoredRecord, ResetDate, ExchangeTimes)
};
using DailyArtifactChest = Single<DailyArtifactChestDto>;

struct DailyRelicChestDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_DailyRelicChestDto";
    std::string ResetDate;
    std::int32_t ExchangeTimes = 0;
    FIELDS_AFTER(StoredRecord, ResetDate, ExchangeTimes)
};
using DailyRelicChest = Single<DailyRelicChestDto>;

struct MemberGemConverGoldRecord : StoredRecord {  // gold bought with gems
    static constexpr const char* Stored = "Vantor_MemberGemConverGoldRecord";
    std::int32_t StoreId = 0;
    std::int32_t Coins = 0, Gems = 0;
    std::string RechargeTime;  // "yyyy-MM-dd HH:mm:ss"
    FIELDS_AFTER(StoredRecord, StoreId, Coins, Gems, RechargeTime)
};

namespace MemberDataManager {

GoodsDto GetGoodsDto(const StoreData& storeData);  // also before the first purchase; changed through Goods::Change
void SetShopFreeCliamState();                      // gold and gems are free the first time

}  // namespace MemberDataManager
}  // namespace kelvrax
