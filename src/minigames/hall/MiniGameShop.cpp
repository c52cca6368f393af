/*
 * Gives out the gifts of the games, paid, free or for an advert, and their goods for coins, and
 * records how many were taken. Paid gifts come in through the registered goods, daily ones through
 * GetDailyGift and coin goods through coinTrade. Each puts the goods and the change of its record
 * into the same Grant. Purchases are not wiped when a day or run ends: Counts makes readers ignore
 * the old ones, and Renew removes them with the next purchase.
 */
#include "minigames/hall/MiniGameShop.h"

#include <list>

#include "data/player/Dots.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/materials/ServerTook.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"
#include "framework/text/StringUtility.h"
#include "heroes/slimes/SlimeReport.h"
#include "minigames/hall/MiniGameController.h"
#include "net/minigames/MiniGameShopApi.h"
#include "store/AppLovinUtility.h"
#include "store/DeliverGoodsUtility.h"
#include "store/MyIAPManager.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

using Gift = MiniGameShop::Gift;
using Rewards = std::vector<RewardsDto>;

// ---- what was bought

struct IslandShopRefreshTimeData : StoredRecord {  // what was counted before says nothing any more
    // The name under which the records are stored; under another one the existing ones would not
    // be found.
    static constexpr const char* Stored = "Vantor_IslandShopRefreshTimeData";
    std::string MiniGameType;
    // Untouched, both are at the start of 1970, which is not today, so the first purchase of a
    // daily special renews.
    DateTime LastRefreshDailyTime{}, LastRefreshWeeklyTime{};
    FIELDS_AFTER(StoredRecord, MiniGameType, LastRefreshDailyTime, LastRefreshWeeklyTime)
};
using Refreshes = Records<&IslandShopRefreshTimeData::MiniGameType>;

struct IslandShopNumData : StoredRecord {
    static constexpr const char* Stored = "Vantor_IslandShopNumData";
    // StoreId is the key, and BuyNum counts since the last Renew.
    std::int32_t StoreId = 0, BuyNum = 0;
    FIELDS_AFTER(StoredRecord, StoreId, BuyNum)
};
using Purchases = Records<&IslandShopNumData::StoreId>;

struct IslandShopPurchaseData : StoredRecord {
    static constexpr const char* Stored = "Vantor_IslandShopPurchaseData";
    // A time of 0 means never taken, which is long ago for IsToday.
    std::int64_t ShopId = 0, PurchaseTime = 0;  // ms
    FIELDS_AFTER(StoredRecord, ShopId, PurchaseTime)
};
using DailyClaims = Records<&IslandShopPurchaseData::ShopId>;

struct IslandExchangeData : StoredRecord {
    static constexpr const char* Stored = "Vantor_IslandExchangeData";
    std::int64_t ShopId = 0;
    // The total so far for an offer. Renew doesn't touch it.
    std::int32_t ExchangeNum = 0;
    FIELDS_AFTER(StoredRecord, ShopId, ExchangeNum)
};
using ExchangedCoins = Records<&IslandExchangeData::ShopId>;

bool IsToday(DateTime moment) {
    // Whole days by the server's date: something from 23:59 is no longer today two minutes later.
    return std::chrono::floor<std::chrono::days>(moment) == ServerTimeComponent::GetServerDate();
}

// A clock that was ahead may have left the date of a later one.
bool IsOfThisRun(const MiniGame& game, DateTime day) {
    const EventRun run = game.Run();
    const DateTime start{std::chrono::milliseconds(run.start)};
    // A run without phases has no upper bound.
    const bool isLater = !run.phases.empty() && day >= DateTime{std::chrono::milliseconds(run.phases.back().end)};
    // The start is cut to its day because Renew stores dates without a time. For a run that begins
    // at 10:00, a purchase on that day is stored as 00:00 and must still count.
    return day >= std::chrono::floor<std::chrono::days>(start) && !isLater;
}

bool Counts(const MiniGame& game, std::string_view type) {
    const IslandShopRefreshTimeData& last = Refreshes::Find(game.name);
    // Only DailySpecial goes by the day. Every other type lasts for the run, although its date is
    // called weekly.
    return type == MiniGameShop::DailySpecial ? IsToday(last.LastRefreshDailyTime)
                                              : IsOfThisRun(game, last.LastRefreshWeeklyTime);
}

