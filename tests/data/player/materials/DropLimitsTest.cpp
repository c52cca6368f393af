/*
 * Asks for materials at set times and checks how much of them the day still allows. Grants are
 * counted as they are asked for, so the order of the checks within a case matters. Rewards go
 * through the same limits as lists, where an entry can be cut, dropped or split into several.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/EnumMaterial.h"
#include "data/player/materials/AcquireLimit.h"
#include "data/player/materials/MaterialDropDailyLimitHelper.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;
using Limits = MaterialDropDailyLimitHelper;
using Source = MaterialDailyLimitSource;

namespace {

constexpr const char* GalaCoins = "m-50121";  // 50 a day, from chapters and auto-battles
constexpr const char* BossBoxes = "m-4004";   // 80 a day, from the boss challenge

// The limits change the list in place, so what is written back is what the player would really
// get.
std::string Claim(std::string_view config, Source source) {
    auto rewards = RewardUtil::Read(config);
    Limits::ApplyDailyMaterialLimitsToRewards(rewards, source);
    return RewardUtil::ToConfigStr(rewards);
}

}  // namespace

TEST_CASE("a day brings only so much of a material, from the kinds of play that its limit is for") {
    const Player file;
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-01 10:00:00"));
    // The question itself uses up the allowance: 48 are granted here, which leaves 2 of 50 for the
    // next source and nothing after that.
    CHECK(Limits::GetGrantableCount(GalaCoins, 48, Source::Chapter) == 48);
    CHECK(Limits::GetGrantableCount(GalaCoins, 5, Source::AutoBattle) == 2);
    CHECK(Limits::GetGrantableCount(GalaCoins, 5, Source::Chapter) == 0);
    // A source outside the limit gets all it asks for and isn't added to the day's count, which is
    // still 50 below.
    CHECK(Limits::GetGrantableCount(GalaCoins, 5, Source::Dungeon) == 5);
    CHECK(Limits::GetGrantableCount("m-1001", 500, Source::Chapter) == 500);
    CHECK(Limits::GetDailyAcquiredCount(GalaCoins) == 50);

    CHECK(Claim("4004&50#1001&20", Source::BossChallenge) == "1001&20&Material#4004&50&Material");
    // The boxes had 50 of their 80 in the first claim, so 30 are left here, and the third claim
    // loses the entry altogether.
    CHECK(Claim("4004&50#1001&20", Source::BossChallenge) == "1001&20&Material#4004&30&Material");
    CHECK(Claim("4004&50#1001&20", Source::BossChallenge) == "1001&20&Material");
    CHECK(Claim("50121&9", Source::AutoBattle) == "50121&9&Material");  // counted when it dropped

    // Midnight starts a new count, and one large request is cut to the daily amount: 60 becomes
    // 50.
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-02 00:00:00"));
    CHECK(Limits::GetDailyAcquiredCount(BossBoxes) == 0);
    CHECK(Limits::GetGrantableCount(GalaCoins, 60, Source::Chapter) == 50);
}

TEST_CASE("random stones are claimed as what they turn out to be") {
    const Player file;
    auto rewards = RewardUtil::Read("2010&40");
    rewards[0].UniqCode = "box7";
    Limits::ApplyDailyMaterialLimitsToRewards(rewards, Source::LeaveBox);
    // One entry becomes four, each with an id from 2001 to 2004. The code of the original has to
    // be on each part, and their numbers must still add up to 40.
    CHECK(rewards.size() == 4);
    int count = 0;
    for (const RewardsDto& stone : rewards) {
        CHECK((stone.Id() >= 2001 && stone.Id() <= 2004));
        CHECK(stone.UniqCode == "box7");
        count += stone.Num;
    }
    CHECK(count == 40);
}

TEST_CASE("a rule that nobody knows forbids") {
    // A blank rule is no condition and allows; only a name that isn't registered refuses.
    CHECK(AcquireLimitConditionRegistry::IsAcquireAllowed(" ", ""));
    CHECK_FALSE(AcquireLimitConditionRegistry::IsAcquireAllowed("FullMoon", ""));
}
