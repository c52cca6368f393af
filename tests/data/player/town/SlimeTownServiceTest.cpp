/*
 * Takes buildings from hidden ruins to finished work and checks what their state opens or offers
 * to the player. The tests move the server clock by hand instead of waiting, so those that set it
 * also reset it at the end, as it is shared by the whole program. Reading a building already takes
 * the elapsed time into account, while Refresh is what the tests call to uncover the ruins that
 * follow.
 */
#include "data/player/town/SlimeTownService.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/MemberCoins.h"
#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/WatchedAds.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;
using namespace SlimeTownStatusEnum;

namespace {

int StatusOf(int building) {
    return SlimeTownService::GetBuilding(building).TownStatus;
}
// Moves on from the current server time, so several waits in one test add up.
void Wait(int seconds) {
    ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() + std::chrono::seconds(seconds));
}

}  // namespace

TEST_CASE("the first tower uncovers its ruins when it is ready, whether anybody looks or not") {
    const Player file;
    ServerTimeComponent::SetServerTime(DateTime(std::chrono::hours(24 * 365 * 50)));
    SlimeTownService::Refresh();
    CHECK(StatusOf(SlimeTownId::TowerOfTheWise) == LOCK);
    CHECK(StatusOf(SlimeTownId::CrystalVein) == NONE);
    SlimeTownService::StartBuilding(SlimeTownId::TowerOfTheWise);
    // Work that is under way can't be started a second time.
    CHECK_THROWS(SlimeTownService::StartBuilding(SlimeTownId::TowerOfTheWise));
    CHECK(SlimeTownService::CheckHasBuilding());
    // A building given here is left out of the search. The tower is the only one in work, so
    // nothing else is found.
    CHECK_FALSE(SlimeTownService::CheckHasBuilding(SlimeTownId::TowerOfTheWise));
    // The tower takes 5 seconds, as the check of its StartTime below shows, so after 4 a Refresh
    // must not finish it yet.
    Wait(4);
    SlimeTownService::Refresh();
    CHECK(StatusOf(SlimeTownId::TowerOfTheWise) == BUILDING);
    Wait(3600);
    // Read before the next Refresh: the status follows from the clock alone.
    CHECK(StatusOf(SlimeTownId::TowerOfTheWise) == UNLOCK);
    SlimeTownService::Refresh();
    CHECK(StatusOf(SlimeTownId::CrystalVein) == LOCK);
    CHECK(StatusOf(SlimeTownId::Blacksmith) == LOCK);
    CHECK(StatusOf(SlimeTownId::FountainOfWishes) == NONE);
    CHECK(TownUnlock.Get(int{SlimeTownId::TowerOfTheWise}));
    // The level was reached when the work ended, not when somebody looked.
    const SlimeTownInfoDto tower = *MemberDataManager::GetSlimeTownById(SlimeTownId::TowerOfTheWise);
    CHECK(tower.StartTime == tower.BuildTime + 5);
    ServerTimeComponent::Reset();
}

TEST_CASE("what a building opens is open once it is ready, also for who is elsewhere") {
    const Player file;
    ServerTimeComponent::SetServerTime(DateTime(std::chrono::hours(24 * 365 * 50)));
    for (const int id : {SlimeTownId::SlimeCanteen, SlimeTownId::Blacksmith})
        MemberDataManager::SetOneSlimeTown(
            {.SlimeTownId = id, .TownStatus = BUILDING, .BuildTime = SlimeTownService::Now()});
    const auto isOpen = [] {
        return std::pair(MemebrWatchAdService::CanReviceAdToken(), InscriptionController::Enabled());
    };
    CHECK(isOpen() == std::pair(false, false));
    // Long enough for both buildings. There is no Refresh afterwards, so both features have to
    // work out for themselves that the building is ready.
    Wait(7 * 86'400);
    CHECK(isOpen() == std::pair(true, true));
    ServerTimeComponent::Reset();
}

TEST_CASE("a tip shows what can be built: far enough, paid for, and nobody builds") {
    const Player file;
    SlimeTownService::Refresh();
    const int tower = SlimeTownId::TowerOfTheWise, vein = SlimeTownId::CrystalVein;
    // Puts the tower at its first level without any building time, so that the tip is about an
    // upgrade and not about building it.
    SlimeTownService::RaiseLevel(tower);
    MemberDataManager::AddMemberCoin(1'000'000);
    MaterialDataManager::AddMaterialCount(EnumMaterial::HeartofCrystal, 1000);
    for (int world = 1; world <= 3; ++world) MemberDataManager::UnLockWorld(world);
    MemberDataManager::SetMaxMave(3, 28);
    CHECK_FALSE(SlimeTownService::CanShowUpgradeTip(tower));
    MemberDataManager::UnLockWorld(101);
    MemberInfo::Change([](MemberInfoDto& member) { member.DifficultyMode = "Hard"; });
    // Another world and the hard mode don't make up for the missing wave in world 3. Going from 28
    // to 29 there is what brings the tip.
    CHECK_FALSE(SlimeTownService::CanShowUpgradeTip(tower));
    MemberDataManager::SetMaxMave(3, 29);
    CHECK(SlimeTownService::CanShowUpgradeTip(tower));
    CHECK(SlimeTownService::CanShowBuildTip(vein));
    SlimeTownService::StartBuilding(vein);
    // Level and means still suffice, but the vein is in work, and one building in work blocks the
    // tip for the others.
    CHECK_FALSE(SlimeTownService::CanShowUpgradeTip(tower));
    SlimeTownService::RaiseLevel(vein);  // finished for gems
    CHECK(SlimeTownService::CanShowUpgradeTip(tower));
    CHECK_FALSE(SlimeTownService::HasGateOpen(vein));  // its next level needs a higher tower
}
