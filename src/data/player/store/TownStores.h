// What was exchanged in the stores of the slime town.
#pragma once

#include "data/player/DailyRecords.h"

namespace kelvrax {

struct CrystalStoreData : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Dto_CrystalStoreData";
    std::int32_t StoreId = 0;
    std::int32_t ExchangeNum = 0;
    FIELDS_AFTER(StoredRecord, StoreId, ExchangeNum)
};
using CrystalStore = DailyRecords<&CrystalStoreData::StoreId, &MemberInfoDto::LastResetCrystalStore>;

struct RoyallyStoreData : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Dto_RoyallyStoreData";
    std::int32_t StoreId = 0;
    std::int32_t ExchangeNum = 0;
    std::int32_t WeeklyPeriodIndex = -1;  // the week that it counts for; -1: any
    FIELDS_AFTER(StoredRecord, StoreId, ExchangeNum, WeeklyPeriodIndex)
};
using RoyallyStore = Records<&RoyallyStoreData::StoreId>;

// The history of both shops, one for each exchange
struct SnackShopRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Dto_SnackShopRecord";
    std::int32_t ProductId = 0;
    std::int32_t MaxWave = 0, WorldId = 0;  // how far the player had come
    std::int64_t RechargeTime = 0;          // Unix seconds
    FIELDS_AFTER(StoredRecord, ProductId, MaxWave, WorldId, RechargeTime)
};
struct CrystalStoreRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Dto_CrystalStoreRecord";
    std::int32_t ProductId = 0;
    std::int32_t MaxWave = 0, WorldId = 0;
    std::int64_t RechargeTime = 0;
    std::int32_t RechargeNum = 0;
    FIELDS_AFTER(StoredRecord, ProductId, MaxWave, WorldId, RechargeTime, RechargeNum)
};

}  // namespace kelvrax
