/*
 * Follows a slime's cores from the first draw to refining, and its stars from shards to offers.
 * Stars open sockets, ActiveEntry draws the first core for a socket, and RefineEntry draws the
 * unlocked ones again for gold and stones. Refining and StarUp are tasks, which Outcome runs to
 * their end so that a case can check the result at once. GiveSlime sets the stars directly,
 * without paying for them.
 */
#include "data/player/slimes/SlimeCores.h"

#include <doctest/doctest.h>

#include <cmath>

#include "PlayerFile.h"
#include "TestServer.h"
#include "data/EnumMaterial.h"
#include "data/player/MemberCoins.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/slimes/SlimeStarUpEntryController.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/GameTables.h"
#include "data/tables/heroes/DataTower.h"

using namespace kelvrax;

namespace {

constexpr int Slime = 108;

struct Player {
    TestServer server;
    PlayerFile file;
    Player() {
        LoadGameTables();
        TestServer::SignIn("ann");
        MaterialDataManager::InitMaterial();
    }
};

// The optional tells a task that is still running from one that ended with false. The task is
// moved into the coroutine's parameter and so lives as long as the waiting does.
bool Outcome(engine::Task<bool> task) {
    std::optional<bool> outcome;
    const auto wait = [](engine::Task<bool> awaited, std::optional<bool>* result) -> engine::Task<> {
        const bool done = co_await std::move(awaited);
        *result = done;
    };
    engine::Routines routines;
    routines.Start(wait(std::move(task), &outcome));
    REQUIRE(HttpPeer::WaitFor([&] { return outcome.has_value(); }));
    return *outcome;
}

// Sets the stars to this number instead of adding them, so a case can call it again to move the
// slime on.
void GiveSlime(int stars) {
    MemberDataManager::SetTowerInfoById(Slime, [&](TowerDataDto& slime) {
        slime.Unlock = true;
        slime.StarLevel = stars;
    });
}

}  // namespace

TEST_CASE("a star opens a socket, and its first core is drawn as the tables say") {
    const Player player;
    GiveSlime(0);
    // Without a star there is no open socket, so nothing can be drawn.
    CHECK_FALSE(SlimeCores::ActiveEntry(Slime, 1));
    GiveSlime(5);
    CHECK(SlimeStarUpEntryController::CanActiveStarUpEntry(Slime));
    // Five stars open three sockets, so the fourth is refused below.
    CHECK(SlimeCores::OpenSockets(Slime) == std::vector{1, 2, 3});
    CHECK_FALSE(SlimeCores::ActiveEntry(Slime, 4));
    for (const int socket : {1, 2, 3}) {
        REQUIRE(SlimeCores::ActiveEntry(Slime, socket));
        // The socket already has its core, and asking again must not draw another one for free.
        CHECK_FALSE(SlimeCores::ActiveEntry(Slime, socket));
        const auto core = SlimeCores::GetUnLockEntry(Slime, socket);
        REQUIRE(core);
        CHECK(core->EntryValue >= core->Attribution.Min);
        CHECK(core->EntryValue <= core->Attribution.Max);
        // The value has no more decimals than the table allows: with 2 digits, 0.15 becomes 15, a
        // whole number. Approx takes up the rounding error of the multiplication.
        const double digits = core->EntryValue * std::pow(10, core->Attribution.Digits);
        CHECK(digits == doctest::Approx(std::round(digits)));
        // A first core of Legend or Myth starts out locked, the others loose.
        CHECK(core->Locked == core->IsLegendOrMyth());
    }
    CHECK_FALSE(SlimeStarUpEntryController::CanActiveStarUpEntry(Slime));
}

TEST_CASE("how often each quality is drawn follows the star") {
    const Player player;
    GiveSlime(10);
    SlimeCores::ActiveEntry(Slime, 5);
    std::map<std::string, int> drawn;
    constexpr int draws = 400;
    for (int i = 0; i < draws; ++i) {
        ++drawn[SlimeCores::GetUnLockEntry(Slime, 5)->Attribution.Quality];
        // An occupied socket refuses a new core, so all are deleted before the next draw. The core
        // counted in each round is the one drawn at the end of the round before.
        SlimeCores::DeleteAll();
        SlimeCores::ActiveEntry(Slime, 5);
    }
    const std::pair<const char*, double> chances[] = {{"Common", 0.08}, {"Good", 0.2},    {"Rare", 0.28},
                                                      {"Epic", 0.24},   {"Legend", 0.12}, {"Myth", 0.08}};
    for (const auto& [quality, chance] : chances) {
        CAPTURE(quality);
        // The margin is at least four standard deviations: for "Common" 400 * 0.08 = 32 are
        // expected, give or take 22. A quality that was not drawn at all counts as 0 and fails.
        CHECK(std::abs(drawn[quality] - draws * chance) < 4 * std::sqrt(draws * chance));
    }
}

