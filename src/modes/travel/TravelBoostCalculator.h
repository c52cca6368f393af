// The boosts of a travel: how many times over it costs and brings everything.
#pragma once

#include <algorithm>
#include <array>

namespace kelvrax {

class TravelBoostCalculator {
public:
    static constexpr std::array BoostTiers{1, 5, 10, 35};

    // The highest step that isn't above it
    static constexpr int NormalizeBoost(int boost) {
        const auto above = std::ranges::upper_bound(BoostTiers, boost);
        return above == BoostTiers.begin() ? BoostTiers.front() : *std::prev(above);
    }
    static constexpr int CalculateSelectableLimit(int cardLimit, int ticketCount) {
        return NormalizeBoost(std::min(cardLimit, ticketCount));
    }
    static constexpr int GetAdjacentBoost(int currentBoost, bool increase) {
        const auto step = std::ranges::find(BoostTiers, NormalizeBoost(currentBoost));
        if (increase) return std::next(step) == BoostTiers.end() ? *step : *std::next(step);
        return step == BoostTiers.begin() ? *step : *std::prev(step);
    }
};

}  // namespace kelvrax
