// What players open and buy in the game's shops, for the statistics:
//   ShopController::shop_action_open(ShopEnum::MainShop, ShopTabEnum::Recharge);
//   ShopController::shop_action_buy(ShopEnum::MysteryShop, ShopTabEnum::Daily, "FireStone", "ZS", 300);
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/record/Record.h"

namespace kelvrax {

NAMED_ENUM(ShopEnum, MainShop, GuildShop, MysteryShop, LeagueShop, CrystalShop, LiveOpsShops, AlchemyWorkshop,
           ChristmasShop, RelicSummon)
NAMED_ENUM(ShopTabEnum, EquipmentShop, Artifacts, Boosters, Recharge, Relic, Daily, Weekly, Monthly, EventPackShop,
           EventShop)

class ShopController {
public:
    using Tab = std::optional<ShopTabEnum>;

    static std::string GetShopName(std::string_view shop, Tab tab = {});                     // main_shop_daily
    static std::string GetPriceItem(std::string_view currencyType, std::string_view price);  // hard_currency:300

    // Shops of mini-games go by the game's name.
    static void shop_action_open(std::string_view shop, Tab tab = {});
    static void shop_action_open(ShopEnum shop, Tab tab = {}) { shop_action_open(rec::NameOf(shop), tab); }
    static void shop_action_buy(std::string_view shop, Tab tab, std::string_view itemId, std::string price);
    static void shop_action_buy(ShopEnum shop, Tab tab, std::string_view itemId, std::string price) {
        shop_action_buy(rec::NameOf(shop), tab, itemId, std::move(price));
    }
    static void shop_action_buy(ShopEnum shop, Tab tab, std::string_view itemId, std::string_view currencyType,
                                double price);
};

}  // namespace kelvrax
