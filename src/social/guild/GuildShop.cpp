// Goods for guild coins. Prices, limits and the levels that open them are the server's.
#include "data/player/MemberInfo.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "framework/ServerTimeComponent.h"
#include "framework/text/NumberUtil.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "heroes/slimes/SlimeSource.h"
#include "social/guild/GuildReports.h"
#include "store/GiftBagController.h"
#include "ui/Ask.h"
#include "ui/Form.h"
#include "ui/items/ExchangeItem.h"
#include "ui/people/Faces.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Turns the server's answer into what the player receives. The answer gives the amount for one
// purchase, so 5 pieces bought 3 times grant 15.
void GuildGoodsBought(const GuildShopReqDto& ask, const GuildShopPurchaseResp& answer, Grant& grant) {
    grant.Add(answer.materialId, answer.materialNum * ask.PurchaseCount);
    // The answer is held by reference, so this step must run while it still exists. The coin count
    // is set to the server's balance, not reduced by a price worked out here, and the event makes
    // an open shop load its goods again.
    grant.With([&answer] {
        if (answer.coins) MaterialDataManager::SetMaterialCount(EnumMaterial::GuildCoin, *answer.coins);
        GuildControl::KeepDataVersionKey(answer.dataVersionKey);
        Fire(UpdateGuildShopItemPriceEventArgs{answer});
    });
}
const Trade buy(GuildApi::PurchaseShopItem, GuildGoodsBought,
                {"buy", "guild_window", "guild_shop", "guild_shop", "material"});

// Gives the rewards, or nothing when the purchase was stopped or refused. The goods are taken by
// value, since a coroutine may go on after the caller's own copy is gone.
Task<std::optional<std::vector<RewardsDto>>> BuyGuildGoods(std::int64_t id, std::vector<RewardsDto> goods, int count) {
    const bool canDraw = co_await GiftBagController::CheckShards(std::move(goods));
    if (!canDraw) co_return std::nullopt;
    // Stays until the coroutine ends and so spans the purchase and, after a refusal, the fetching
    // of the coins. It is made after CheckShards so as not to span that step.
    const NetWait wait(0.5f);
    // Discount and version key are read now and not when the goods were listed. GuildGoodsBought
    // stores the key of each answer, which the next purchase then sends.
    GuildShopReqDto ask{.ShopId = id,
                        .PurchaseCount = count,
                        .Discount = PrivilegeControl::GetDiscount(PrivilegeType::GuildShopDiscount),
                        .DataVersionKey = GuildControl::DataVersionKey()};
    // Must be read before buying: GuildGoodsBought overwrites the count with the new balance, and
    // the difference to report would be lost.
    const std::int64_t before = MaterialDataManager::GetMaterialCount(EnumMaterial::GuildCoin);
    // Awaited, so that the gains of guild coins go out ahead of the purchase that may need them.
    co_await MaterialSync::Instance().SendGains(EnumMaterial::GuildCoin);
    const auto bought = co_await buy(ask);
    if (!bought) {
        GuildControl::OnRefusal(bought.Code());
        std::vector<int> coins(1, EnumMaterial::GuildCoin);  // there may be fewer than the player sees
        co_await MaterialSync::Instance().FetchRemoteMaterial(std::move(coins));
        co_return std::nullopt;
    }
    // Reached only after a successful purchase, with the balance from the server as the new
    // amount.
    GuildReports::ChangeGuildCoins(before, bought->guildCoins, bought->materialId);
    co_return bought.Rewards;
}

class GuildShop final : public Form<> {
    UI_NODE(MaterialCounter, txtGuildCoins);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(List<ExchangeOffer>, content);
    UI_NODE(MaterialCounter, textGold);
    UI_NODE(Node, goldIcon);
    UI_NODE(MaterialCounter, textDiamond);
    UI_NODE(Node, gemIcon);
    UI_NODE(Node, imgAvatar);
    UI_NODE(Label, zhanliText);

