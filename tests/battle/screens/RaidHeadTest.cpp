/*
 * Checks how a boss's share of health is split into layers, a filling and a percentage.
 */
#include "battle/screens/RaidHead.h"

#include <doctest/doctest.h>

using namespace kelvrax;

TEST_CASE("A raid boss's health is a row of layers, each full when it begins") {
    const RaidLayers layers("100,50");
    // Both layers cover half: 0.6 fills (0.6 - 0.5) / 0.5 = 0.2 of the first. Percentages round
    // up, so 0.005 shows 1.
    struct {
        double share;
        int layer;
        float fill;
        int percentage;
    } const cases[] = {
        {0.6, 0, 0.2f, 60}, {0.4, 1, 0.8f, 40}, {0.005, 1, 0.01f, 1}, {0.985, 0, 0.97f, 99}, {0, 1, 0, 0}};
    for (const auto& [share, layer, fill, percentage] : cases) {
        CAPTURE(share);
        CHECK(layers.CalculateCurrentLayer(share) == layer);
        CHECK(layers.Fill(share) == doctest::Approx(fill));
        CHECK(RaidLayers::Percentage(share) == percentage);
    }
    CHECK(RaidLayers("").Left(0) == 1);
}
