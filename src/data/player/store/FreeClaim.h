// Goods of the store that are free once, and again the next day or some hours later.
//   const FreeClaim gold = FreeClaim::Of(row);
//   if (gold.Ready()) grant.With([=] { gold.Take(); });  // taken together with what it brings
#pragma once

#include <cstdint>

namespace kelvrax {

struct StoreData;

struct FreeClaim {
    double hours = 0;  // after it was taken; 0: at midnight
    int goods = 0;     // the item id of the goods, whose record keeps it

    static FreeClaim Of(const StoreData& row);  // after the row's RefreshTime

    bool Ready() const { return ReadyAt() == 0; }
    std::int64_t ReadyAt() const;  // ms, server time; 0: now
    void Take() const;             // throws when it isn't there, so that whatever came with it doesn't either
};

}  // namespace kelvrax
