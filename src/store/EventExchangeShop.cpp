#include "store/EventExchangeShop.h"

#include "data/player/Records.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/ServerTook.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/app/Session.h"
#include "ui/Ask.h"

namespace kelvrax {
namespace {

using Goods = std::vector<RewardsDto>;
using Detail = EventExchangeShopDetailDto;

struct EventExchangeData : StoredRecord {
    static constexpr const char* Stored = "Vantor_EventExchangeData";
    std::int64_t ExchangeId = 0, ShopId = 0;
    std::string EventExchangeType;
    std::int32_t ExchangeNum = 0;
    std::int32_t StartDate = 0;  // of the run, 20260504
    std::int64_t CycleID = 0, StartTime = 0, EndTime = 0;
    FIELDS_AFTER(StoredRecord, ExchangeId, ShopId, EventExchangeType, ExchangeNum, StartDate, CycleID, StartTime,
                 EndTime)
};
using Bought = Records<&EventExchangeData::ExchangeId>;

// What is offered in each run, as long as the player is signed in.
struct KnownShops : engine::Singleton<KnownShops> {
    std::map<std::pair<std::string, std::int64_t>, std::vector<Detail>> offers;
};

int DayNumber(std::int64_t milliseconds) {
    const std::chrono::sys_time<std::chrono::milliseconds> moment{std::chrono::milliseconds(milliseconds)};
    const std::chrono::year_month_day day{std::chrono::floor<std::chrono::days>(moment)};
    return static_cast<int>(day.year()) * 10'000 + static_cast<int>(static_cast<unsigned>(day.month())) * 100 +
           static_cast<int>(static_cast<unsigned>(day.day()));
}

int BoughtIn(std::int64_t offer, std::int64_t start) {
    const EventExchangeData bought = Bought::Find(offer);
    return bought.StartTime == start ? bought.ExchangeNum : 0;
}

Goods GoodsIn(const std::string& rewards, std::int64_t count) {
    Goods goods = RewardUtil::coverReward(rewards);
    goods.resize(std::min<std::size_t>(goods.size(), 1));
    for (RewardsDto& reward : goods) reward.SetCount(reward.GetCount() * count);
    return goods;
}

void TakeExchanged(const EventExchangeShopsReqDto& ask, const EventExchangeShopsRespDto& answer, Grant& grant) {
    if (answer.exchangeStatus != EventExchangeShopsRespDto::Done) return;
    Goods goods = GoodsIn(answer.rewards, ask.exchangeNum);
    for (RewardsDto& one : goods) one = TowerSkinApi::OrShards(one);
    grant.Add(goods);
    grant.With([=] {
        Bought::Change(ask.exchangeId, [&](EventExchangeData& bought) {
            bought.ShopId = answer.shopId;
            bought.EventExchangeType = ask.eventTypeEnum;
            bought.ExchangeNum = answer.purchaseCount;
            bought.StartDate = DayNumber(ask.startTime);
            bought.StartTime = ask.startTime;
            bought.EndTime = ask.endTime;
        });
        ServerTook(static_cast<int>(answer.currentVoucherId), answer.price, answer.voucher.value_or(AssetInfoDto()),
                   {"buy", "event_window", "event_exchange_shop", MaterialDataManager::GetRewardStr(goods),
                    ReportText::Name(ask.eventTypeEnum) + "_coin"});
    });
}
const Trade eventTrade(EventShopApi::EventExchangeShops, TakeExchanged,
                       {.Action = "exchange", .Screen = "event_window", .Source = "event_exchange_shop"});

// Of seasonal events; the others report what happens in their shops by themselves.
void ReportExchange(const EventExchangeShopsReqDto& ask, std::int64_t price) {
    const bool isChristmas = ask.eventTypeEnum == "Christmas";
    if (!isChristmas && ask.eventTypeEnum != "RelicSummon") return;
    const std::string coin = ReportText::Name(ask.eventTypeEnum) + "_coin";
    ShopController::shop_action_buy(isChristmas ? ShopEnum::ChristmasShop : ShopEnum::RelicSummon,
                                    ShopTabEnum::EventShop, fmt::format("{}_id_{}", coin, ask.exchangeId), coin,
                                    static_cast<double>(price));
}

Task<std::optional<Goods>> ExchangeVouchers(EventExchangeShopsReqDto ask, int count) {
    ask.exchangeNum = count;
    const auto exchanged = co_await eventTrade(ask);
    if (exchanged && exchanged->exchangeStatus == EventExchangeShopsRespDto::Done) {
        ReportExchange(ask, exchanged->price);
        co_return exchanged.Rewards;
    }
    ShowTip(!exchanged ? "Network Anomaly"
            : exchanged->exchangeStatus == EventExchangeShopsRespDto::LimitReached
                ? "Cannot purchase this product any more."
                : "Not Enough Materials");
    co_return std::nullopt;
}

}  // namespace

Task<bool> EventExchangeShop::Load(Run run) {
    const std::pair key(run.type, run.cycleId);
    if (KnownShops::Instance().offers.contains(key)) co_return true;
    const EventShopApi::Shop ask{run.shopId};
    const auto offers = co_await Ask(EventShopApi::GetPvpExchangeShopData(ask));
    if (!offers) co_return false;
    auto& known = KnownShops::Instance().offers[key];
    known = *offers;
    std::ranges::stable_sort(known, {}, &Detail::sequence);
    co_return true;
}

std::vector<ExchangeOffer> EventExchangeShop::Offers(const Run& run, EnumUIForm confirm,
                                                     std::function<void()> exchanged) {
    std::vector<ExchangeOffer> offers;
    const auto& known = KnownShops::Instance().offers;
    const auto shop = known.find({run.type, run.cycleId});
    if (shop == known.end()) return offers;  // it isn't loaded yet
    for (const Detail& offer : shop->second) {
        const Goods goods = GoodsIn(offer.rewards, 1);
        if (goods.empty()) continue;
        const bool isMaterial = goods.front().PropCategory == "Material";
        const DRMaterials* material = isMaterial ? GetData<DataMaterials>().GetMaterial(goods.front().Id()) : nullptr;
        if (material && !TowerSkinApi::IsOffered(*material)) continue;
        const EventExchangeShopsReqDto ask{
            .exchangeId = offer.id, .startTime = run.start, .endTime = run.end, .eventTypeEnum = run.type};
        const int limit = offer.maxExchangeNum;
        offers.push_back(
            {.Goods = goods.front(),
             .Voucher = static_cast<int>(offer.voucherId),
             .Price = offer.voucherNum,
             .Most = limit > 0 ? std::optional(std::max(limit - BoughtIn(offer.id, run.start), 0)) : std::nullopt,
             .Limit = limit,
             .Exchange = [ask](int count) { return ExchangeVouchers(ask, count); },
             .Exchanged = exchanged,
             .Confirm = confirm});
    }
    return offers;
}

}  // namespace kelvrax
