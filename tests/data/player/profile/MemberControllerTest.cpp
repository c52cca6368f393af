/*
 * Checks three parts of the profile: how long an avatar frame is worn, how long the coloured name
 * lasts, and what is counted for each world. The Player fixture loads the game tables and sets the
 * server time to a known moment, so that expiry times can be compared with exact numbers.
 */
#include "data/player/profile/MemberController.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/pass/BattlePass.h"
#include "data/player/profile/MemberGameScheduleService.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/GameTables.h"
#include "data/tables/catalogue/DataAvatarFrame.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

namespace {

struct Player : PlayerFile {
    Player() {
        LoadGameTables();
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-02-28 12:00:00"));
    }
};

// Now is the fixture's server time, 2024-02-28 12:00:00, in seconds read as UTC. The two must be
// changed together.
constexpr std::int64_t Now = 1'709'121'600, Day = 86400;

}  // namespace

TEST_CASE(
    "a second copy of the worn frame adds its days; another frame takes "
    "its place") {
    const Player player;
    const auto& frames = GetData<DataAvatarFrame>().GetAllData();
    const auto days = [&](int frame) { return static_cast<std::int64_t>(frames.at(frame).ExpirationTime); };
    // Hands out one piece of the frame's material in the "id&count" form, so the frame is put on
    // the way a reward would do it.
    const auto receive = [&](int frame) {
        RewardUtil::ReviceReward(std::to_string(frames.at(frame).MaterialId) + "&1", {});
    };
    receive(0);
    receive(0);
    CHECK(MemberInfo::Get().CurrentAvatarFrameId == frames[0].Id);
    CHECK(MemberInfo::Get().CurrentAvatarFrameExpiredTime == Now + 2 * days(0) * Day);
    receive(1);
    CHECK(MemberInfo::Get().CurrentAvatarFrameId == frames[1].Id);
    // The new frame counts from now with its own days. What was left of the first frame is not
    // added.
    CHECK(MemberInfo::Get().CurrentAvatarFrameExpiredTime == Now + days(1) * Day);
}

TEST_CASE("the ultimate pass colours the name until it ends") {
    const Player player;
    MemberController::ResetNickColor(false, true);
    CHECK(MemberInfo::Get().NickColor == 10);
    // Without an end time from the pass, the colour lasts until the start of March 1. The leap
    // day, February 29, lies in between.
    CHECK(DateTimeUtility::Format(MemberInfo::Get().NickExpiredTime) == "2024-03-01 00:00:00");
    RemotePass.Set({.EndTime = 5'000'999});
    MemberController::ResetNickColor(true, true);
    // EndTime is in milliseconds and the expiry in seconds: 5,000,999 / 1000 gives 5000, with the
    // rest cut off.
    CHECK(MemberInfo::Get().NickExpiredTime == 5000);
    MemberController::ResetNickColor(true, false);
    CHECK(MemberInfo::Get().NickColor == 0);
    CHECK(MemberInfo::Get().NickExpiredTime == 0);
}

TEST_CASE("each world counts its games, the lost ones with their coins") {
    const Player player;
    const auto games = [](int world) { return Records<&MemberGameSchedule::WorldId>::Find(world); };
    for (const std::int64_t coins : {30, 50}) MemberGameScheduleService::RecordMemberGameSchedule(false, 1, coins);
    for (const int world : {1, 2, 2}) MemberGameScheduleService::RecordMemberGameSchedule(true, world, 70);
    CHECK(games(1).FailedTime == 2);
    // Only the lost games add their coins, 30 + 50 = 80. The 70 of the game won in world 1 are
    // left out.
    CHECK(games(1).PassedReviceCoin == 80);
    CHECK(games(1).GameTime == 2);
    CHECK(games(1).Pass);
    CHECK(games(2).GameTime == 2);
}
