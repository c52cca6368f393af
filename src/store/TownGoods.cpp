/*
 * Sells the goods of the slime town's stores, from the description of an offer to the finished
 * exchange. Offer fills in limits and callbacks, and its Exchange callback runs BuyToday, which
 * checks the limits, builds the store's own record step and hands it to TownGoods::Exchange. There
 * the price is paid first, then goods, exchange record and store record are put into one Grant and
 * committed together. Statistics and deeds follow only after a successful exchange. Rows are
 * passed on by pointer through all of this, so they must outlive the offer and each purchase under
 * way.
 */
#include "store/TownGoods.h"

#include "data/player/ExchangeRecordController.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/gifts/PurchaseLimits.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/TownStores.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/town/CrystalStoreController.h"
#include "data/player/town/SlimeTownService.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/store/DataSlimeTownStore.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

struct Currency {
    std::string_view code;  // as the tables have it
    int material;
    const char* name;  // for the statistics
};
// The order doesn't matter, as the code is searched for. An empty name means that the statistics
// get an empty purchase type for that currency.
constexpr Currency Currencies[] = {{"ZS", EnumMaterial::gem, "gem"},
                                   {"SJZX", EnumMaterial::HeartofCrystal, "heart_of_crystal"},
                                   {"POINT", EnumMaterial::LeaguePoint, ""},
                                   {"AD", EnumMaterial::AdToken, ""}};

const Currency& CurrencyOf(const DRSlimeTownStore& row) {
    const auto found = std::ranges::find(Currencies, row.CurrencyType, &Currency::code);
    // A code missing from the table throws. Exchange looks the currency up before it takes
    // payment, so such a row fails before anything is paid.
    if (found == std::end(Currencies)) throw std::runtime_error("Nobody knows the currency " + row.CurrencyType);
    return *found;
}
std::int64_t PriceOf(const DRSlimeTownStore& row) {
    return static_cast<std::int64_t>(row.CurrentPrice);
}
std::string GoodsName(const DRSlimeTownStore& row) {
    const MaterialsData* material = GetData<DataMaterials>().GetMaterial(row.MaterialId);
    // A material missing from the table gives an empty name instead of an error, since the name is
    // used for reports only.
    return material ? material->Name : "";
}

// All that the crystal store offers, in one text
std::string GetCrystalStoreItemInfoStr() {
    std::string items;
    // Entries are joined by a slash that is put before each but the first. Five of "a" for 20 gems
    // and one of "b" for 3 hearts give "a:5:gem:20/b:1:heart_of_crystal:3".
    for (const DRSlimeTownStore* row : GetData<DataSlimeTownStore>().OfStore("CrystalStore"))
        if (row->BindScript == "CrystalItem")
            items += fmt::format("{}{}:{}:{}:{}", items.empty() ? "" : "/", ReportText::Name(GoodsName(*row)), row->Num,
                                 CurrencyOf(*row).name, row->CurrentPrice);
    return items;
}

void ReportBought(const DRSlimeTownStore& row, int count) {
    // The event's value is the price of a single exchange, while the shop action below gets the
    // sum: three at 20 each are reported as 20 and as 60.
    ReportEvent("village_tower_crystal_store", {{"lvl", SlimeTownService::GetBuilding(SlimeTownId::CrystalVein).TownLv},
                                                {"items", GetCrystalStoreItemInfoStr()},
                                                {"item_id", ReportText::Name(GoodsName(row))},
                                                {"purch_type", CurrencyOf(row).name},
                                                {"value", PriceOf(row)},
                                                {"refresh_time", ServerTimeComponent::GetTimeLeft()}});
    const ShopEnum shop = row.AFContentType == "PointsStore" ? ShopEnum::LeagueShop : ShopEnum::CrystalShop;
    ShopController::shop_action_buy(shop, {}, AppMetricaDataManager::getPropNameStr(row.MaterialId), row.CurrencyType,
                                    static_cast<double>(PriceOf(row) * count));
}

