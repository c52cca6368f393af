// What the daily shop's page and its goods have in common.
#pragma once

#include <string>

namespace kelvrax::DailyShopPage {

inline constexpr int WeeklyShop = 16, MonthlyShop = 17;  // gift activities

void LeaveFor(const std::string& section);  // of the home's shop, to get gems or gold
void Report(const char* action, const std::string& itemId = "", const std::string& paidWith = "");

}  // namespace kelvrax::DailyShopPage
