// The configuration that the game server hands out, so that it can change without a new version of the game.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

struct WheelRemoteDto {
    std::int32_t wheelId = 0;
    // Empty means that the server named no value, which can be told apart from a 0 that it did
    // send.
    std::optional<std::int32_t> status, gemOne, gemTen;
    std::optional<std::int64_t> startMs, endMs;
    FIELDS(wheelId, status, gemOne, gemTen, startMs, endMs)
};

// As with the wheels, only the id is a plain value. A probability of 0 is therefore not the same
// as none given.
struct WheelProbabilityRemoteDto {
    std::int32_t id = 0;
    std::optional<std::string> rewards;
    std::optional<double> probability;
    std::optional<std::int32_t> sequence;
    std::optional<std::string> randomRewards;
    std::optional<float> luckyMulti;
    FIELDS(id, rewards, probability, sequence, randomRewards, luckyMulti)
};

struct RemoteCommonSetting {  // overrides a row of the settings table
    // The value is text whatever the setting holds, so whoever reads it has to convert it.
    std::string key, value;
    FIELDS(key, value)
};

// The three times are plain numbers with 0 as default, while Days can be absent.
struct GiftActivityResetConfig {
    std::int64_t Id = 0;
    std::int32_t ActivityId = 0;
    std::int64_t ResetTime = 0, EndTime = 0, DelayCloseTime = 0;
    std::string ResetKey;
    std::optional<std::int32_t> Days;
    FIELDS(Id, ActivityId, ResetTime, EndTime, DelayCloseTime, ResetKey, Days)
};

// The same shape as RemoteCommonSetting under other field names. Being a type of its own, it
// cannot be put into the wrong list by mistake.
struct RemoteGameConfigKv {
    std::string configKey, configValue;
    FIELDS(configKey, configValue)
};

struct CnsProductDto {
    std::int32_t productId = 0;
    std::string productNameCns;
    // A fraction is part of a yuan: 6.5 is six and a half yuan.
    double productPriceCns = 0;  // yuan
    FIELDS(productId, productNameCns, productPriceCns)
};

struct RechargeActivityItemDto {
    std::int32_t configId = 0;
    double amount = 0;
    std::string rewards;
    // The default of 0 is none of the three states, so an item without a status counts as neither
    // reached nor claimed.
    std::int32_t status = 0;  // 10: not reached; 20: to be claimed; 30: claimed
    FIELDS(configId, amount, rewards, status)
};
struct RechargeActivityPanel {
    std::int64_t cycleId = 0;
    // Both times come from the server, so their difference is the time left without asking the
    // device's clock: 5000 and 2000 leave three seconds.
    std::int64_t serverTime = 0, endTime = 0;  // ms
    double totalCharge = 0;
    std::vector<RechargeActivityItemDto> itemList;
    FIELDS(cycleId, serverTime, endTime, totalCharge, itemList)
};

struct SettingSevenDayDto {
    // These are texts, unlike the times of the recharge panel, and must be parsed before they are
    // compared.
    std::string eventStartTime, eventEndTime;
    std::int32_t eventId = 0, equipQualityId = 0, equipItemId = 0;
    FIELDS(eventStartTime, eventEndTime, eventId, equipQualityId, equipItemId)
};
struct SevenDayRewardItemDto {
    std::int32_t id = 0, index = 0;
    std::string freeReward, payReward;
    FIELDS(id, index, freeReward, payReward)
};
// Has a period of its own, apart from that of the event in SettingSevenDayDto.
struct SettingSevenDayRewardDto {
    std::int32_t id = 0, status = 0;
    std::string startTimeStr, endTimeStr;
    std::vector<SevenDayRewardItemDto> reward;
    FIELDS(id, status, startTimeStr, endTimeStr, reward)
};
// The flags and the optional parts are separate fields, and nothing here ties them together. Check
// the part itself before reading it, even when its flag is true.
struct SevenDayEventResponeDto {
    bool hasEvent = false, hasReward = false;
    std::optional<SettingSevenDayDto> settingSevenDayDto;
    std::optional<SettingSevenDayRewardDto> settingSevenDayRewardDto;
    FIELDS(hasEvent, hasReward, settingSevenDayDto, settingSevenDayRewardDto)
};

struct StarChestConfig {
    std::int32_t star = 0;
    // Whole percent: 25 stands for a quarter, and half a percent cannot be expressed.
    std::int32_t upgradeRate = 0;  // percent
    std::string rewards;           // JSON
    FIELDS(star, upgradeRate, rewards)
};

struct GiftBagConfigDto {
    std::string giftBagEnum, bagId;
    std::int32_t limitCount = 0;
    FIELDS(giftBagEnum, bagId, limitCount)
};

// AccountDataManager::ApplyUserType hands on both fields together, an empty list of features
// included.
struct UserTypeInfo {
    std::int32_t userType = 0;
    std::vector<std::string> blockFeatures;
    FIELDS(userType, blockFeatures)
};

struct ConfigCompositedDto {
    std::vector<WheelRemoteDto> wheelData;
    std::vector<WheelProbabilityRemoteDto> wheelProbData;
    std::vector<RemoteCommonSetting> commonSettings;
    std::vector<GiftActivityResetConfig> giftRests;
    std::int32_t freeArchiveTimes = 0;
    bool canGetHalloweenGift = false;
    std::vector<RemoteGameConfigKv> gameConfigs;
    // An absent list differs from an empty one here, unlike with the plain lists above.
    std::optional<std::vector<CnsProductDto>> intelligentProducts;
    std::optional<RechargeActivityPanel> rechargeActivity;
    FIELDS(wheelData, wheelProbData, commonSettings, giftRests, freeArchiveTimes, canGetHalloweenGift, gameConfigs,
           intelligentProducts, rechargeActivity)
};

// A function that takes a ConfigCompositedDto by reference accepts this as well. FIELDS_AFTER
// names the base so that its fields stay part of the record.
struct PureDataCompositeDto : ConfigCompositedDto {  // with what a sign-in needs once
    std::optional<SevenDayEventResponeDto> sevenDay;
    std::vector<StarChestConfig> starBoxRewards;
    std::vector<GiftBagConfigDto> giftBagLimits;
    std::optional<UserTypeInfo> userType;
    FIELDS_AFTER(ConfigCompositedDto, sevenDay, starBoxRewards, giftBagLimits, userType)
};

}  // namespace kelvrax
