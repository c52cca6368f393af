/*
 * Checks what refunds take from the player, what they leave and what they record. ReduceReward
 * returns the part it couldn't take, which the local Refund turns into text, and the entries of
 * Collection<AssetChangeHisDto> show the changes with their codes.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/Collection.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberCoins.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/GameTables.h"
#include "data/tables/heroes/DataTower.h"

using namespace kelvrax;
using namespace kelvrax::EnumMaterial;

namespace {

std::string Refund(std::string_view rewards, const std::string& code = "") {
    return RewardUtil::ToConfigStr(RewardUtil::ReduceReward(RewardUtil::Read(rewards), {}, code));
}

}  // namespace

TEST_CASE("a refund takes back what is there and tells what is missing; money may go below zero") {
    const Player player;
    MaterialDataManager::AddMaterialCount(GoldKey, 1);
    MemberDataManager::AddMemberCoin(100);
    // Only 1 of the 3 keys is there, so 2 are returned as missing. Coins go to 100 - 500 = -400
    // and count as taken in full, so they aren't named, and neither are the gems.
    CHECK(Refund(fmt::format("{}&3#1002&500#1001&60", int{GoldKey}), "refund.order7") ==
          fmt::format("{}&2&Material", int{GoldKey}));
    CHECK(MaterialDataManager::GetMaterialCount(GoldKey) == 0);
    CHECK(MemberDataManager::GetMemberCoin() == -400);
    const auto& changes = Collection<AssetChangeHisDto>::All();
    // Of the three materials only the gems leave a record; coins and keys don't.
    REQUIRE(changes.size() == 1);
    CHECK(changes.begin()->second.uniqueCode == "refund.order7");
    CHECK(changes.begin()->second.changedCount == -60);
}

TEST_CASE("a refund goes by codes of its own, so the server doesn't take it for a repeated gift") {
    const Player player;
    const auto given = RewardUtil::ReviceReward("1001&60", {}, "order7");
    // No code is passed, and the one of the gift must not be used again: with a shared code the
    // set below would hold one entry instead of two.
    RewardUtil::ReduceReward(given, {});
    std::set<std::string> codes;
    for (const auto& [id, change] : Collection<AssetChangeHisDto>::All()) codes.insert(change.uniqueCode);
    CHECK(codes.size() == 2);
    CHECK(MemberDataManager::GetMemberDiamond() == 0);
}

TEST_CASE("a refund that can't be read to its end changes nothing") {
    const Player player;
    std::vector<RewardsDto> rewards = RewardUtil::Read("1002&500");
    // The unreadable reward stands behind a good one, so taking them one after the other would
    // already have cost 500 coins.
    rewards.emplace_back().PropCategory = "Nonsense";
    CHECK_THROWS(RewardUtil::ReduceReward(rewards, {}));
    CHECK(MemberDataManager::GetMemberCoin() == 0);
}

TEST_CASE("refunded speed is gone, and a faster mine takes its gems along") {
    const Player player;
    RewardUtil::ReviceReward("9001&1#9002&1", {});
    CHECK(GameInfo::Get().HaveRemoveAdsGoods);
    Refund("9001&1#9002&1");
    CHECK_FALSE(GameInfo::Get().HaveRemoveAdsGoods);
    CHECK_FALSE(GameInfo::Get().HaveGameplay5xSpeedGoods);
    MaterialDataManager::AddMaterialCount(gem, 700);
    // This item was not given before, yet its refund takes 600 gems: 700 - 600 = 100.
    Refund("9006&1");
    CHECK(MemberDataManager::GetMemberDiamond() == 100);
}

TEST_CASE("a refunded slime goes, and so do the shards of its further copies") {
    const Player player;
    RewardUtil::ReviceReward("108&3&Slime", {});
    const int shards = GetData<DataTower>().GetTowerData(108)->ShardMaterialId;
    // The first copy unlocks the slime, and the two others are worth 50 shards each.
    REQUIRE(MaterialDataManager::GetMaterialCount(shards) == 100);
    RewardUtil::ReviceReward(fmt::format("{}&5", shards), {});
    // Both rewards take the same shards, 100 and 5, so each of these changes needs a code that no
    // other record has.
    Refund(fmt::format("108&3&Slime#{}&5", shards));
    CHECK(MaterialDataManager::GetMaterialCount(shards) == 0);
    std::set<std::string> codes;
    for (const auto& [id, change] : Collection<AssetChangeHisDto>::All()) codes.insert(change.uniqueCode);
    CHECK(codes.size() == Collection<AssetChangeHisDto>::All().size());
    CHECK_FALSE(MemberDataManager::GetTowerInfoById(108)->Unlock);
}
