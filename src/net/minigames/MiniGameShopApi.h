// The shops in which coins of the mini-games buy. The server takes the coins and says what they bring.
#pragma once

#include "net/store/ValorShopApi.h"

namespace kelvrax {

struct MiniGameExchangeDto : ExchangeShopsRespDto {
    enum MiniGameStatus { SoldOut = -4, WrongOffer = -2, TooFewCoins = -1 };
    std::int32_t materialId = 0;
    std::int64_t materialNum = 0;  // in all
    std::int32_t voucherId = 0;
    std::int64_t price = 0;  // that was taken
    FIELDS_AFTER(ExchangeShopsRespDto, materialId, materialNum, voucherId, price)
};

namespace MiniGameApi {

inline constexpr Endpoint<ExchangeShopsReqDto, MiniGameExchangeDto> ExchangeShops{"/miniGameShop/exchangeShops",
                                                                                  Encrypted};

}  // namespace MiniGameApi
}  // namespace kelvrax