// A new day or run begins with its first purchase.
void Renew(const MiniGame& game, std::string_view type) {
    // A second purchase in the same day or run ends here, else it would wipe the first.
    if (Counts(game, type)) return;
    // Takes the counts of the whole type, as they share one date. If only the date were set, those
    // of yesterday would count again: with 3 bought then and 1 now, the result must be 1.
    for (const Gift gift : MiniGameShop::Gifts(game, type)) Purchases::Remove(gift->StoreId);
    Refreshes::Change(game.name, [type](IslandShopRefreshTimeData& last) {
        (type == MiniGameShop::DailySpecial ? last.LastRefreshDailyTime : last.LastRefreshWeeklyTime) =
            ServerTimeComponent::GetServerDate();
    });
}

// ---- gifts

AppMetricaDataDto Metrica(Gift gift) {
    // A gift of a game named Golf comes from "golf_window" and "golf_monopoly_shop".
    const std::string game = StringUtility::CamelCaseToUnderlineSnakeCase(gift->MiniGameEnum);
    return {.Action = "ad",
            .Screen = game + "_window",
            .Source = game + "_monopoly_shop",
            .ItemId = std::to_string(gift->Id),
            .Type = "material"};
}

// The island's adverts are known by an older name.
AppMetricaDataDto AdvertOf(Gift gift) {
    AppMetricaDataDto advert = Metrica(gift);
    advert.ItemId.clear();
    if (gift->MiniGameEnum == "Island") advert.Source = "Island_monopoly_shop";
    return advert;
}

void Report(Gift gift, std::string_view currency, const std::string& price) {
    ShopController::shop_action_buy(gift->MiniGameEnum, ShopTabEnum::EventPackShop,
                                    fmt::format("{}_{}", gift->Type, gift->Id),
                                    ShopController::GetPriceItem(currency, price));
}

Rewards GiveDaily(Gift gift) {
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    Grant grant(Metrica(gift), RewardUtil::GetUniqCode(fmt::format("{}Shop_{}", gift->MiniGameEnum, gift->Id)));
    grant.Add(RewardUtil::Read(gift->GoodsInfo));
    grant.With([gift, now] {
        // Checked again as part of the grant, so that of two claims on one day the second fails
        // instead of recording another gift.
        if (!MiniGameShop::CanGetDailyGifts(gift)) throw std::runtime_error("This gift was taken today");
        DailyClaims::Change(gift->Id, [now](IslandShopPurchaseData& claim) { claim.PurchaseTime = now; });
    });
    return grant.Commit();
}

// Also what comes by mail.
void GiveGift(const PaidGoods& goods) {
    const Gift gift = GetData<DataMiniGameStoreLoader>().GetMiniGameStoreInfoByStoreId(goods.row.Id);
    // Without a row there is neither a game nor goods to give, so the order fails here.
    if (!gift) throw std::runtime_error(fmt::format("No mini-game sells {}", goods.row.Id));
    // A gift that brings its own source keeps it. The code holds the order, so two purchases of
    // the same gift differ: "GolfShop_12_A7" for gift 12 and order A7.
    Grant grant(goods.gift.value_or(Metrica(gift)),
                fmt::format("{}Shop_{}_{}", gift->MiniGameEnum, gift->Id, goods.orderId));
    grant.Add(RewardUtil::Read(gift->GoodsInfo));
    grant.With([gift] {
        // Renew has to come before the count, or it would remove the purchase just added.
        Renew(MiniGame::Get(gift->MiniGameEnum), gift->Type);
        Purchases::Change(gift->StoreId, [](IslandShopNumData& bought) { ++bought.BuyNum; });
    });
    const IAPSkuItem* product = MyIAPManager::GetProduct(goods.row.Id);
    // Goods that came as a gift are shown, but not reported as a sale.
    const bool isPaid = !goods.gift;
    // Commit runs at once, while the captures are built; the report and the window wait until the
    // data is stored. All is captured by value, as this function has returned by then.
    DBComponent::AfterCommit([=, price = product ? product->formatPrice : "", given = grant.Commit()] {
        if (isPaid) Report(gift, "real", price);
        ShowRewards(given);
    });
}
// What was bought on an earlier day or in an earlier run no longer counts.
void TakeGift(const PaidGoods& goods) {
    const Gift gift = GetData<DataMiniGameStoreLoader>().GetMiniGameStoreInfoByStoreId(goods.row.Id);
    const std::int64_t paid = OrderDataManager::GetOrderRecord(goods.orderId)->RechargeTime;
    // An order's time is in seconds, unlike the milliseconds of the records here.
    const DateTime bought = DateTimeUtility::FromUnixTimeSeconds(paid);
    const bool isDaily = gift && gift->Type == MiniGameShop::DailySpecial;
    // A daily special from yesterday is left alone, since its count was dropped or is ignored
    // already.
    if (!gift || !(isDaily ? IsToday(bought) : IsOfThisRun(MiniGame::Get(gift->MiniGameEnum), bought))) return;
    // The id of the row is the StoreId by which the gift was found. The count stops at 0.
    Purchases::Change(goods.row.Id, [](IslandShopNumData& bought) { bought.BuyNum = std::max(bought.BuyNum - 1, 0); });
}
bool IsGiftOnSale(const StoreData& row) {
    const Gift gift = GetData<DataMiniGameStoreLoader>().GetMiniGameStoreInfoByStoreId(row.Id);
    // Ends with the open phase: in the late time gifts are no longer on sale, while coins may
    // still be spent.
    return gift && MiniGame::Get(gift->MiniGameEnum).Run().Now() == EventRun::Open;
}
// All four shops share these functions; the game follows from the gift's row.
REGISTER_GOODS(IslandShop, GiveGift, TakeGift, nullptr, IsGiftOnSale);
REGISTER_GOODS(GolfShop, GiveGift, TakeGift, nullptr, IsGiftOnSale);
REGISTER_GOODS(BingoShop, GiveGift, TakeGift, nullptr, IsGiftOnSale);
REGISTER_GOODS(DragonShop, GiveGift, TakeGift, nullptr, IsGiftOnSale);

