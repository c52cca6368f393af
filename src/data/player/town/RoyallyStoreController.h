// How often the royal institute's goods were exchanged, and may be: so often a day, or in one of its own weeks, which
// are counted from the moment in which it was built.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

namespace kelvrax {

struct DRSlimeTownStore;

class RoyallyStoreController {
public:
    static std::vector<const DRSlimeTownStore*> FindAllSlimeTownCollegeStore();  // that are offered to this player

    static void Renew();                                                 // for who enters: another day may have begun
    static int GetRoyallyStoreExchangeNum(const DRSlimeTownStore& row);  // in the row's day or week; else in all
    static bool IsWeeklyPurchaseLimitReached(const DRSlimeTownStore& row);
    static bool IsDailyPurchaseLimitReached(const DRSlimeTownStore& row);
    static std::int64_t GetWeeklyLimitRefreshTime();                                 // Unix seconds
    static void UpdateRoyallyStoreExchange(const DRSlimeTownStore& row, int count);  // part of what it brings
};

}  // namespace kelvrax
