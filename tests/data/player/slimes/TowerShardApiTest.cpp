#include "data/player/slimes/TowerShardApi.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "TestServer.h"
#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/gifts/OptionalRewardBuilder.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/GameTables.h"
#include "data/tables/heroes/DataTower.h"

using namespace kelvrax;

TEST_CASE("random SS shards are of the slimes that the server names, and all of these are on show") {
    const TestServer server;
    const PlayerFile file;
    LoadGameTables();
    TestServer::SignIn("ann");
    MaterialDataManager::InitMaterial();
    engine::Routines routines;
    routines.Start([]() -> engine::Task<> { co_await TowerShardApi::CheckHasRemoteSsTowerShard(); }());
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
