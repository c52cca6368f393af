// Sells what the shops of events offer: as often as they say, while the event runs, for its coins.
#include "server/store/EventShops.h"

#include "net/store/EventShopApi.h"
#include "server/Assets.h"
#include "server/Restored.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

const Restored eventGoods("eventExchange");

using Offer = EventExchangeShopDetailDto;
using Sold = EventExchangeShopsRespDto;

struct Shops {
    std::map<std::string, std::vector<Offer>> shops;  // by their id
    FIELDS(shops)
};

// An unknown type, a source that gives no run and a time outside the run are all refused alike.
// The start belongs to the run, the end doesn't: at exactly run->end the shop is closed.
EventShopRun OpenShop(Caller& caller, const std::string& type) {
    const EventShopSource* source = engine::Registry<EventShopSource>::Find(type);
    const auto run = source ? (*source)(caller) : std::nullopt;
    if (!run || caller.Milliseconds() < run->start || caller.Milliseconds() >= run->end)
        throw Refusal(404, "This shop isn't open");
    return *run;
}

// Looks in the shop of this run, so an id from another event's shop is refused. The offer is
// returned as a copy, because the configuration it is found in lives no longer than this call.
Offer OfferIn(const Caller& caller, const EventShopRun& run, std::int64_t id) {
    const auto all = caller.Configured<Shops>("eventBase.getEventConfigs").shops;
    const auto shop = all.find(std::to_string(run.shopId));
    if (shop != all.end())
        for (const Offer& offer : shop->second)
            if (offer.id == id) return offer;
    throw Refusal(404, "This isn't offered");
}

Sold Sell(Caller& caller, const EventExchangeShopsReqDto& ask) {
    constexpr std::int64_t MostAtOnce = 10'000;
    if (ask.exchangeNum < 1 || ask.exchangeNum > MostAtOnce) throw Refusal(400, "Nothing that could be exchanged");
    const EventShopRun run = OpenShop(caller, ask.eventTypeEnum);
    const Offer offer = OfferIn(caller, run, ask.exchangeId);
    // The cycle is part of the key, so each new cycle of an event counts from zero again.
    const std::string key = fmt::format("{}.{}.{}", ask.eventTypeEnum, run.cycleId, offer.id);
    const auto before = caller.Load<std::int32_t>("eventExchange", key);
    const auto count = static_cast<std::int32_t>(before + ask.exchangeNum);
    const AssetInfoDto owned = Assets::Get(caller, fmt::format("mt.{}", offer.voucherId));
    // Filled in as if nothing were sold, with the old count and the coins owned now, so that a
    // refusal can return it unchanged. The rewards are listed for the answer; nothing here grants
    // them.
    Sold sold{.currentVoucherId = offer.voucherId,
              .currentVoucher = static_cast<std::int32_t>(owned.leftInTime),
              .purchaseCount = before,
              .limitService = offer.limitService,
              .shopId = run.shopId,
              .cycleId = run.cycleId,
              .price = ask.exchangeNum * offer.voucherNum,
              .rewards = offer.rewards};
    // A maximum of 0 or less means no limit. It's all or nothing: with a maximum of 5 and 3 bought
    // before, asking for 3 makes 6 and is refused, though 2 would still fit.
    if (offer.maxExchangeNum > 0 && count > offer.maxExchangeNum)
        sold.exchangeStatus = Sold::LimitReached;
    else if (owned.leftInTime < sold.price)
        sold.exchangeStatus = Sold::TooFewVouchers;
    if (sold.exchangeStatus != Sold::Done) return sold;
    // The price is taken as a negative grant. The old count ends its reference, so each sale has
    // its own: the fourth single purchase of offer 5 in cycle 2 of pvp is eventShop.pvp.2.5.3.
    sold.voucher = Assets::Grant(caller, static_cast<int>(offer.voucherId), -sold.price,
                                 fmt::format("eventShop.{}.{}", key, before));
    sold.currentVoucher = static_cast<std::int32_t>(sold.voucher->leftInTime);
    sold.purchaseCount = count;
    caller.Store("eventExchange", count, key);
    return sold;
}
const Serve sell(EventShopApi::EventExchangeShops, Sell);

}  // namespace
}  // namespace kelvrax::server
