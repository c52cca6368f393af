/*
 * Holds the offers for medals of valor as the server last sent them and carries out exchanges
 * against them. GetExchangeShops fills the shared configuration, and Offers turns it into entries
 * for a page, each with a callback that leads to ExchangeMedals. That asks the server through
 * valorTrade, and TakeExchanged books the goods, the price and the new count from the answer. The
 * configuration has to be loaded before an exchange is booked, because the goods and the price are
 * looked up there. How often an offer was used is kept in the player's own records instead.
 */
#include "commerce/shop/ValorShopController.h"

#include "data/EnumMaterial.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/Records.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/materials/ServerTook.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "framework/StartStep.h"
#include "store/GiftBagController.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using Offer = ValorExchangeShopInfoDto;
using Rewards = std::vector<RewardsDto>;

// One record per offer, found by ShopId. ExchangeNum counts pieces and not purchases: taking three
// at once adds 3.
struct ValorExchangeData : StoredRecord {
    static constexpr const char* Stored = "Vantor_ValorExchangeData";
    std::int64_t ShopId = 0;
    std::int32_t ExchangeNum = 0;
    FIELDS_AFTER(StoredRecord, ShopId, ExchangeNum)
};
using Exchanges = Records<&ValorExchangeData::ShopId>;

struct ValorShop : engine::Singleton<ValorShop> {
    ValorExchangeShopInfoConfigDto config;
};

// The pointer leads into the shared configuration and holds only until the next answer replaces
// it. It is null for an unknown id.
const Offer* FindOffer(std::int64_t id) {
    const auto& list = ValorShop::Instance().config.list;
    const auto found = std::ranges::find(list, id, &Offer::id);
    return found == list.end() ? nullptr : &*found;
}

Rewards GoodsOfOffer(const Offer& offer, std::int64_t count) {
    Rewards goods = RewardUtil::Read(offer.materialReward);
    // Only the first reward of an offer counts. The min lets the list shrink but not grow, since a
    // plain resize to 1 would put a blank reward into an empty list.
    goods.resize(std::min<std::size_t>(goods.size(), 1));
    // A reward of 5 pieces taken 3 times becomes 15.
    for (RewardsDto& reward : goods) reward.SetCount(reward.GetCount() * count);
    return goods;
}

void TakeExchanged(const ExchangeShopsReqDto& ask, const ExchangeShopsRespDto& answer, Grant& grant) {
    if (answer.exchangeStatus != ExchangeShopsRespDto::Done) return;
    const Offer* offer = FindOffer(ask.shopId);
    // Without the offer neither goods nor price are known, so this stops before anything is added
    // to the grant.
    if (!offer) throw std::runtime_error(fmt::format("Nobody knows what offer {} brings", ask.shopId));
    Rewards goods = GoodsOfOffer(*offer, ask.exchangeNum);
    for (RewardsDto& one : goods) one = TowerSkinApi::OrShards(one);
    grant.Add(goods);
    // The price is worked out now and captured as a number, so the callback does not depend on the
    // pointer into the configuration. Three pieces at 20 medals each make 60.
    grant.With([=, price = ask.exchangeNum * offer->voucherMaterialNum] {
        Exchanges::Change(ask.shopId, [&](ValorExchangeData& data) {
            data.ExchangeNum += static_cast<std::int32_t>(ask.exchangeNum);
        });
        ServerTook(EnumMaterial::MedalOfValor, price, answer.voucher,
                   {"buy", "valor_medal_window", "valor_exchange_shop", MaterialDataManager::GetRewardStr(goods),
                    "valor_coin"});
        // Analytics hear of the exchange only once it is stored, so one that was rolled back is
        // not reported.
        DBComponent::AfterCommit([id = ask.shopId, price] {
            ShopController::shop_action_buy("LiveOpsShopsValor", {}, fmt::format("valor_id_{}", id),
                                            fmt::format("valor_coin:{}", price));
        });
    });
}
const Trade valorTrade(ValorShopApi::ExchangeShops, TakeExchanged,
                       {.Action = "exchange", .Screen = "valor_medal_window", .Source = "valor_exchange_shop"});