Task<TownGoods::Goods> BuyToday(const DRSlimeTownStore* row, int count) {
    const LimitedItem item = LimitedItem::Today(GiftBagEnum::SlimeTownStore, row->Id);
    auto answer = PurchaseLimits::Allowed;
    // Rows without LimitService skip the question and keep the answer Allowed. The count of what
    // is left is still checked below for both kinds.
    if (row->LimitService) answer = co_await PurchaseLimits::CheckPurchase(item, count);
    if (answer == PurchaseLimits::NoAnswer) {
        ShowNoAnswer();
        co_return std::nullopt;
    }
    // Where GetLeft has no number there is no limit: value_or(count) makes the comparison count <
    // count, which is false. With 2 left and 3 wanted it is 2 < 3, and the purchase is refused
    // before any payment.
    if (answer == PurchaseLimits::Reached || CrystalStoreController::GetLeft(*row).value_or(count) < count) {
        ShowTip("Cannot purchase this product any more.");
        co_return std::nullopt;
    }
    const bool isLeague = row->AFContentType == "PointsStore";
    // Row 7 gives "point.store.id.7" in the league's store and "crystal.store.id.7" otherwise.
    const std::string code = fmt::format("{}.store.id.{}", isLeague ? "point" : "crystal", row->Id);
    // Only prepared here; Exchange puts it into the Grant after payment. Both stores count the
    // exchange, but just the crystal store's purchases add a CrystalStoreRecord.
    const auto record = [row, count, isLeague] {
        CrystalStoreController::UpdateCrystalStoreExchange(*row, count);
        if (isLeague) return;
        auto bought = TownGoods::Remember<CrystalStoreRecord>(*row);
        bought.RechargeNum = count;
        Collection<CrystalStoreRecord>::Add(std::move(bought));
    };
    auto given = co_await TownGoods::Exchange(row, count, code, record);
    if (!given) co_return std::nullopt;
    Did(Deed::CrystalShop, count);
    ReportBought(*row, count);
    co_return std::move(given);
}

}  // namespace

ExchangeOffer TownGoods::Describe(const DRSlimeTownStore& row) {
    return {.Goods = RewardUtil::GetMaterialReward(row.MaterialId, row.Num),
            .Voucher = CurrencyOf(row).material,
            .Price = PriceOf(row)};
}

Task<TownGoods::Goods> TownGoods::Exchange(const DRSlimeTownStore* row, int count, std::string code,
                                           std::function<void()> record) {
    // Looks up the currency and pays before it builds the Grant. Without payment it tells the
    // player and returns none, and `record` is never handed on.
    const Currency& currency = CurrencyOf(*row);
    const bool isLeague = row->AFContentType == "PointsStore";
    const AppMetricaDataDto from{"buy", isLeague ? "league_window" : "slime_town_window",
                                 isLeague ? "league_points_shop" : "slime_town", GoodsName(*row), "material"};
    auto paid = co_await Wallet::Pay(currency.material, PriceOf(*row) * count, from);
    if (!paid) {
        TellUnpaid(paid);
        co_return std::nullopt;
    }
    // Num is widened to 64 bits before it is multiplied, so a large count can't overflow an int.
    const std::vector goods{RewardUtil::GetMaterialReward(row->MaterialId, std::int64_t{row->Num} * count)};
    // The payment moves into the Grant, so `paid` must not be used below. The Grant gets a code
    // made from `code`, the exchange record the plain one.
    Grant grant(std::move(paid), RewardUtil::GetUniqCode(code));
    grant.Add(goods);
    if (const auto spent = ExchangeRecordController::GetExchangeRecordReqDtoByCurrencyType(
            code, row->CurrencyType, PriceOf(*row) * count, goods))
        grant.Exchange(*spent);
    // Must come before Commit, which is what carries out the store's record along with the goods.
    grant.With(std::move(record));
    co_return grant.Commit();
}

ExchangeOffer TownGoods::Offer(const DRSlimeTownStore& row, std::function<void()> exchanged) {
    constexpr int AtOnce = 100;
    ExchangeOffer offer = Describe(row);
    offer.Limit = CrystalStoreController::GetMaxPurchNum(row);
    // With 3 left the player may take 3; without a limit, 100 at a time.
    offer.Most = CrystalStoreController::GetLeft(row).value_or(AtOnce);
    offer.SoldOut = "Come Back Tomorrow";
    // Keeps the row's address, not a copy, as BuyToday works on the pointer across its waits.
    offer.Exchange = [row = &row](int count) { return BuyToday(row, count); };
    offer.Exchanged = std::move(exchanged);
    offer.Confirm = EnumUIForm::MaterialsDetailInfo;
    // Of the vouchers, only hearts of crystal get this way to the form that sells them; for the
    // others Short stays unset.
    if (offer.Voucher == EnumMaterial::HeartofCrystal) offer.Short = [] { OpenUIForm(EnumUIForm::PurchaseCrystal); };
    return offer;
}

}  // namespace kelvrax
