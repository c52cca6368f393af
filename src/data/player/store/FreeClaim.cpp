#include "data/player/store/FreeClaim.h"

#include <stdexcept>

#include "data/player/Value.h"
#include "data/player/store/Goods.h"
#include "data/tables/store/DataStore.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

struct FreeClaimDto {
    std::int64_t at = 0;  // ms; when the last one was taken
    std::int32_t taken = 0;
    FIELDS(at, taken)
};
const Value<FreeClaimDto> Claims{"free."};

constexpr std::int64_t Day = 86'400'000;

FreeClaimDto LastOf(const FreeClaim& claim) {
    if (!claim.goods) return Claims.Get(claim.key);
    DateTime at;
    if (!DateTimeUtility::TryParse(Goods::Find(claim.goods).FreeGetTime, at)) return {};
    return {at.time_since_epoch().count(), claim.most};  // it is taken whole
}

std::int64_t EndOf(const FreeClaim& claim, std::int64_t at) {
    return claim.hours > 0 ? at + static_cast<std::int64_t>(claim.hours * 3'600'000) : (at / Day + 1) * Day;
}

}  // namespace

FreeClaim FreeClaim::Of(const StoreData& row) {
    return {.hours = row.RefreshTime, .goods = row.ItemId()};
}

int FreeClaim::Left() const {
    const FreeClaimDto last = LastOf(*this);
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    const bool waits = last.at / 1000 <= now / 1000 && now < EndOf(*this, last.at);  // a clock may have gone back
    return waits ? std::max(most - last.taken, 0) : most;
}

std::int64_t FreeClaim::ReadyAt() const {
    return Ready() ? 0 : EndOf(*this, LastOf(*this).at);
}

void FreeClaim::Take() const {
    const int left = Left();
    if (left < 1) throw std::runtime_error("It was taken already: " + key);
    if (goods)
        Goods::Change(goods, [](GoodsDto& record) { record.FreeGetTime = ServerTimeComponent::GetServerTimeStr(); });
    else
        Claims.Set(key, {ServerTimeComponent::GetMillisecondTimestamp(), most - left + 1});
}

}  // namespace kelvrax
