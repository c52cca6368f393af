// Seasonal events, as the game server tells of them: when they run, what is drawn there and earned. It keeps their
// tickets, and knows what a draw brings.
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct DrawConfigDto {
    std::string reward;
    double probability = 0;  // of 10,000
    FIELDS(reward, probability)
};
struct MilestoneConfigDto {
    std::int32_t drawCount = 0;  // draws or blessings, as the event counts
    std::string reward;
    FIELDS(drawCount, reward)
};
struct EventExchangeShopDetailDto {  // what a shop offers
    std::int64_t id = 0, shopId = 0;
    std::string rewards;  // the first one is what an exchange brings
    std::int64_t voucherId = 0, voucherNum = 0;
    std::int32_t maxExchangeNum = 0;  // in a run; 0: no limit
    std::int32_t limitService = 0, sequence = 0;
    FIELDS(id, shopId, rewards, voucherId, voucherNum, maxExchangeNum, limitService, sequence)
};
struct EventSettingPassDetailDto {
    std::int64_t id = 0, passId = 0;
    std::int32_t layerNum = 0;  // the day that opens it
    std::string freeReward, premiumReward;
    FIELDS(id, passId, layerNum, freeReward, premiumReward)
};

struct EventBaseDto {
    std::int64_t id = 0;  // another one each time
    std::string eventCode;
    std::int64_t startTime = 0, endTime = 0;  // ms
    std::int64_t duration = 0;
    std::int64_t delayCloseTime = 0;  // ms after the end in which what was earned can still be taken
    std::optional<std::int64_t> unlockTime;
    std::int64_t shopId = 0, passId = 0;  // 0: it has none
    std::vector<DrawConfigDto> drawConfigs;
    std::vector<MilestoneConfigDto> milestoneConfigs;
    FIELDS(id, eventCode, startTime, endTime, duration, delayCloseTime, unlockTime, shopId, passId, drawConfigs,
           milestoneConfigs)
};

struct RemoteEventConfig : StoredRecord {
    static constexpr const char* Stored = "Vantor_RemoteEventConfig";
    std::vector<EventBaseDto> validActiveEvents;
    std::map<std::string, std::vector<EventExchangeShopDetailDto>> shops;  // by their ids
    std::map<std::string, std::vector<EventSettingPassDetailDto>> passes;
    FIELDS_AFTER(StoredRecord, validActiveEvents, shops, passes)
};

struct EventMaterialData {
    std::string assetCode;
    std::int64_t leftCount = 0;
    FIELDS(assetCode, leftCount)
};
struct RemoteEventData {  // how far the player is
    std::int64_t id = 0;
    std::string eventCode;
    std::int64_t duration = 0, delayCloseTime = 0;
    std::optional<std::int64_t> unlockTime;  // as it was asked with
    std::int64_t shopId = 0, passId = 0;
    std::vector<DrawConfigDto> drawConfigs;
    std::vector<MilestoneConfigDto> milestoneConfigs;
    std::int32_t bless = 0, drawCount = 0;
    std::optional<std::int32_t> remainingPityDraws;  // until the best prize is certain
    std::vector<EventMaterialData> assets;
    FIELDS(id, eventCode, duration, delayCloseTime, unlockTime, shopId, passId, drawConfigs, milestoneConfigs, bless,
           drawCount, remainingPityDraws, assets)
};

struct GetEventDataReqDto {
    std::int64_t eventId = 0;
    std::int64_t unlockTime = 0;  // when the player began it, ms
    std::vector<std::string> materialCodes;
    FIELDS(eventId, unlockTime, materialCodes)
};

struct ChristmasDrawReqDto {
    std::int64_t eventId = 0;
    std::int32_t drawCount = 0;  // asked for
    FIELDS(eventId, drawCount)
};
struct ChristmasDrawRespDto {
    std::vector<std::string> rewards;    // as the tables write them
    std::vector<std::int32_t> addBless;  // that each draw brought
    std::int32_t currentBless = 0;
    std::int32_t drawCount = 0;  // so far
    std::vector<AssetInfoDto> assets;
    std::optional<std::int32_t> remainingPityDraws;
    FIELDS(rewards, addBless, currentBless, drawCount, assets, remainingPityDraws)
};

namespace EventBaseApi {

inline constexpr int IsOver = 104;  // the code of draws that come too late

inline constexpr Endpoint<Nothing, RemoteEventConfig> GetEventConfigs{"/eventBase/getEventConfigs", AsForm, 5};
inline constexpr Endpoint<GetEventDataReqDto, RemoteEventData> GetEventData{"/eventBase/getEventData", Encrypted, 5};
inline constexpr Endpoint<ChristmasDrawReqDto, ChristmasDrawRespDto> ChristmasDraw{"/eventBase/christmasDraw",
                                                                                   Encrypted, 5};
inline constexpr Endpoint<ChristmasDrawReqDto, ChristmasDrawRespDto> RelicDraw{"/eventBase/relicDraw", Encrypted, 5};

}  // namespace EventBaseApi
}  // namespace kelvrax
