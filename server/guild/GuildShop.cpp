// The guild's shop: prices, limits and the levels that open its goods are checked here, and coins go with the purchase.
#include "data/EnumMaterial.h"
#include "data/player/boosts/Privileges.h"
#include "server/Assets.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/TableText.h"
#include "server/guild/Guilds.h"

namespace kelvrax::server {
namespace {

constexpr const char* Bought = "guildBought";
const Restored bought(Bought);

// Kept for each goods by its id. The count holds only for the week beside it.
struct BoughtGoods {
    std::int32_t week = 0, count = 0;
    FIELDS(week, count)
};

std::string GoodsKey(const GuildShopInfoDto& goods) {
    return std::to_string(goods.id);
}

// The factor of its prices at that level of the guild, from the rows by which the game shows them.
double DiscountAt(int level) {
    for (const TableText::Row& row : TableText::Of("SettingPrivilege")) {
        // The source is compared first, so the condition is read as a number only in the guild's
        // rows. The first row that the level reaches and that holds a shop discount decides;
        // without one the factor is 1.
        if (row.at("PrivilegeSource") != "GuildPrivilege" || std::stoi(row.at("EffectiveCondition")) > level) continue;
        for (const PrivilegeData& privilege : rec::FromJson<std::vector<PrivilegeData>>(row.at("PrivilegeData")))
            if (privilege.PrivilegeType == PrivilegeType::GuildShopDiscount) return std::stod(privilege.Variable);
    }
    return 1;
}

GuildShopConfigResp Shop(Caller& caller) {
    auto shop = caller.Configured<GuildShopConfigResp>("guildShop.getShopConfigsWithPurchaseCount");
    for (GuildShopInfoDto& goods : shop.shopList) {
        const auto bought = caller.Load<BoughtGoods>(Bought, GoodsKey(goods));
        // A count from another week reads as 0, so limits start afresh without anything being
        // cleared.
        goods.purchaseCount = bought.week == Guilds::WeekOf(caller.Now()) ? bought.count : 0;
        // There is always one more of a slime: who has it gets shards.
        if (goods.materialId == EnumMaterial::SlimeJack) goods.limitNum = goods.purchaseCount + 1;
    }
    return shop;
}

GuildShopConfigResp ShowShop(Caller& caller, const GuildAsk::Own&) {
    Guilds(caller).Own();
    return Shop(caller);
}

// All checks come before the payment, and the count is stored after it, so a refusal leaves both
// coins and count as they were.
GuildShopPurchaseResp Purchase(Caller& caller, const GuildShopReqDto& ask) {
    const Guild guild = Guilds(caller).Own();
    const GuildShopConfigResp shop = Shop(caller);
    const auto goods = std::ranges::find(shop.shopList, ask.ShopId, &GuildShopInfoDto::id);
    if (goods == shop.shopList.end() || ask.PurchaseCount < 1) throw Refusal(404, "There are no such goods");
    if (guild.level < goods->unlockLevel) throw Refusal(GuildCode::NotAllowed, "The guild's level is too low");
    // With a limit of 5 and 3 bought this week, 2 more pass and 3 are refused.
    if (goods->purchaseCount + ask.PurchaseCount > goods->limitNum)
        throw Refusal(GuildCode::SoldOut, "That is sold out");

    // One piece is rounded first, then multiplied: at 0.9 a price of 33 becomes 29.7, so 30, and
    // three cost 90 and not 89.
    const auto price = std::llrint(DiscountAt(guild.level) * goods->price) * ask.PurchaseCount;
    const int week = Guilds::WeekOf(caller.Now()), count = goods->purchaseCount + ask.PurchaseCount;
    // The number bought before is part of the code, so each purchase in a week has its own: after
    // buying 2 the last part goes from 0 to 2.
    const std::string code = fmt::format("guild.shop.{}.{}.{}", week, goods->id, goods->purchaseCount);
    AssetInfoDto coins;
    try {
        coins = Assets::Grant(caller, EnumMaterial::GuildCoin, -price, code);
    } catch (const Refusal&) {
        // Whatever refusal the payment gives, the player hears that coins are lacking.
        throw Refusal(GuildCode::NotEnoughCoins, "There aren't enough guild coins");
    }
    // The week is written with the count, which replaces what an earlier week left there.
    caller.Store(Bought, BoughtGoods{week, count}, GoodsKey(*goods));
    return {.guildCoins = coins.leftInTime,
            .shopId = static_cast<std::int32_t>(goods->id),
            .materialId = goods->materialId,
            .materialNum = goods->materialNum,
            .price = goods->price,
            .purchaseCount = count,
            .limitNum = goods->limitNum,
            .coins = coins};
}

const Serve shopServing[] = {{GuildApi::GetShopConfigsWithPurchaseCount, ShowShop},
                             {GuildApi::PurchaseShopItem, Purchase}};

}  // namespace
}  // namespace kelvrax::server
