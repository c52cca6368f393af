/*
 * Activates nodes, switches plans and resets trees, and compares depth, shards and coins with sums
 * worked out by hand. Tree sets up the tower and the purse, and Tree::Do turns an asynchronous
 * call into a plain yes or no. The state lives in the player's data, so each step of a test builds
 * on those before it.
 */
#include "data/player/town/ElementalEvolution.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/rewards/Grant.h"
#include "data/player/talents/Loadout.h"
#include "data/player/town/SlimeTown.h"

using namespace kelvrax;
using namespace kelvrax::ElementalEvolutionController;

namespace {

constexpr int Water = 4005, Earth = 4007, Shard = 4017, WaterSlime = 101;

struct Tree : Player {
    explicit Tree(int towerLevel) {
        MemberDataManager::SetOneSlimeTown(
            {.SlimeTownId = Tower, .TownLv = towerLevel, .TownStatus = SlimeTownStatusEnum::UNLOCK});
        Grant gift({});
        gift.Add(Shard, 100);
        gift.Add(EnumMaterial::gold, 100'000);
        gift.Commit();
        // Read after the Commit, so that PaidCoins counts what a test spends and not what the gift
        // brought.
        coins_ = Wallet::Balance(EnumMaterial::gold);
    }
    static std::int64_t Shards() { return Wallet::Balance(Shard); }
    std::int64_t PaidCoins() const { return coins_ - Wallet::Balance(EnumMaterial::gold); }
    // Payments of what the device keeps are through at once.
    static bool Do(engine::Task<bool> task) {
        // False until the task reports success. It is declared before the scope and so outlives
        // it, as the coroutine writes to it by reference.
        bool done = false;
        engine::Scope scope;
        scope.Run([](engine::Task<bool> asked, bool& result) -> engine::Task<> { result = co_await std::move(asked); }(
                                                                 std::move(task), done));
        return done;
    }

private:
    std::int64_t coins_ = 0;
};

engine::Task<bool> Spend(int shards) {
    auto paid = co_await Wallet::Pay(Shard, shards, "test");
    if (!paid) co_return false;
    paid.Use([] {});
    co_return true;
}

}  // namespace

TEST_CASE("a tree grows layer by layer, as far as the tower lets it") {
    Tree tree(1);
    CHECK_FALSE(IsOpen(Earth));
    CHECK_FALSE(Tree::Do(Activate(70011)));  // of the earth
    CHECK_FALSE(Tree::Do(Activate(50021)));  // nothing lies before it
    CHECK(Tree::Do(Activate(50012)));
    CHECK(Tree::Do(Activate(50021)));
    CHECK_FALSE(Tree::Do(Activate(50022)));  // one on each layer
    CHECK(StateOf(*GetData<DataTowerElementsTalents>().GetDRTowerElementsTalents(50022)) == NodeState::Replaces);
    CHECK(Depth(Water) == 2);
    // The first layer costs 5 shards and 2000 coins, the second 8 and 4000. The three refused
    // calls took nothing.
    CHECK(tree.Shards() == 100 - 5 - 8);
    CHECK(tree.PaidCoins() == 2000 + 4000);
    CHECK(StateOf(*GetData<DataTowerElementsTalents>().GetDRTowerElementsTalents(50111)) == NodeState::Locked);
}

TEST_CASE("a plan's shards come back when the player leaves it, its coins are paid once") {
    Tree tree(1);
    REQUIRE(Tree::Do(Activate(50011)));
    REQUIRE(Tree::Do(SwitchPlan(Water, 3)));
    CHECK(Depth(Water) == 0);
    CHECK(tree.Shards() == 100);
    REQUIRE(Tree::Do(Activate(50012)));
    CHECK(tree.PaidCoins() == 4000);  // each plan has its own
    REQUIRE(Tree::Do(SwitchPlan(Water, 0)));
    CHECK(ActiveTalents(Water) == std::vector{50011});
    Reset(Water);
    CHECK(tree.Shards() == 100);
    CHECK(Depth(Water) == 0);
    REQUIRE(Tree::Do(Activate(50013)));
    // The first layer of this plan was paid for with 50011, so another node on it costs no more
    // coins, even after a reset.
    CHECK(tree.PaidCoins() == 4000);
    CHECK(GetSlimeTownElementalsPreSetDateList(Water, 3).size() == 1);

    REQUIRE(Tree::Do(SwitchPlan(Water, 1)));
    for (const int talent : {50011, 50021, 50031, 50041, 50051, 50061}) REQUIRE(Tree::Do(Activate(talent)));
    CHECK(tree.Shards() == 100 - 5 - 8 - 10 - 13 - 15 - 18);
    REQUIRE(Tree::Do(SwitchPlan(Water, 0)));
    // Plan 1 gives back its 69 shards and plan 0 takes 5 for its single node: 31 + 69 - 5 = 95.
    CHECK(tree.Shards() == 95);
    REQUIRE(Tree::Do(Spend(50)));
    // Leaving plan 0 would free 5 shards, and 45 + 5 is short of the 69 that plan 1 needs. A
    // refused switch must leave plan, nodes and shards as they were.
    CHECK_FALSE(Tree::Do(SwitchPlan(Water, 1)));  // the shards are needed elsewhere now
    CHECK(GetPreSetIdByMaterialId(Water) == 0);
    CHECK(ActiveTalents(Water) == std::vector{50013});
    CHECK(tree.Shards() == 45);
}

TEST_CASE("heroes are as strong as the trees of their element") {
    Tree tree(5);
    FillTo(20);
    const Loadout loadout = Loadout::OfPlayer(WaterSlime);
    CHECK(loadout.elements.size() == 20);
    CHECK(loadout.elements.back() == 50203);
    // Emptying the water tree alone is enough to leave this hero without elements.
    Reset(Water);
    CHECK(Loadout::OfPlayer(WaterSlime).elements.empty());
}
