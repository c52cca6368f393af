/*
 * Reports what players open and buy in shops as "shop_action" events. The buying overloads lead
 * into one another: a numeric price is rounded and turned into text, the shop into its name, and
 * the version that takes two texts sends the event.
 */
#include "data/player/analytics/ShopController.h"

#include <cmath>

#include "data/player/analytics/ReportText.h"

namespace kelvrax {

std::string ShopController::GetShopName(std::string_view shop, Tab tab) {
    std::string name(shop);
    // The tab is appended before the conversion, so "MainShop" and "Daily" become "MainShopDaily"
    // and then "main_shop_daily".
    if (tab) name += rec::NameOf(*tab);
    return ReportText::Name(name);
}

std::string ShopController::GetPriceItem(std::string_view currencyType, std::string_view price) {
    static constexpr std::pair<std::string_view, std::string_view> words[] = {{"SJZX", "heart_of_crystal"},
                                                                              {"GOLD", "soft_currency"},
                                                                              {"ZS", "hard_currency"},
                                                                              {"AD", "ad"},
                                                                              {"POINT", "league_coin"}};
    // A code that isn't listed is kept as it is. The loop may run on after a match, since none of
    // the words equals a code.
    for (const auto& [currency, word] : words)
        if (currency == currencyType) currencyType = word;
    std::string text(currencyType);
    if (!price.empty()) text.append(":").append(price);
    return text;
}

void ShopController::shop_action_open(std::string_view shop, Tab tab) {
    // Opening sends the item and the price as empty texts, so both actions carry the same four
    // keys.
    ReportEvent("shop_action", {{"action", "open"}, {"name", GetShopName(shop, tab)}, {"item_id", ""}, {"price", ""}});
}

void ShopController::shop_action_buy(std::string_view shop, Tab tab, std::string_view itemId, std::string price) {
    ReportEvent("shop_action", {{"action", "purchase"},
                                {"name", GetShopName(shop, tab)},
                                {"item_id", ReportText::Name(itemId)},
                                {"price", std::move(price)}});
}

void ShopController::shop_action_buy(ShopEnum shop, Tab tab, std::string_view itemId, std::string_view currencyType,
                                     double price) {
    // Rounds to two decimals, so that a price like 4.989 is reported as 4.99 and not with a long
    // tail of digits.
    const double cents = std::nearbyint(price * 100) / 100;
    shop_action_buy(shop, tab, itemId, GetPriceItem(currencyType, fmt::format("{}", cents)));
}

}  // namespace kelvrax