TEST_CASE("loose cores are drawn again together; what is locked stays, and makes it dearer") {
    const Player player;
    GiveSlime(10);
    for (int socket = 1; socket <= 5; ++socket) {
        SlimeCores::ActiveEntry(Slime, socket);
        // Cores of high quality come locked, so all are unlocked to start from the lowest price.
        SlimeCores::ChangeLockState(Slime, socket, false);
    }
    const auto price = [] { return SlimeCores::PriceOfRefining(Slime); };
    CHECK(price().gold == 100'000);
    // Gives all five cores the value 0.1, by which an untouched core can be recognised after
    // refining.
    SlimeCores::RefineEntryTest(Slime, {1, 2, 3, 4, 5}, 15, 0.1);
    CHECK(SlimeCores::HasUnLockEntryNeedTip(Slime));
    SlimeCores::ChangeLockState(Slime, 2, true);
    // One locked core triples the gold from 100,000 to 300,000.
    CHECK(price().gold == 300'000);
    CHECK(price().stones == 300);

    MemberDataManager::AddMemberCoin(1'000'000, {});
    // There is gold enough but not a single stone. The refusal must take no gold either, or the
    // 700,000 below wouldn't come out.
    CHECK_FALSE(Outcome(SlimeCores::RefineEntry(Slime)));
    MaterialDataManager::AddMaterialCount(EnumMaterial::ResonanceStone, 500);
    REQUIRE(Outcome(SlimeCores::RefineEntry(Slime)));
    CHECK(MemberDataManager::GetMemberCoin() == 700'000);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::ResonanceStone) == 200);
    for (int socket = 1; socket <= 5; ++socket) {
        const auto core = SlimeCores::GetUnLockEntry(Slime, socket);
        // Only the locked core in socket 2 still has the value set above; the four others were
        // drawn anew.
        CHECK((core->EntryValue == 0.1) == (socket == 2));
        // Refining leaves the locks as they were, so the redrawn cores are expected to be loose.
        CHECK(core->Locked == (socket == 2));
    }
    for (int socket = 1; socket <= 5; ++socket) SlimeCores::ChangeLockState(Slime, socket, true);
    // With all five locked the price is 81 times the lowest one, far above the 700,000 gold that
    // is left.
    CHECK(price().gold == 8'100'000);
    CHECK_FALSE(Outcome(SlimeCores::RefineEntry(Slime)));
}

TEST_CASE("a slime's own shards buy its stars one by one, up to the last") {
    const Player player;
    GiveSlime(0);
    const int shards = GetData<DataTower>().GetTowerData(Slime)->ShardMaterialId;
    const auto held = [=] { return MaterialDataManager::GetMaterialCount(shards); };
    // The first star costs 10 and the second 30, so 39 is one short of both: after the first, 29
    // are left.
    MaterialDataManager::AddMaterialCount(shards, 39);
    CHECK(SlimeStarUpEntryController::IsSlimeCanStarUp(Slime));
    CHECK_FALSE(SlimeStarUpEntryController::IsAnySlimeHasStar());
    REQUIRE(Outcome(SlimeStarUpEntryService::StarUp(Slime)));  // for 10
    CHECK(SlimeStarUpEntryController::IsAnySlimeHasStar());
    CHECK_FALSE(SlimeStarUpEntryController::IsSlimeCanStarUp(Slime));  // for 30
    // A refused star costs nothing, so the 29 shards stay.
    CHECK_FALSE(Outcome(SlimeStarUpEntryService::StarUp(Slime)));
    CHECK(held() == 29);
    CHECK(MemberDataManager::GetTowerInfoById(Slime)->StarLevel == 1);
    GiveSlime(10);
    MaterialDataManager::AddMaterialCount(shards, 10'000);
    // Ten stars are the end: however many shards there are, none are taken, and 29 + 10,000
    // remain.
    CHECK_FALSE(Outcome(SlimeStarUpEntryService::StarUp(Slime)));
    CHECK(held() == 10'029);
}

TEST_CASE("an offer for stars waits for slimes and modules") {
    const Player player;
    for (const int slime : {109, 113}) {
        REQUIRE(GetData<DataTower>().GetTowerData(slime)->RarityLevel == "SS");
        MemberDataManager::SetTowerInfoById(slime, [](TowerDataDto& owned) { owned.Unlock = true; });
    }
    // The parts of a condition are joined by "#" and must all be met. With two SS slimes owned,
    // "SS&2" holds and "SS&3" doesn't, and a count that can't be read counts as not met. The
    // unknown part "Moon&full" is passed over, while a module that isn't there holds the offer
    // back.
    const std::pair<std::string, bool> conditions[] = {{"", true},
                                                       {"SS&2", true},
                                                       {"SS&3", false},
                                                       {"SS&two", false},
                                                       {"SS&2#RestrictedModule&SlimeBonus#Moon&full", true},
                                                       {"SS&2#RestrictedModule&Celebration500w", false}};
    for (const auto& [condition, met] : conditions) {
        CAPTURE(condition);
        CHECK(SlimeStarUpEntryController::DoCondition(condition) == met);
    }
}
