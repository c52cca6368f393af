// Takes medals of valor for goods, which the game gives by itself.
#include "net/store/ValorShopApi.h"

#include "data/EnumMaterial.h"
#include "server/Assets.h"
#include "server/Restored.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

using ValorAnswer = ExchangeShopsRespDto;
constexpr const char* Exchanged = "valorExchange";
const Restored exchanged(Exchanged);

ValorExchangeShopInfoDto OfferOf(const Caller& caller, std::int64_t id) {
    const auto shop = caller.Configured<ValorExchangeShopInfoConfigDto>("valorShop.getValorExchangeShopConfig");
    const auto offer = std::ranges::find(shop.list, id, &ValorExchangeShopInfoDto::id);
    if (shop.status != 1 || offer == shop.list.end()) throw Refusal(404, "This isn't offered");
    return *offer;
}

ValorAnswer Exchange(Caller& caller, const ExchangeShopsReqDto& ask) {
    constexpr std::int64_t MostAtOnce = 10'000;
    const ValorExchangeShopInfoDto offer = OfferOf(caller, ask.shopId);
    if (ask.exchangeNum < 1 || ask.exchangeNum > MostAtOnce) throw Refusal(400, "Nothing that could be exchanged");
    const std::string key = std::to_string(offer.id), medals = fmt::format("mt.{}", +EnumMaterial::MedalOfValor);
    const std::int64_t before = caller.Load<std::int32_t>(Exchanged, key), count = before + ask.exchangeNum;
    const AssetInfoDto owned = Assets::Get(caller, medals);
    const std::int64_t price = ask.exchangeNum * offer.voucherMaterialNum;
    const auto left = static_cast<std::int32_t>(owned.leftInTime);
    if (offer.maxExchangeNum > 0 && count > offer.maxExchangeNum)
        return {ValorAnswer::LimitReached, left, static_cast<std::int32_t>(before), 1};
    if (owned.leftInTime < price) return {ValorAnswer::TooFewVouchers, left, static_cast<std::int32_t>(before)};
    const AssetInfoDto paid =
        Assets::Grant(caller, EnumMaterial::MedalOfValor, -price, fmt::format("valorShop.{}.{}", key, before));
    caller.Store(Exchanged, static_cast<std::int32_t>(count), key);
    return {ValorAnswer::Done, static_cast<std::int32_t>(paid.leftInTime), static_cast<std::int32_t>(count),
            offer.maxExchangeNum > 0 ? 1 : 0, paid};
}

const Serve exchange(ValorShopApi::ExchangeShops, Exchange);

}  // namespace
}  // namespace kelvrax::server
