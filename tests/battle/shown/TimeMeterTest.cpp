/*
 * Gives a meter the seconds left and reads its label and bar, child nodes with fixed names.
 */
#include "battle/shown/TimeMeter.h"

#include <doctest/doctest.h>

using namespace kelvrax;
using namespace kelvrax::engine;

TEST_CASE("a meter shows the whole seconds that are left, and how much of the battle that is") {
    Node view;
    auto& meter = view.Add<FbmTimeMeter>();
    const auto& text = view.NewChild("timeText").Add<Label>();
    const auto& bar = view.NewChild("timeMeterBar").Add<Bar>();
    meter.SetTotalTime(1509.8f);
    // Fractions are cut off: 754.9 is 12 × 60 + 34.9 and reads 12:34, while the bar keeps the
    // exact half.
    for (const auto& [left, shown] : {std::pair{754.9f, "12:34"}, {59.99f, "00:59"}, {0.05f, "00:00"}}) {
        meter.SetLeftSec(left);
        CHECK(text.Text() == shown);
        CHECK(bar.Value() == doctest::Approx(left / 1509.8f));
    }
}
