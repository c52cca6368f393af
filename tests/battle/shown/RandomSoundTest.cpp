/*
 * Draws sounds from a weighted list, from an empty one up to thousands of counted draws.
 */
#include "battle/shown/RandomSound.h"
#include "data/EnumSound.h"

#include <doctest/doctest.h>

#include <map>

using namespace kelvrax;

TEST_CASE("of several sounds each is heard as often as its weight says") {
    RandomSound sounds;
    CHECK(sounds.GetRandomSound() == EnumSound::None);
    // A lone sound is heard even with weight 0.
    sounds.weightedItems = {{EnumSound::tf_crush, 0}};
    CHECK(sounds.GetRandomSound() == EnumSound::tf_crush);
    // A weight left out counts as 1, so tf_crush gets 1 of 4 shares: 1000 of 4000 draws.
    sounds.weightedItems = {{EnumSound::tf_crush}, {EnumSound::tf_click, 0}, {EnumSound::tf_pvp_crush, 3}};
    std::map<EnumSound, int> heard;
    for (int i = 0; i < 4000; ++i) ++heard[sounds.GetRandomSound()];
    CHECK(heard[EnumSound::tf_crush] == doctest::Approx(1000).epsilon(0.15));
    CHECK(heard[EnumSound::tf_click] == 0);
}
