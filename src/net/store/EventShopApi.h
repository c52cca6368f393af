// The shops that stand open for one run of an event: of the arena, of a guild war, of a season. The server checks what
// they offer, how often, and until when.
#pragma once

#include "data/player/events/EventBaseApi.h"

namespace kelvrax {

struct EventExchangeShopsReqDto {
    std::int64_t exchangeId = 0, exchangeNum = 0;
    std::int64_t startTime = 0, endTime = 0;  // of the run, ms
    std::string eventTypeEnum;                // "pvp", "GuildWar", "Christmas", "RelicSummon"
    FIELDS(exchangeId, exchangeNum, startTime, endTime, eventTypeEnum)
};
struct EventExchangeShopsRespDto {
    enum Status { Done = 0, TooFewVouchers = -1, LimitReached = -4 };
    std::int32_t exchangeStatus = Done;
    std::int64_t currentVoucherId = 0;
    std::int32_t currentVoucher = 0;
    std::int32_t purchaseCount = 0, limitService = 0;
    std::optional<AssetInfoDto> voucher;  // what is left, as the server keeps it
    std::int64_t shopId = 0, cycleId = 0;
    std::int64_t price = 0;  // that was taken
    std::string rewards;     // of one exchange
    FIELDS(exchangeStatus, currentVoucherId, currentVoucher, purchaseCount, limitService, voucher, shopId, cycleId,
           price, rewards)
};

namespace EventShopApi {

struct Shop {
    std::int64_t shopId = 0;
    FIELDS(shopId)
};
inline constexpr Endpoint<Shop, std::vector<EventExchangeShopDetailDto>> GetPvpExchangeShopData{
    "/eventExchangeShop/getExchangeShopList", AsForm, 5};
inline constexpr Endpoint<EventExchangeShopsReqDto, EventExchangeShopsRespDto> EventExchangeShops{
    "/eventExchangeShop/exchangeShops", Encrypted, 5};

}  // namespace EventShopApi
}  // namespace kelvrax