    void OnInit() override {
        txtGuildCoins.Count(EnumMaterial::GuildCoin, txtGuildCoins.GetNode());
        textGold.Count(EnumMaterial::gold, goldIcon);
        textDiamond.Count(EnumMaterial::gem, gemIcon);
    }
    void OnOpen() override {
        ShopController::shop_action_open(ShopEnum::GuildShop, ShopTabEnum::EquipmentShop);
        // An empty list also tells Load that this is the first attempt, whose failure closes the
        // shop.
        content.Clear();
        ShowHead(imgAvatar, MyHead());
        zhanliText.SetText(NumberUtil::Short(std::nearbyint(MemberInfo::Get().FightingCapacity)));
        Run(Load());
        // A purchase changes what is left of the goods, so the list is asked for anew and not
        // patched.
        On<UpdateGuildShopItemPriceEventArgs>([this](const auto&) { Run(Load()); });
    }
    Task<> Load() {
        const auto shop = co_await Ask(GuildApi::GetShopConfigsWithPurchaseCount(GuildControl::Asked<GuildAsk::Own>()),
                                       GuildControl::OnRefusal);
        // When goods are already on show, a failed reload keeps them and the shop stays open.
        if (!shop && content.Count() == 0) Close();  // the player has been told why
        if (!shop) co_return;
        ShowReset(shop->nextResetTime);
        std::vector<ExchangeOffer> offers;
        for (const GuildShopInfoDto& goods : shop->shopList) offers.push_back(OfferOf(goods));
        content.Show(offers);
    }
    // New goods come while the shop is open.
    void ShowReset(std::int64_t at) {
        // Times are in milliseconds. A reset that isn't in the future clears the timer; set to end
        // at once, it could load again and again for as long as the server gave the same past
        // time.
        if (at <= ServerTimeComponent::GetMillisecondTimestamp()) return timerWrapper.SetEndAt(std::nullopt);
        timerWrapper.SetEndAt(at, [this] {
            Run(Load());
            return true;
        });
    }
    // Turns one line of the server's list into an offer. Locked is the text shown for a level the
    // guild hasn't reached, and is empty when the goods are open.
    static ExchangeOffer OfferOf(const GuildShopInfoDto& goods) {
        const double discount = PrivilegeControl::GetDiscount(PrivilegeType::GuildShopDiscount);
        const bool isLocked = GuildControl::GuildLevel() < goods.unlockLevel;
        const auto* material = GetData<DataMaterials>().GetMaterial(goods.materialId);
        const bool isSlime = material && material->ContainsSlime();  // of which everybody knows that there is one
        // Material and amount are joined into the text form that RewardUtil reads, such as "12&5"
        // for five of material 12. The use of front below needs at least one reward to come out of
        // it.
        const auto rewards = RewardUtil::Read(fmt::format("{}&{}", goods.materialId, goods.materialNum));
        // The discount is a factor on the price: 0.8 of 99 is 79.2, shown as 79. With a limit of
        // 10 and 3 bought, Most is 7. Slimes get a Limit of 0, while Most still holds what is
        // left. Exchange copies the id and the rewards, because the offer outlives the list it was
        // made from.
        return {.Goods = rewards.front(),
                .Voucher = EnumMaterial::GuildCoin,
                .Price = std::llrint(discount * goods.price),
                .Most = goods.limitNum - goods.purchaseCount,
                .Limit = isSlime ? 0 : goods.limitNum,
                .IsShortAtOnce = true,
                .Locked = isLocked ? fmt::format("{} Lv.{}", Texts::Get("Home/Guild"), goods.unlockLevel) : "",
                .Exchange = [id = goods.id, rewards](int count) { return BuyGuildGoods(id, rewards, count); },
                .Confirm = EnumUIForm::GuildShopItemDetail};
    }
};
REGISTER_FORM(GuildShop);

// The page of a slime that is sold here leads guild members to it.
Task<bool> OpenForSlimes() {
    // Without a guild the form is not even tried, and the answer is false.
    co_return GuildControl::GuildId() > 0 && OpenUIForm(EnumUIForm::GuildShop);
}
// Registered while the program starts, before any shop has been opened. The first function holds
// for everybody; membership is checked only on opening.
const bool isSlimeSource = engine::Registry<SlimeSource>::Add("Guild", {[] { return true; }, OpenForSlimes});

}  // namespace
}  // namespace kelvrax
