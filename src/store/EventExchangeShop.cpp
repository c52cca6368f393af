/*
 * Shows what an event's shop offers in one run and exchanges the event's vouchers for it on the
 * server. Load fetches the offers of a run into KnownShops; Offers turns them, or else the
 * configured goods, into entries whose Exchange calls ExchangeVouchers. That asks through
 * eventTrade, and TakeExchanged turns the answer into goods, a spent price and a stored record of
 * what was bought. Offers reads those records through FindBought to tell how many are left, so it
 * has to be called again after an exchange to show the new number.
 */
#include "store/EventExchangeShop.h"

#include "data/player/Collection.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/events/EventBaseDataManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/materials/ServerTook.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/app/Session.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/DateTimeUtility.h"
#include "store/GiftBagController.h"
#include "ui/Ask.h"

namespace kelvrax {
namespace {

using Goods = std::vector<RewardsDto>;
using Detail = EventExchangeShopDetailDto;

struct EventExchangeData : StoredRecord {  // for each run
    static constexpr const char* Stored = "Vantor_EventExchangeData";
    std::int64_t ExchangeId = 0, ShopId = 0;
    std::string EventExchangeType;
    std::int32_t ExchangeNum = 0;
    std::int32_t StartDate = 0;  // of the run, 20260504
    std::int64_t CycleID = 0, StartTime = 0, EndTime = 0;
    FIELDS_AFTER(StoredRecord, ExchangeId, ShopId, EventExchangeType, ExchangeNum, StartDate, CycleID, StartTime,
                 EndTime)
};
using Bought = Collection<EventExchangeData>;

// What is offered in each run, as long as the player is signed in.
struct KnownShops : engine::Singleton<KnownShops> {
    // Keyed by the type and cycle of the run. An entry is made only when the server has answered;
    // without one, Offers takes the configured goods.
    std::map<std::pair<std::string, std::int64_t>, std::vector<Detail>> offers;
};

// The UTC date as one number: 1778198400000 gives 20260508. Starts on the same UTC day count as
// the same run in the records, even if their milliseconds differ.
int DayNumber(std::int64_t milliseconds) {
    return DateTimeUtility::GetUtcYearMonthDay(DateTime(std::chrono::milliseconds(milliseconds)));
}

// Matches by offer and by the day of the start, not by type or cycle. Null: no purchase in this
// run is known here. The pointer leads into the collection, so use it before the collection
// changes.
const EventExchangeData* FindBought(std::int64_t offer, std::int64_t start) {
    for (const auto& [id, bought] : Bought::All())
        if (bought.ExchangeId == offer && bought.StartDate == DayNumber(start)) return &bought;
    return nullptr;
}

bool IsSeasonal(const std::string& type) {
    return type == "Christmas" || type == "RelicSummon";
}

void NoteBought(const EventExchangeShopsReqDto& ask, const EventExchangeShopsRespDto& answer) {
    const EventExchangeData* known = FindBought(ask.exchangeId, ask.startTime);
    // Starts from the stored record, if there is one, so that its _id and a higher count outlive
    // the overwriting below.
    EventExchangeData bought = known ? *known : EventExchangeData();
    bought.ExchangeId = ask.exchangeId;
    bought.ShopId = answer.shopId;
    bought.EventExchangeType = ask.eventTypeEnum;
    bought.ExchangeNum = std::max(bought.ExchangeNum, answer.purchaseCount);  // it may be an earlier one, told late
    bought.StartDate = DayNumber(ask.startTime);
    bought.CycleID = IsSeasonal(ask.eventTypeEnum) ? 0 : answer.cycleId;
    bought.StartTime = ask.startTime;
    bought.EndTime = ask.endTime;
    if (!known) return void(Bought::Add(bought));
    Bought::Change(known->_id, [&](EventExchangeData& stored) { stored = bought; });
}

// Only the first reward in the text counts, whatever follows it. One of 5 pieces exchanged 3 times
// gives 15; a text without rewards gives an empty list, and Offers leaves such an offer out.
Goods GoodsIn(const std::string& rewards, std::int64_t count) {
    Goods goods = RewardUtil::Read(rewards);
    goods.resize(std::min<std::size_t>(goods.size(), 1));
    for (RewardsDto& reward : goods) reward.SetCount(reward.GetCount() * count);
    return goods;
}

// The statistics know the shop of the relics, and all others by the name of the first that there was.
AppMetricaDataDto SourceOf(const std::string& type) {
    if (type == "RelicSummon") return {"exchange", "relic_Summon_window", "relic_summon_exchange_shop"};
    return {"exchange", "christmas_window", "christmas_exchange_shop"};
}

// What was bought may be forgotten here, where a wrong clock has shown another run: a refusal tells it again.
void TakeExchanged(const EventExchangeShopsReqDto& ask, const EventExchangeShopsRespDto& answer, Grant& grant) {
    if (answer.exchangeStatus == EventExchangeShopsRespDto::LimitReached)
        grant.With([ask, answer] { NoteBought(ask, answer); });
    if (answer.exchangeStatus != EventExchangeShopsRespDto::Done) return;
    Goods goods = GoodsIn(answer.rewards, ask.exchangeNum);
    AppMetricaDataDto source = SourceOf(ask.eventTypeEnum), price = source;
    // The report names the reward as the server sent it, so its name is read before OrShards may
    // put something else in its place. The price below is reported with what is really given.
    for (RewardsDto& one : goods) {
        source.ItemId = one.PropCode;
        source.Type = ReportText::Name(one.PropCategory);
        one = TowerSkinApi::OrShards(one);
    }
    grant.ComesFrom(source);
    grant.Add(goods);
    price.ItemId = MaterialDataManager::GetRewardStr(goods);
    price.Type = ReportText::Name(ask.eventTypeEnum) + "_coin";
    // Goes with the grant, so that the count and the spent vouchers are noted together with the
    // goods. Voucher and price are those of the answer, not those that the shop showed.
    grant.With([ask, answer, price] {
        NoteBought(ask, answer);
        ServerTook(static_cast<int>(answer.currentVoucherId), answer.price, answer.voucher, price);
    });
}
const Trade eventTrade(EventShopApi::EventExchangeShops, TakeExchanged);

// Of seasonal events; the others report what happens in their shops by themselves.
void ReportExchange(const EventExchangeShopsReqDto& ask, std::int64_t price) {
    if (!IsSeasonal(ask.eventTypeEnum)) return;
    const std::string coin = ReportText::Name(ask.eventTypeEnum) + "_coin";
    ShopController::shop_action_buy(ask.eventTypeEnum == "Christmas" ? ShopEnum::ChristmasShop : ShopEnum::RelicSummon,
                                    ShopTabEnum::EventShop, fmt::format("{}_id_{}", coin, ask.exchangeId), coin,
                                    static_cast<double>(price));
}

// The arguments are copies, since it goes on after waits in which the entry that began it may be
// gone.
Task<std::optional<Goods>> ExchangeVouchers(EventExchangeShopsReqDto ask, int voucher, Goods goods, int count,
                                            std::function<void()> showLeft) {
    if (ServerTimeComponent::GetMillisecondTimestamp() >= ask.endTime) {  // the server would count it for the next run
        ShowTip("The event has ended.");
        co_return std::nullopt;
    }
    // This has to come before the server is asked: once it has answered Done, the vouchers are
    // spent.
    const bool canDraw = co_await GiftBagController::CheckShards(goods);
    if (!canDraw) co_return std::nullopt;
    ask.exchangeNum = count;
    // The server decides whether the vouchers suffice, so what was gained of them goes to it
    // before the exchange.
    co_await MaterialSync::Instance().SendGains(voucher);
    const auto exchanged = co_await eventTrade(ask);
    // An answer alone is no success: the server also answers when it refuses, and only the status
    // tells which.
    if (exchanged && exchanged->exchangeStatus == EventExchangeShopsRespDto::Done) {
        ReportExchange(ask, exchanged->price);
        co_return exchanged.Rewards;
    }
    const bool isSoldOut = exchanged && exchanged->exchangeStatus == EventExchangeShopsRespDto::LimitReached;
    // The server's count has been noted by now, so the shop can be drawn anew with what is really
    // left.
    if (isSoldOut && showLeft) showLeft();
    // An answer that is neither Done nor LimitReached is told as a lack of materials.
    if (!exchanged)
        ShowNoAnswer();
    else
        ShowTip(isSoldOut ? "Cannot purchase this product any more." : "Not Enough Materials");
    co_return std::nullopt;
}

}  // namespace

Task<bool> EventExchangeShop::Load(Run run) {
    const std::pair key(run.type, run.cycleId);
    if (KnownShops::Instance().offers.contains(key)) co_return true;
    const EventShopApi::Shop ask{run.shopId};
    const auto offers = co_await Ask(EventShopApi::GetPvpExchangeShopData(ask));
    // Nothing is kept, so the next Load asks again.
    if (!offers) co_return false;
    KnownShops::Instance().offers[key] = *offers;
    StoreToShow([&run] {
        // Records of other types stay, and so do those of this type whose run began on the same
        // UTC day.
        Bought::RemoveIf([&run](const EventExchangeData& bought) {
            return bought.EventExchangeType == run.type && bought.StartDate != DayNumber(run.start);
        });
    });
    co_return true;
}

std::vector<ExchangeOffer> EventExchangeShop::Offers(const Run& run, EnumUIForm confirm,
                                                     std::function<void()> exchanged) {
    std::vector<ExchangeOffer> offers;
    const auto& known = KnownShops::Instance().offers;
    const auto shop = known.find({run.type, run.cycleId});
    std::vector<Detail> details = shop == known.end() ? EventBaseDataManager::GoodsOf(run.shopId) : shop->second;
    // Offers with the same sequence keep the order in which they came.
    std::ranges::stable_sort(details, {}, &Detail::sequence);
    for (const Detail& offer : details) {
        const Goods goods = GoodsIn(offer.rewards, 1);
        if (goods.empty()) continue;
        const bool isMaterial = goods.front().PropCategory == "Material";
        // Null for goods that are no material; these skip the check below and are offered.
        const DRMaterials* material = isMaterial ? GetData<DataMaterials>().GetMaterial(goods.front().Id()) : nullptr;
        if (material && !TowerSkinApi::IsOffered(*material)) continue;
        const EventExchangeShopsReqDto ask{
            .exchangeId = offer.id, .startTime = run.start, .endTime = run.end, .eventTypeEnum = run.type};
        const int voucher = static_cast<int>(offer.voucherId), limit = offer.maxExchangeNum;
        const EventExchangeData* bought = FindBought(offer.id, run.start);
        // With a limit of 5 and 2 bought, Most is 3; with 7 bought it is 0, not negative. A limit
        // of 0 or less means no limit, and Most stays empty.
        offers.push_back(
            {.Goods = goods.front(),
             .Voucher = voucher,
             .Price = offer.voucherNum,
             .Most = limit > 0 ? std::optional(std::max(limit - (bought ? bought->ExchangeNum : 0), 0)) : std::nullopt,
             .Limit = limit,
             .Exchange = [=](int count) { return ExchangeVouchers(ask, voucher, goods, count, exchanged); },
             .Exchanged = exchanged,
             .Confirm = confirm});
    }
    return offers;
}

}  // namespace kelvrax
