/*
 * Stores the rewards drawn for an absence, reopens the player's file and checks that they are
 * still there, until a reset removes them.
 */
#include "data/player/rewards/LeaveRewards.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

TEST_CASE("what was drawn for the player's absence stays until it is claimed") {
    PlayerFile player;
    RewardsDto stones, equip;
    stones.PropCode = "4003";
    stones.SetCount(12);
    equip.PropCode = "10031101";
    equip.PropCategory = "Equip";
    equip.SetCount(1);
    SetMemberLeaveRewardQuickEarning({{"1", {stones}}});
    // The second call replaces what the first one stored: if they were joined, "1" would hold
    // three rewards instead of two.
    SetMemberLeaveRewardQuickEarning({{"1", {stones, equip}}, {"2", {stones}}});
    player.Reopen();
    const QuickRewards rewards = GetMemberLeaveRewardQuickEarning();
    REQUIRE(rewards.size() == 2);
    REQUIRE(rewards.at("1").size() == 2);
    CHECK(rewards.at("1")[1].PropCategory == "Equip");
    CHECK(rewards.at("2")[0].GetCount() == 12);
    ResetMemberLeaveQuickEarningReward();
    CHECK(GetMemberLeaveRewardQuickEarning().empty());
}
