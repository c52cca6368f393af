// How often the goods of the town's crystal store, and of the league's store, were taken today and may be taken at all,
// and the hearts of crystal that are free each day. Where the game server counts, too, the higher count holds.
#pragma once

#include <optional>
#include <vector>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct DRSlimeTownStore;
struct StoreData;

class CrystalStoreController {
public:
    static int GetCrystalStoreExchangeNum(const DRSlimeTownStore& row);              // today
    static int GetMaxPurchNum(const DRSlimeTownStore& row);                          // 0: as often as anyone likes
    static std::optional<int> GetLeft(const DRSlimeTownStore& row);                  // none: without a limit
    static void UpdateCrystalStoreExchange(const DRSlimeTownStore& row, int count);  // part of what it brings

    static bool HasFreeHearts();
    static void RepairFreeHearts();  // who has an unreadable date gets the next ones tomorrow
    static std::vector<RewardsDto> TakeFreeHearts(const StoreData& row);  // empty: they were taken today
};

}  // namespace kelvrax
