// Takes the coins of the mini-games for goods, which the game gives by itself. What is offered, and how often, is new
// in each run.
#include "net/minigames/MiniGameShopApi.h"
#include "server/Assets.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/minigames/MiniGames.h"

namespace kelvrax::server {
namespace {

// How often each offer was taken, by the offer's id alone; the key doesn't name the run.
constexpr const char* Exchanged = "miniGameExchange";
const Restored exchanged(Exchanged);

// Finds only offers of games whose shop has status 1 and throws otherwise, so callers always get a
// real offer.
ExchangeShopInfoDto OfferOf(const Caller& caller, std::int64_t id) {
    for (const auto& game : caller.Configured<std::vector<MiniGameDetailInfoResp>>("miniGame.getMiniGameConfigs"))
        for (const ExchangeShopInfoDto& offer : game.exchangeShops)
            if (offer.id == id && game.shopStatus == 1) return offer;
    throw Refusal(404, "This isn't offered");
}

MiniGameExchangeDto ExchangeCoins(Caller& caller, const ExchangeShopsReqDto& ask) {
    constexpr std::int64_t MostAtOnce = 10'000;
    // A negative number would make the price negative, and taking it would add coins.
    if (ask.exchangeNum < 1 || ask.exchangeNum > MostAtOnce) throw Refusal(400, "Nothing that could be exchanged");
    const ExchangeShopInfoDto offer = OfferOf(caller, ask.shopId);
    const std::string key = std::to_string(offer.id);
    const int coin = MiniGames::Named(offer.miniGameEnum).coin;
    const std::int64_t owned = Assets::Get(caller, fmt::format("mt.{}", coin)).leftInTime;
    const auto before = caller.Load<std::int32_t>(Exchanged, key);
    const std::int64_t count = before + ask.exchangeNum;
    MiniGameExchangeDto answer;
    // Filled in before the checks, so that a declined exchange also tells the balance, the count
    // and the price.
    answer.currentIslandVoucher = static_cast<std::int32_t>(owned);
    answer.purchaseCount = before;
    answer.limitService = offer.limitService;
    answer.materialId = offer.materialId;
    answer.materialNum = offer.materialNum * ask.exchangeNum;
    answer.voucherId = coin;
    answer.price = offer.voucherMaterialNum * ask.exchangeNum;
    // A limit of 0 means none. The request goes through whole or not at all: with a limit of 5 and
    // 3 taken, asking for 3 more is sold out.
    if (offer.maxExchangeNum > 0 && count > offer.maxExchangeNum)
        answer.exchangeStatus = MiniGameExchangeDto::SoldOut;
    else if (owned < answer.price)
        answer.exchangeStatus = MiniGameExchangeDto::TooFewCoins;
    if (answer.exchangeStatus != MiniGameExchangeDto::Done) return answer;
    // The count before is part of the code. It grows with every exchange, so the next one has a
    // new code.
    answer.voucher = Assets::Grant(caller, coin, -answer.price, fmt::format("miniGameShop.{}.{}", key, before));
    answer.currentIslandVoucher = static_cast<std::int32_t>(answer.voucher->leftInTime);
    answer.purchaseCount = static_cast<std::int32_t>(count);
    caller.Store(Exchanged, answer.purchaseCount, key);
    return answer;
}
const Serve exchange(MiniGameApi::ExchangeShops, ExchangeCoins);

}  // namespace
}  // namespace kelvrax::server
