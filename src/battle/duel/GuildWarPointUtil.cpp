/*
 * Rounds points to tenths and keeps a fraction only where one is left: 12.46 reads 12.5, while
 * 12.04 becomes 12 and goes to Short.
 */
#include "battle/duel/GuildWarPointUtil.h"

#include <cmath>

#include "framework/text/NumberUtil.h"

namespace kelvrax {

std::string GuildWarPointUtil::Energy(std::int64_t energy) {
    return NumberUtil::coverNegativeNumber(static_cast<double>(energy));
}
std::string GuildWarPointUtil::Format(double points) {
    const double tenths = std::round(points * 10) / 10;
    if (std::abs(tenths - std::round(tenths)) >= 0.000001) return fmt::format("{:.1f}", tenths);
    return NumberUtil::Short(std::nearbyint(tenths));
}

}  // namespace kelvrax
