/*
 * Checks draws that follow from a purpose, a running number and the player's archive id, so that
 * expected results can be written down as constants. The number used up for each purpose is stored
 * under "FR." and survives a reopened file. Weighted and unweighted lists draw through the same
 * mechanism.
 */
#include "data/player/FixedRandom.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/MemberAccountDto.h"
#include "data/player/Value.h"

using namespace kelvrax;

namespace {

// A player with the archive id A1B2. What the draws give is worked out by hand from the hash of their texts.
struct KnownPlayer : PlayerFile {
    KnownPlayer() {
        // The archive id is part of the hashed text, so it has to be stored before the first draw.
        MemberAccountDto account;
        account.ArchiveId = "A1B2";
        DBComponent::Insert(account);
    }
};

struct Chance {
    double weight;
    double GetWeight() const { return weight; }
};

}  // namespace

TEST_CASE("the n-th draw for a purpose is the same for ever") {
    KnownPlayer player;
    // Reserves two draws at once, which is why the stored count is 2 below.
    FixedRandom chest = FixedRandom::Take("epic.chest", 2);
    CHECK(chest.Next(100) == 39);
    CHECK(chest.Next(5, 15) == 9);
    CHECK(Value<int>{"FR."}.Get("epic.chest") == 2);

    player.Reopen();
    CHECK(chest.NextDouble() == doctest::Approx(0.6993741213902307));  // one more than it asked for
    // Three draws are used by now, and the count ends at 4, so this call and GenUid use up one
    // between them.
    CHECK(chest.GenUniqueStr() == "3#A1B2#FR.epic.chest");
    CHECK(chest.GenUid() == "49de278e2a4feee65b897f1de202ffcf");
    CHECK(Value<int>{"FR."}.Get("epic.chest") == 4);
    CHECK(FixedRandom::Take("epic.chest").Next(100) == 83);
}

TEST_CASE("a draw out of nothing is refused and uses nothing up") {
    const KnownPlayer player;
    FixedRandom chest = FixedRandom::Take("epic.chest");
    CHECK(chest.Next(0) == 0);
    CHECK(chest.Next(5, 5) == 5);
    // Still 39, the first draw of this purpose, as the two empty ranges above have not moved the
    // count.
    CHECK(chest.Next(100) == 39);
    CHECK_THROWS(FixedRandom::Take("epic.chest", 0));
}

TEST_CASE("lists are drawn from by weight, or without weights each place once") {
    const KnownPlayer player;
    const std::vector<Chance> chances = {{0.2}, {0.3}, {0.4}};  // the draws give 0.64, 0.66, 0.37 and 0.87
    const auto draw = [](const std::vector<Chance>& list, bool lastIfNone) {
        const Chance* drawn = FixedRandomUtil::WeightedRandom(list, "weighted", lastIfNone);
        return drawn ? drawn->weight : 0;
    };
    // The weights are summed as they stand: 0.64 lies beyond 0.2 and 0.5 but below 0.9, so the
    // third is drawn.
    CHECK(draw(chances, false) == 0.4);
    // Weights are not scaled up to 1. Here 0.66 is beyond their sum of 0.3, and nothing is drawn
    // unless the last one is asked for.
    CHECK(draw({{0.2}, {0.1}}, false) == 0);
    CHECK(draw({{0.2}, {0.1}}, true) == 0.1);
    CHECK(draw({{0.1}, {0.8}, {0.05}}, false) == 0.8);

    std::vector<int> all = FixedRandomUtil::EqualWeightedRandomDraw(std::vector{1, 2, 3, 4, 5}, "draw", 3);
    CHECK(all == std::vector{3, 1, 2});
    all = FixedRandomUtil::EqualWeightedRandomDraw(std::vector{1, 2, 3, 4, 5}, "draw", 5);
    std::ranges::sort(all);
    CHECK(all == std::vector{1, 2, 3, 4, 5});
    CHECK_THROWS(FixedRandomUtil::EqualWeightedRandomDraw(std::vector{1}, "draw", 2));
    CHECK_THROWS(FixedRandomUtil::EqualWeightedRandomDraw(std::vector{1}, "draw", 0));
    CHECK_THROWS(FixedRandomUtil::WeightedRandom(std::vector<Chance>(), "draw", true));
}