const std::list<Dot> giftDots = [] {
    std::list<Dot> all;
    // Each dot keeps a reference to its game, so the games must live as long as the dots.
    for (const MiniGame& game : MiniGame::All())
        all.emplace_back(game.DotName("shop"), [&game] {
            return game.Run().Now() == EventRun::Open && MiniGameShop::CanGetDailyGiftsByEnum(game);
        });
    return all;
}();

// ---- goods for coins

void TakeCoinGoods(const ExchangeShopsReqDto& ask, const MiniGameExchangeDto& answer, Grant& grant) {
    // A refusal leaves the grant empty and the records as they were.
    if (answer.exchangeStatus != MiniGameExchangeDto::Done) return;
    // The answer names a coin and no game, so the game is the one that uses this coin. An unknown
    // coin is reported as "mini_game".
    const auto paid = std::ranges::find(MiniGame::All(), answer.voucherId, &MiniGame::coin);
    const std::string game =
        paid == MiniGame::All().end() ? "mini_game" : StringUtility::CamelCaseToUnderlineSnakeCase(paid->name);
    const std::string goods = std::to_string(answer.materialId), window = game + "_window";
    grant.ComesFrom({"exchange", window, game + "_exchange_shop", goods, "material"});
    grant.Add({TowerSkinApi::OrShards(RewardUtil::GetMaterialReward(answer.materialId, answer.materialNum))});
    grant.With([=] {
        ExchangedCoins::Change(ask.shopId, [&](IslandExchangeData& data) {
            // With 5 stored, a late answer that says 4 leaves 5.
            data.ExchangeNum = std::max(data.ExchangeNum, answer.purchaseCount);  // an earlier one may be told late
        });
        ServerTook(answer.voucherId, answer.price, answer.voucher,
                   {"buy", window, game + "_game_shop", AppMetricaDataManager::getPropNameStr(answer.materialId),
                    game + "_coin"});
    });
}
const Trade coinTrade(MiniGameApi::ExchangeShops, TakeCoinGoods);

// The offer is a copy, because the task goes on after the call that started it. The result is
// empty for everything but a finished exchange.
Task<std::optional<Rewards>> ExchangeCoins(const MiniGame* game, ExchangeShopInfoDto offer, int count) {
    const ExchangeShopsReqDto ask{offer.id, count};
    // Coins just earned are sent first, since the server decides by its own count and might refuse
    // for too few.
    co_await MaterialSync::Instance().SendGains(game->coin);
    const auto exchanged = co_await coinTrade(ask);
    if (!exchanged) {
        ShowNoAnswer("Network Anomaly");
        co_return std::nullopt;
    }
    if (exchanged->exchangeStatus != MiniGameExchangeDto::Done) {
        const int refused = exchanged->exchangeStatus;
        // Sold out and too few coins are told to the player; a wrong offer goes to the log only.
        if (refused == MiniGameExchangeDto::SoldOut) ShowTip("Cannot purchase this product any more.");
        if (refused == MiniGameExchangeDto::TooFewCoins) TellMissing(game->coin);
        if (refused == MiniGameExchangeDto::WrongOffer) engine::Log::Error("兑换商品失败，商品配置异常");
        co_return std::nullopt;
    }
    const std::string coin = StringUtility::CamelCaseToUnderlineSnakeCase(game->name) + "_coin";
    ShopController::shop_action_buy(game->name, ShopTabEnum::EventShop, fmt::format("{}_id_{}", game->name, offer.id),
                                    ShopController::GetPriceItem(coin, std::to_string(exchanged->price)));
    // Of the rewards only slimes have a report of their own, and only those found by their id.
    for (const RewardsDto& reward : exchanged.Rewards)
        if (const auto* slime =
                reward.PropCategory == "Slime" ? MemberDataManager::GetTowerInfoById(reward.Id()) : nullptr)
            ReportSlime(*slime, {"get", 1, coin.c_str(), exchanged->price});
    co_return exchanged.Rewards;
}

}  // namespace

