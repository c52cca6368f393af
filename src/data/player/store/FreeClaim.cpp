/*
 * Derives from the stored time of the last claim when goods are free again. A time that is missing
 * or can't be read means now.
 */
#include "data/player/store/FreeClaim.h"

#include <stdexcept>

#include "data/player/store/Goods.h"
#include "data/tables/store/DataStore.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {

FreeClaim FreeClaim::Of(const StoreData& row) {
    return {.hours = row.RefreshTime, .goods = row.ItemId()};
}

std::int64_t FreeClaim::ReadyAt() const {
    constexpr std::int64_t Hour = 3'600'000, Day = 24 * Hour;
    DateTime taken;
    if (!DateTimeUtility::TryParse(Goods::Find(goods).FreeGetTime, taken)) return 0;
    const std::int64_t at = taken.time_since_epoch().count(), now = ServerTimeComponent::GetMillisecondTimestamp();
    // With hours at 0.5 it ends 1,800,000 ms after the claim; with 0, a claim at 15:00 ends at the
    // next midnight.
    const std::int64_t end = hours > 0 ? at + static_cast<std::int64_t>(hours * Hour) : (at / Day + 1) * Day;
    const bool waits = at / 1000 <= now / 1000 && now < end;  // a clock may have gone back
    return waits ? end : 0;
}

void FreeClaim::Take() const {
    // Checked again here, because the grant may run later than the caller's own check.
    if (!Ready()) throw std::runtime_error("It was taken already: " + std::to_string(goods));
    Goods::Change(goods, [](GoodsDto& record) { record.FreeGetTime = ServerTimeComponent::GetServerTimeStr(); });
}

}  // namespace kelvrax
