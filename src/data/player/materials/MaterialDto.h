// The stored records of what the player owns by number, and what the game server and the game tell each other about it.
#pragma once

#include "data/player/ExchangeRecordDto.h"

namespace kelvrax {

struct AssetExpireInfo {  // units that the server gave for a while
    std::int64_t leftCount = 0;
    std::int64_t expireAt = 0;  // ms, server time
    std::string uniqueCode;
    std::string note;
    FIELDS(leftCount, expireAt, uniqueCode, note)
    bool operator==(const AssetExpireInfo&) const = default;
};

struct MaterialDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_MaterialDto";
    std::string materialId;
    std::int32_t count = 0;    // without the units that expire
    std::int64_t Version = 0;  // the server's, of what it keeps
    std::vector<AssetExpireInfo> ExpireInfo;
    FIELDS_AFTER(StoredRecord, materialId, count, Version, ExpireInfo)
};

struct MtInAllDto : StoredRecord {  // over the whole life of the account
    static constexpr const char* Stored = "Vantor_Data_MtInAllDto";
    std::string Mid;
    std::int64_t All = 0, Used = 0;  // gained, spent
    std::int32_t Count = 0;
    FIELDS_AFTER(StoredRecord, Mid, All, Used, Count)
};

// A change of what the server keeps. It stays stored until the server has confirmed it; the server applies each
// assetCode and uniqueCode once, however often it is sent.
struct AssetChangeHisDto : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_Materials_Dto_AssetChangeHisDto";
    std::string assetCode;  // "mt." and the material's id
    std::string uniqueCode;
    std::string orderId;
    std::int64_t changedCount = 0;
    std::optional<std::int64_t> expireAt;
    std::string note;
    std::int32_t material = 0;
    std::int32_t retryCount = 0;
    std::string productId;
    bool negative = false;  // the balance may go below zero
    std::string exchangeId;
    std::optional<ExchangeRecordDto> exchangeDto;  // what was given for it
    FIELDS_AFTER(StoredRecord, assetCode, uniqueCode, orderId, changedCount, expireAt, note, material, retryCount,
                 productId, negative, exchangeId, exchangeDto)
};

struct AssetInfoDto {  // the server's record of one material
    std::string assetCode;
    std::int64_t leftCount = 0;   // without the units that expire
    std::int64_t leftInTime = 0;  // with them
    std::optional<std::int64_t> version;
    std::vector<AssetExpireInfo> expireInfo;
    FIELDS(assetCode, leftCount, leftInTime, version, expireInfo)
};

// What is asked of the server

struct AssetInitReq {  // takes a balance over from the device
    std::string assetCode;
    std::int64_t leftCount = 0;
    std::vector<AssetExpireInfo> expirables;
    FIELDS(assetCode, leftCount, expirables)
};
struct AssetGetReq {
    std::string channel;
    std::vector<std::string> assertKeys;
    FIELDS(channel, assertKeys)
};
struct AssetCodeInfo {
    std::string originalCode, assetCode, uniqCode;
    FIELDS(originalCode, assetCode, uniqCode)
};
struct DailyDropQueryItemDto {
    std::string assetCode, applySourceMask;
    FIELDS(assetCode, applySourceMask)
};
struct GetDailyDropCountReq {
    std::string channel;
    std::vector<DailyDropQueryItemDto> items;
    FIELDS(channel, items)
};
struct DailyDropCountDto {
    std::string assetCode;
    std::int64_t count = 0;
    FIELDS(assetCode, count)
};

}  // namespace kelvrax