std::vector<Gift> MiniGameShop::Gifts(const MiniGame& game, std::string_view type) {
    return GetData<DataMiniGameStoreLoader>().GetMiniGameStoreInfoByType(game.name, type);
}

bool MiniGameShop::CanGetDailyGifts(Gift gift) {
    return !IsToday(DateTime(std::chrono::milliseconds(DailyClaims::Find(gift->Id).PurchaseTime)));
}

bool MiniGameShop::CanGetDailyGiftsByEnum(const MiniGame& game) {
    // Looks at the Daily type alone. A DailySpecial is bought, and counted in Purchases.
    return std::ranges::any_of(Gifts(game, Daily), CanGetDailyGifts);
}

Task<> MiniGameShop::GetDailyGift(Gift gift) {
    const MiniGame& game = MiniGame::Get(gift->MiniGameEnum);
    // Asked before the advert, so that nobody watches one for a gift that is over.
    if (!MiniGameController::CheckInCycleAndVip(game)) co_return ShowTip(game.giftsOver);
    const bool isForAdvert = gift->CurrencyType == "AD";
    if (isForAdvert) {
        const bool earned = co_await AppLovinUtility::PlayRewardAds(gift->MiniGameEnum, AdvertOf(gift));
        // An advert that earned nothing ends here without a word, and the gift can still be taken.
        if (!earned) co_return;
    }
    // Comes after the advert, during which the gift may have been taken or the day have changed.
    if (!CanGetDailyGifts(gift)) co_return ShowTip("Reward has been claimed!");
    Report(gift, isForAdvert ? "ad" : "free", "");
    ShowRewards(GiveDaily(gift));
}

int MiniGameShop::Bought(Gift gift) {
    // A count from an earlier day or run reads as 0, and stays stored until the next purchase.
    return Counts(MiniGame::Get(gift->MiniGameEnum), gift->Type) ? Purchases::Find(gift->StoreId).BuyNum : 0;
}

std::vector<ExchangeOffer> MiniGameShop::Offers(const MiniGame& game, std::function<void()> exchanged) {
    std::vector<ExchangeOffer> offers;
    const MiniGameDetailInfoResp* config = game.Config();
    if (!config) return offers;
    for (const ExchangeShopInfoDto& offer : config->exchangeShops) {
        const DRMaterials* material = GetData<DataMaterials>().GetMaterial(offer.materialId);
        // Materials that the tables don't have or that are not on offer are left out of the list.
        if (!material || !TowerSkinApi::IsOffered(*material)) continue;
        const int limit = offer.maxExchangeNum;
        std::optional<int> most;
        // With a limit of 5 and 3 exchanged, 2 are left, and never less than 0. Without a limit
        // most stays empty.
        if (limit > 0) most = std::max(limit - ExchangedCoins::Find(offer.id).ExchangeNum, 0);
        // At most one of these at a time: no limit and 4 left both become 1, while 0 stays 0.
        if (material->Type == "SlimeGift") most = std::min(most.value_or(1), 1);
        // The offer is copied into Exchange, since it may be called long after this config was
        // read. The game is only referred to and must outlive the offers.
        offers.push_back({.Goods = RewardUtil::GetMaterialReward(offer.materialId, offer.materialNum),
                          .Voucher = game.coin,
                          .Price = offer.voucherMaterialNum,
                          .Most = most,
                          .Limit = limit,
                          .Exchange = [&game, offer](int count) { return ExchangeCoins(&game, offer, count); },
                          .Exchanged = exchanged,
                          .Confirm = MiniGame::Id(game.forms.exchange)});
    }
    return offers;
}

}  // namespace kelvrax
