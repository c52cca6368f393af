// A pack with a new slime, as it is on sale now: the store sells some by themselves, the others are gift activities.
#pragma once

#include "data/player/gifts/GiftActivityVo.h"

namespace kelvrax {

struct SlimePack {
    int Slime = 0;
    std::vector<RewardsDto> Rewards;         // what the player gets now
    bool HasGifts = false;                   // beside the slime, for who is early
    std::optional<std::int64_t> GiftsUntil;  // ms
    std::string ProductId;                   // for real money
    std::optional<GiftBagVo> Bag;            // of the gift activity
    bool IsOpen = true;                      // else its activity is over, or hasn't begun
    std::string Offer;                       // its name in reports; empty: nobody counts it

    static std::optional<SlimePack> OfStore(const std::string& type);  // "IceSlimeSpecialPackage"
    static std::optional<SlimePack> OfActivity(const GiftActivityVo& activity);

    int Gems() const;  // that it costs; 0: it is for real money
    void Report(const char* action) const;
    void ReportBought() const;
};

}  // namespace kelvrax
