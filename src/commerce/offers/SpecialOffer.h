// An offer that the game itself makes, for two hours, when there is no personal one: the next of eight each time.
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "data/tables/store/DataStore.h"

namespace kelvrax {

class SpecialOffer {
public:
    static bool IsOn();
    static std::int64_t EndsAt();  // ms
    static const StoreData& Goods();
    static std::vector<RewardsDto> RewardsOf(const StoreData& goods);
    static void End();
};

}  // namespace kelvrax
