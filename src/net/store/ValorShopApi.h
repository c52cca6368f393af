// The shop that trades medals of valor for goods.
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct ValorExchangeShopInfoDto {
    std::int32_t id = 0;
    std::string materialReward;           // its first reward is what one exchange brings
    std::int32_t voucherMaterialNum = 0;  // medals for one
    std::int32_t maxExchangeNum = 0;      // 0: no limit
    std::int32_t sequence = 0;
    FIELDS(id, materialReward, voucherMaterialNum, maxExchangeNum, sequence)
};
struct ValorExchangeShopInfoConfigDto {
    std::int32_t status = 0;  // 1: open
    std::vector<ValorExchangeShopInfoDto> list;
    FIELDS(status, list)
};

struct ExchangeShopsReqDto {
    std::int64_t shopId = 0, exchangeNum = 0;
    FIELDS(shopId, exchangeNum)
};
struct ExchangeShopsRespDto {
    enum Status { Done = 0, LimitReached, TooFewVouchers };
    std::int32_t exchangeStatus = Done;
    std::int32_t currentIslandVoucher = 0;  // what is left of what pays
    std::int32_t purchaseCount = 0, limitService = 0;
    std::optional<AssetInfoDto> voucher;  // the same, as the server keeps it
    FIELDS(exchangeStatus, currentIslandVoucher, purchaseCount, limitService, voucher)
};

namespace ValorShopApi {

struct ConfigAsk {
    std::optional<std::string> channel;
    FIELDS(channel)
};
inline constexpr Endpoint<ConfigAsk, ValorExchangeShopInfoConfigDto> GetExchangeShopsConfig{
    "/valorShop/getValorExchangeShopConfig", AsForm, 5};
inline constexpr Endpoint<ExchangeShopsReqDto, ExchangeShopsRespDto> ExchangeShops{"/valorShop/exchangeShops",
                                                                                   Encrypted, 5};

}  // namespace ValorShopApi
}  // namespace kelvrax
