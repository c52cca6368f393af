/*
 * Builds the small texts that reports carry from ids, dates and prices. Names come from the data
 * tables or the player's own slimes and pass through Name into snake case. Lists of slimes and
 * prices go through Joined, which leaves the separator to List.
 */
#include "data/player/analytics/ReportText.h"

#include <fmt/ranges.h>

#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/materials/Purchase.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/heroes/DataTower.h"
#include "framework/text/DateTimeUtility.h"

namespace kelvrax::ReportText {
namespace {

// Keeps the order and the number of the items: one whose text is empty still takes its place, so
// an unknown slime between two others shows as "arp//yulissa".
template <class T, class F>
std::string Joined(const std::vector<T>& items, F text) {
    std::vector<std::string> texts;
    for (const T& item : items) texts.push_back(text(item));
    return List(texts);
}

}  // namespace

std::string Lower(std::string_view text) {
    std::string lower(text);
    // The letter is taken as unsigned char because std::tolower is undefined for negative values
    // other than EOF.
    std::ranges::transform(lower, lower.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return lower;
}

std::string List(const std::vector<std::string>& texts) {
    return fmt::format("{}", fmt::join(texts, "/"));
}

std::string Slime(int towerId) {
    const TowerData* slime = GetData<DataTower>().GetTowerData(towerId);
    return slime ? Name(slime->NameId) : "";
}
std::string SlimeAs(int towerId, int level, int stars) {
    const TowerData* row = GetData<DataTower>().GetTowerData(towerId);
    // Without a row the rarity is empty and the id stands for the name: tower 12 at level 30 with
    // 4 stars gives "_12_30_4".
    return fmt::format("{}_{}_{}_{}", row ? Lower(row->RarityLevel) : "",
                       row ? Name(row->NameId) : std::to_string(towerId), level, stars);
}
std::string OwnSlime(int towerId) {
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(towerId);
    // A stored slime that is still locked counts as not owned.
    return slime && slime->Unlock ? SlimeAs(towerId, slime->CurrentLevel, slime->Stars()) : "";
}
std::string Slimes(const std::vector<int>& towerIds) {
    return Joined(towerIds, Slime);
}

std::string Date(std::int64_t milliseconds) {
    // The stored time is in milliseconds and the formatter takes seconds, hence the division.
    return milliseconds == 0 ? "" : DateTimeUtility::Format(milliseconds / 1000, DateTimeUtility::DateFormatter);
}
std::string Dates(std::int64_t from, std::int64_t to) {
    return from == 0 || to == 0 ? "" : Date(from) + "/" + Date(to);
}

std::string Costs(const std::vector<Price>& prices) {
    return Joined(prices, [](const Price& price) {
        return AppMetricaDataManager::getPropNameStr(price.material) + ":" + std::to_string(price.count);
    });
}

}  // namespace kelvrax::ReportText