// Gives the rewards of a completed exchange, or nothing after telling the player why. When
// CheckShards says no, it ends before anything is sent.
Task<std::optional<Rewards>> ExchangeMedals(int offer, Rewards goods, int count) {
    const bool canDraw = co_await GiftBagController::CheckShards(std::move(goods));
    if (!canDraw) co_return std::nullopt;
    const ExchangeShopsReqDto ask{offer, count};
    // This comes before the trade because the server decides whether the medals suffice, and it
    // should know of those gained so far.
    co_await MaterialSync::Instance().SendGains(EnumMaterial::MedalOfValor);
    const auto exchanged = co_await valorTrade(ask);
    if (exchanged && exchanged->exchangeStatus == ExchangeShopsRespDto::Done) co_return exchanged.Rewards;
    // A missing answer has to be ruled out first, as the other branches read its status. Every
    // status besides Done and LimitReached is told as a lack of medals.
    if (!exchanged)
        ShowNoAnswer("Network Anomaly");
    else if (exchanged->exchangeStatus == ExchangeShopsRespDto::LimitReached)
        ShowTip("Purchase limit reached.");
    else
        TellMissing(EnumMaterial::MedalOfValor);
    co_return std::nullopt;
}

const StartStep valorShop(StartTurn::Loads, "the shop for medals of valor", ValorShopController::GetExchangeShops);

}  // namespace

Task<bool> ValorShopController::GetExchangeShops() {
    const std::string& channel = CurrentUserInfoManager::Instance().Channel;
    // An empty channel is sent as no value at all instead of as an empty text.
    const ValorShopApi::ConfigAsk ask{channel.empty() ? std::nullopt : std::optional(channel)};
    const auto config = co_await ValorShopApi::GetExchangeShopsConfig(ask);
    // A failed request leaves the earlier configuration in place.
    if (config) ValorShop::Instance().config = *config;
    co_return bool(config);
}

bool ValorShopController::BoolOpenExchangeShop() {
    return ValorShop::Instance().config.status == 1;
}

int ValorShopController::GetExchangeNumByShopId(int offerId) {
    return Exchanges::Find(offerId).ExchangeNum;
}

std::vector<ExchangeOffer> ValorShopController::Offers() {
    // Sorting a copy leaves the shared list in the server's order. The sort is stable, so offers
    // with the same sequence stay in that order too.
    std::vector<Offer> list = ValorShop::Instance().config.list;
    std::ranges::stable_sort(list, {}, &Offer::sequence);
    std::vector<ExchangeOffer> offers;
    for (const Offer& offer : list) {
        const Rewards goods = GoodsOfOffer(offer, 1);
        if (goods.empty()) continue;
        // Goods of other categories have no material row, and the two rules for materials below
        // pass them by.
        const DRMaterials* material = goods.front().PropCategory == "Material"
                                          ? GetData<DataMaterials>().GetMaterial(goods.front().Id())
                                          : nullptr;
        if (material && !TowerSkinApi::IsOffered(*material)) continue;
        const int limit = offer.maxExchangeNum;
        std::optional<int> most;
        // A limit of 0 or less means no limit and leaves this empty. With a limit of 5 and 7
        // already taken, say after the limit was lowered, it is 0 and not -2.
        if (limit > 0) most = std::max(limit - GetExchangeNumByShopId(offer.id), 0);
        // A skin can be taken once at most, even without a limit; a remainder of 0 stays 0.
        if (material && material->ContainsSlimeSkin()) most = std::min(most.value_or(1), 1);
        offers.push_back({.Goods = goods.front(),
                          .Voucher = EnumMaterial::MedalOfValor,
                          .Price = offer.voucherMaterialNum,
                          .Most = most,
                          .Limit = limit,
                          .Exchange = [id = offer.id, goods](int count) { return ExchangeMedals(id, goods, count); },
                          .Confirm = EnumUIForm::ValorExchangeConfirm});
    }
    return offers;
}

}  // namespace kelvrax
