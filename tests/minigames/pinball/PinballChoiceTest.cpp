/*
 * Checks the two choices of the pinball table that need no server: how many orbs a shot costs, and
 * whether a list of wheel entries makes a usable slot machine. The multiplier is shared static
 * state, so its steps depend on their order, while Read judges each list on its own.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "minigames/pinball/PinballLaunchMultiplier.h"
#include "minigames/pinball/SlotMachineRewardUtility.h"

using namespace kelvrax;
using Multiplier = PinballLaunchMultiplier;

TEST_CASE(
    "a shot costs more orbs only for who has many; the choice is kept, and goes back to one when it is too dear") {
    Player player;
    const struct {
        int orbs;
        std::vector<int> cycle;
    } players[] = {{100, {1}}, {130, {2, 1}}, {300, {2, 3, 1}}, {1200, {2, 3, 5, 10, 20, 1}}};
    Multiplier::Load();
    // The rows run on from each other, each ending at 1. With 100 orbs there is nothing else to
    // choose, so CycleNext returns false and 1 stays.
    for (const auto& [orbs, cycle] : players)
        for (const int next : cycle) {
            CAPTURE(orbs);
            CHECK(Multiplier::CycleNext(orbs) == (cycle.size() > 1));
            CHECK(Multiplier::Current() == next);
        }
    // Two steps from 1 lead over 2 to 3, and Load must bring that 3 back.
    Multiplier::CycleNext(1200);
    Multiplier::CycleNext(1200);
    Multiplier::Load();
    CHECK(Multiplier::Current() == 3);
    CHECK(Multiplier::GetButtonVisualState(4) == PinballMultiplierVisualState::Green);
    CHECK(Multiplier::GetButtonVisualState(3) == PinballMultiplierVisualState::Purple);
    CHECK(Multiplier::GetButtonVisualState(2) == PinballMultiplierVisualState::Purple);
    // True means that the choice had to be changed: 3 may stay at an argument of 3, but at 2 it
    // falls back to 1.
    CHECK_FALSE(Multiplier::SanitizeSelectedIndex(3));
    CHECK(Multiplier::SanitizeSelectedIndex(2));
    CHECK(Multiplier::Current() == 1);
    CHECK(Multiplier::GetButtonVisualState(0) == PinballMultiplierVisualState::Gray);
}

TEST_CASE("a slot machine needs whole weights and the three multipliers of its dial") {
    const auto wheel = [](int place, int type, const char* value, double weight) {
        return MiniGameWheelDto{.wheelId = place, .wheelType = type, .rewards = value, .probability = weight};
    };
    // Valid although out of order, with blanks around a number and a weight a hair off 60. Read
    // puts the entries in order of wheelId, so 10 comes first.
    const std::vector<MiniGameWheelDto> good = {wheel(2, 9, " 20 ", 30), wheel(1, 9, "10", 60.00005),
                                                wheel(3, 10, "5", 10), wheel(1, 10, "1", 70), wheel(2, 10, "3", 20)};
    const auto machine = SlotMachineRewardUtility::Read(good);
    REQUIRE(machine);
    CHECK(machine->scales[0].value == 10);
    CHECK(machine->multipliers[2].value == 5);

    const struct {
        const char* why;
        std::size_t place;
        MiniGameWheelDto wheel;
    } faults[] = {{"a multiplier twice", 2, wheel(3, 10, "3", 10)}, {"half a weight", 0, wheel(2, 9, "20", 2.5)},
                  {"no weight", 3, wheel(1, 10, "1", 0)},           {"no number", 1, wheel(1, 9, "10x", 60)},
                  {"less than nothing", 1, wheel(1, 9, "-10", 60)}, {"a fourth multiplier", 0, wheel(4, 10, "1", 1)}};
    // Each fault replaces one entry in a fresh copy, so the faults can't hide one another.
    for (const auto& [why, place, other] : faults) {
        CAPTURE(why);
        std::vector<MiniGameWheelDto> bad = good;
        bad[place] = other;
        CHECK_FALSE(SlotMachineRewardUtility::Read(bad));
    }
    CHECK_FALSE(SlotMachineRewardUtility::Read({}));
}
