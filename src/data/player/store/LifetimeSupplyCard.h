// The card that brings gems at once and more of them each day, for good.
#pragma once

#include "data/player/Value.h"

namespace kelvrax {

struct LifetimeSupplyCardInfo {  // times in s
    std::int32_t Status = 0;     // 1: the player has it
    std::int64_t BuySec = 0;
    std::int64_t NextSec = 0;  // when the next daily gems can be claimed
    std::int32_t Grants = 0;   // claims so far
    std::optional<std::int64_t> ExpSec;
    FIELDS(Status, BuySec, NextSec, Grants, ExpSec)
};

class LifetimeSupplyCardController {
public:
    static constexpr int LifetimeProductId = 16690, CardGems = 5400, DailyGems = 800;

    static LifetimeSupplyCardInfo Get() { return Info.Get(); }
    static bool IsCardValid();
    // As long as it is valid it brings the tickets and the travels of the smallest auto-battle card.
    static bool HasRegularAutoBattlePrivilege() { return IsCardValid(); }
    static void Claim();  // today's gems were taken
    // Both change only the record; the gems are the caller's.
    static void Start();
    static void End();

private:
    static inline const Value<LifetimeSupplyCardInfo> Info{"card.supply.gem"};
};

}  // namespace kelvrax
