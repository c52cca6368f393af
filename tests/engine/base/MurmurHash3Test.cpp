/*
 * Compares hashes with known values for a full block of four bytes and for rests of three, two and
 * one.
 */
#include "engine/base/MurmurHash3.h"

#include <doctest/doctest.h>

using kelvrax::engine::MurmurHash3;

TEST_CASE("MurmurHash3 gives the published values, with every length of the last block") {
    CHECK(MurmurHash3::Hash("") == 0u);
    CHECK(MurmurHash3::Hash("", 1) == 0x514e28b7u);
    CHECK(MurmurHash3::Hash("aaaa", 0x9747b28c) == 0x5a97808au);
    CHECK(MurmurHash3::Hash("aaa", 0x9747b28c) == 0x283e0130u);
    CHECK(MurmurHash3::Hash("aa", 0x9747b28c) == 0x5d211726u);
    CHECK(MurmurHash3::Hash("a", 0x9747b28c) == 0x7fa09ea6u);
    // Where char is signed, these bytes are negative; widened without care, their sign would spill
    // into the rest of the block.
    CHECK(MurmurHash3::Hash("\xff\xff\xff\xff") == 0x76293b50u);
    CHECK(MurmurHash3::Hash("The quick brown fox jumps over the lazy dog", 0x9747b28c) == 0x2fa826cdu);
}
