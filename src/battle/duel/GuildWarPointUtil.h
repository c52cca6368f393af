// The points of a guild war and the energy of its tree, as players read them.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace kelvrax {

namespace GuildWarPointUtil {

std::string Format(double points);  // "12.5", "1.2k"; whole numbers without a fraction
inline std::string Format(const std::optional<double>& points) {
    return Format(points.value_or(0));
}
std::string Energy(std::int64_t energy);  // of the tree
inline bool IsPositive(double points) {
    return points > 0.000001;
}

}  // namespace GuildWarPointUtil

}  // namespace kelvrax
