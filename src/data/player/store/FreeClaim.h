// Something free that comes again: each day, or some hours after it was taken.
//   const FreeClaim draw{.key = "lucky.wheel"};                       once a day
//   const FreeClaim spin{.key = "egg", .most = 3, .advert = "Egg"};   three a day, for an advert each
//   const FreeClaim gold = FreeClaim::Of(row);                        goods of the store, after their RefreshTime
//   if (draw.Ready()) grant.With([=] { draw.Take(); });               taken together with what it brings
// Those with an advert are paid for by `co_await AppLovinUtility::Earn(spin)` first.
#pragma once

#include <cstdint>
#include <string>

namespace kelvrax {

struct StoreData;

struct FreeClaim {
    std::string key;     // the player's record of it
    int most = 1;        // how often, until it comes again
    double hours = 0;    // after the last one was taken; 0: at midnight
    std::string advert;  // where it is shown; empty: it costs nothing at all
    int goods = 0;       // the item id of the store's goods whose record keeps it, in place of a key

    static FreeClaim Of(const StoreData& row);

    bool Ready() const { return Left() > 0; }
    int Left() const;
    std::int64_t ReadyAt() const;  // ms, server time; 0: now
    void Take() const;             // throws when it isn't there, so that whatever came with it doesn't either
};

}  // namespace kelvrax
