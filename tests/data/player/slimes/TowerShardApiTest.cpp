/*
 * Checks how the list of slimes whose shards can be drawn comes from the server into GameInfo, and
 * how it is renewed when the day changes. The first case fetches the list directly and compares it
 * with the tables, the draws and the star pack. The second moves the clocks over midnight while
 * answers are lost, and expects the old list to serve until a retry gets through.
 */
#include "data/player/slimes/TowerShardApi.h"

#include <doctest/doctest.h>

#include "Launched.h"
#include "UnreliableWay.h"
#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/gifts/OptionalRewardBuilder.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/GameTables.h"
#include "data/tables/heroes/DataTower.h"
#include "framework/CrossDayComponent.h"
#include "framework/PlayerWork.h"
#include "heroes/SignedIn.h"

using namespace kelvrax;

TEST_CASE("random SS shards are of the slimes that the server names, and all of these are on show") {
    const TestServer server;
    const PlayerFile file;
    LoadGameTables();
    TestServer::SignIn("ann");
    MaterialDataManager::InitMaterial();
    engine::Routines routines;
    routines.Start([]() -> engine::Task<> { co_await TowerShardApi::CheckHasRemoteSsTowerShard(); }());
    // The answer comes later than the call, so the case waits for it. An empty list must end it
    // here, since the loop over the ids would otherwise check nothing.
    REQUIRE(HttpPeer::WaitFor([] { return !GameInfo::Get().SlimeShardIds.empty(); }));
    for (const int shard : GameInfo::Get().SlimeShardIds) {
        CAPTURE(shard);
        const TowerData* slime = GetData<DataTower>().GetTowerDataByMaterialId(shard);
        REQUIRE(slime);
        CHECK(slime->RarityLevel == "SS");
        CHECK(slime->IsNewHomeShow == 1);  // or nobody could make it of its shards
    }
    for (const RewardsDto& drawn : RewardUtil::ConvertRandomSlimeFragment("SS", 20, "test"))
        CHECK(std::ranges::count(GameInfo::Get().SlimeShardIds, drawn.Id()) == 1);
    CHECK(OptionalRewardBuilder::GetStarUpPackSlimeIds(true).size() == GameInfo::Get().SlimeShardIds.size());
    CHECK(OptionalRewardBuilder::GetStarUpPackSlimeIds().empty());  // stars are for slimes that the player has
}

TEST_CASE("who stays in the game draws of the new slimes as soon as the server answers, and until then of the last") {
    SignedIn player;
    UnreliableWay way(player.server->Url());
    Requests::SetBaseUrl(way.Url());
    // The test server and the game each have a clock, and both must move. Update then lets the
    // game notice a new day, and Settle waits for the requests this causes.
    const auto go = [&](const char* time) {
        player.server->SetTime(DateTimeUtility::Parse(time));
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
        CrossDayComponent::Instance().Update();
        HttpPeer::Settle();
    };
    go("2026-12-27 23:59:00");
    RunStartSteps();
    // A copy, because the list in GameInfo is replaced later.
    const std::vector<std::int32_t> last = GameInfo::Get().SlimeShardIds;
    REQUIRE_FALSE(last.empty());
    way.mood = UnreliableWay::LosesAnswers;
    go("2026-12-28 00:00:06");
    CHECK(GameInfo::Get().SlimeShardIds == last);
    way.mood = UnreliableWay::Passes;
    PlayerWork::Start();
    // The clocks stay as they are, so the new list comes from the work that runs in this time, not
    // from another change of day.
    PlayerWork::Run({.real = 31});
    PlayerWork::Stop();
    HttpPeer::Settle();
    CHECK_FALSE(GameInfo::Get().SlimeShardIds.empty());
    CHECK(GameInfo::Get().SlimeShardIds != last);
}
