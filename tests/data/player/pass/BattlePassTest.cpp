/*
 * Checks the claims, experience and purchases of the season pass and the ultimate pass, and what
 * remains of them when a new pass begins. The tests change the records through the pass functions
 * and read them back from GameInfo or the reward records, in places after reopening the file, so
 * that only stored values count.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/GameInfo.h"
#include "data/player/pass/BattlePass.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

TEST_CASE("a layer of the season pass is claimed once it was reached, each track for itself") {
    PlayerFile file;
    // The layer was not added yet, so there is nothing to update and no record may appear.
    SeasonPassRewards::Update(true, "1", "1");
    CHECK(SeasonPassRewards::Get(true).empty());
    SeasonPassRewards::Add(true, {{"1", "0"}, {"2", "0"}});
    SeasonPassRewards::Add(false, {{"1", "0"}});
    SeasonPassRewards::Update(true, "1", "1");
    // Adding layer 1 again leaves its claim at "1" and only brings in layer 3. The other track has
    // a layer 1 of its own, which stays unclaimed.
    SeasonPassRewards::Add(true, {{"1", "0"}, {"3", "0"}});
    file.Reopen();
    CHECK(SeasonPassRewards::Get(true) == SeasonPassRewards::Values{{"1", "1"}, {"2", "0"}, {"3", "0"}});
    CHECK(SeasonPassRewards::Get(false) == SeasonPassRewards::Values{{"1", "0"}});
    ReflashMemberpass();
    CHECK(SeasonPassRewards::Get(true).empty());
}

TEST_CASE("experience counts for layers, and for extra boxes once these have begun") {
    const Player file;
    AddPassWave(7);
    RewardUtil::ReviceReward("1015&30", {});
    CHECK(GameInfo::Get().PassExp == 30);
    CHECK(GameInfo::Get().PassExtraExp == 0);
    CHECK(GameInfo::Get().Wave == 7);  // still to be counted
    GameInfo::Change([](GameInfoDto& game) { game.PassExtraEnable = true; });
    // With the extra boxes enabled, the 120 go to both counters: PassExp rises from 30 to 150 and
    // PassExtraExp from 0 to 120. The waves counted so far are reset too.
    AddPassExpAndExtraExp(120);
    CHECK(GameInfo::Get().Wave == 0);
    // Two boxes at 50 each leave 120 - 100 = 20. The next box costs more than is left, and the
    // rest stops at 0 instead of turning negative. PassExp is not touched by this.
    SetPassUltimateExtraRewardRecord(2, 50);
    CHECK(GameInfo::Get().PassExtraExp == 20);
    SetPassUltimateExtraRewardRecord(1, 50);
    CHECK(GameInfo::Get().PassExtraExp == 0);
    CHECK(GameInfo::Get().PassExtraBoxNum == 3);
    CHECK(GameInfo::Get().PassExp == 150);
}

TEST_CASE("a new ultimate pass forgets claims, purchases and experience, and is counted once a day") {
    Player file;
    PassDataManager::DoSavePassUltimateRewardRecord(3, PremiumPass);
    SetPassUltimateOrder(PremiumPass);
    SetPassUltimateOrder(UltimatePass);
    CHECK(PassDataManager::GetPassUltimateRewardRecordByType(PremiumPass) == std::set<int>{3});
    CHECK(PassDataManager::GetPassUltimateRewardRecordByType(FreePass).empty());
    CancelPassUltimateOrder(PremiumPass);
    CHECK_FALSE(GameInfo::Get().OrderPassPremium);
    CHECK(GameInfo::Get().OrderPassUltimate);

    RemotePass.Set({.VersionId = 12});
    AddMemberUnlockModelRecord("9");
    file.Reopen();
    CHECK(PassDataManager::GetPassUltimateRewardRecordByType(PremiumPass).empty());
    CHECK_FALSE(GameInfo::Get().OrderPassUltimate);
    CHECK(GameInfo::Get().PassGroupConfigId == 12);
    ReSetPassUltimateData(13);
    // Passes 12 and 13 have both begun on the same day, and still there is just one BattlePassDto.
    CHECK(DBComponent::FindAll<BattlePassDto>().size() == 1);
}

TEST_CASE("a pass is still there however often the clock has been ahead") {
    const Player file;
    ReSetPassUltimateData(12);
    AddPassExpAndExtraExp(30);
    // Seven later passes come and go, each starting with no experience. Returning to pass 12 has
    // to find its 30 again each time, so beginning a later pass may not erase it or push it out.
    for (int later = 13; later < 20; ++later) {
        CAPTURE(later);
        ReSetPassUltimateData(later);
        CHECK(GameInfo::Get().PassExp == 0);
        ReSetPassUltimateData(12);
        CHECK(GameInfo::Get().PassExp == 30);
    }
}
