/*
 * Checks what the idle box and the quick earnings pay, by setting the server's clock and asking
 * again. FindRewards looks without taking, and ReviceLeaveBox takes. The tests share a player with
 * a fixed start time and a fixed progress, so the expected amounts follow from minutes alone.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Player.h"
#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberCoins.h"
#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/LeaveRewards.h"
#include "engine/app/App.h"
#include "framework/ServerTimeComponent.h"
#include "home/idle/LeaveBoxController.h"
#include "ui/OpenUIForm.h"
#include "ui/Widgets.h"

using namespace kelvrax;

namespace {

// The player left at 08:00 with wave 30 of world 1 behind them. That progress sets the rate of 12
// coins a minute on which the amounts below rest, so a change here changes them too.
struct Away : Player {
    Away() {
        MemberDataManager::UnLockWorld(1);
        MemberDataManager::SetMaxMave(1, 30);
        Go("2024-05-01 08:00:00");
        GameInfo::Change([](GameInfoDto& game) { game.LeaveTimes = "2024-05-01 08:00:00"; });
    }
    static void Go(const char* time) { ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time)); }
};

// A material that is missing from the list counts as 0, so a check for 0 also passes on an empty
// list.
std::int64_t Count(const std::vector<RewardsDto>& rewards, int material) {
    const auto found = std::ranges::find(rewards, material, &RewardsDto::Id);
    return found == rewards.end() ? 0 : found->GetCount();
}

}  // namespace

TEST_CASE("idle rewards grow with the waves won and the time away, up to eight hours") {
    Away player;
    CHECK(LeaveBoxController::FindRewards().empty());
    // Whole minutes count: 08:09:59 is 9 minutes, hence 108 coins. Crystals come at 6 an hour, so
    // 9 minutes bring none. The last look is 36 hours after leaving, yet pays for 480 minutes.
    const std::tuple<const char*, int, int> looks[] = {
        // when, coins, crystals
        {"2024-05-01 08:09:59", 9 * 12, 0},
        {"2024-05-01 09:00:00", 60 * 12, 6},
        {"2024-05-01 09:00:00", 60 * 12, 6},  // looking again brings nothing
        {"2024-05-02 20:00:00", 480 * 12, 48}};
    for (const auto& [time, coins, crystals] : looks) {
        CAPTURE(std::string(time));
        Away::Go(time);
        CHECK(Count(LeaveBoxController::FindRewards(), EnumMaterial::gold) == coins);
        CHECK(Count(LeaveBoxController::FindRewards(), 4003) == crystals);
    }
    CHECK(!LeaveBoxController::ReviceLeaveBox().empty());
    // The clock hasn't moved since the claim before, so the time away starts from zero again.
    CHECK(LeaveBoxController::ReviceLeaveBox().empty());
}

TEST_CASE("the player is paid what the box shows, also when a minute has just passed") {
    Away player;
    Away::Go("2024-05-01 08:08:59");
    OpenUIForm(EnumUIForm::HomeWelcomBack);
    // The frame lets the open form catch up with the clock before its first row is read. 8 full
    // minutes show 96 coins, and one second later the ninth makes it 108.
    const auto shown = [] {
        engine::App::Frame(0.01f);
        const auto& rewards = GetUIForm(EnumUIForm::HomeWelcomBack)->Bind<List<RewardsDto>>("rewardContent");
        return Markup::Find(rewards.Views().front()->GetNode(), "txtNum")->Get<Label>()->Text();
    };
    CHECK(shown() == "x96");
    Away::Go("2024-05-01 08:09:00");
    CHECK(shown() == "x108");
    engine::UIForms::CloseAll();
}

TEST_CASE("what the box holds is seen also while the disk is full, and is paid once there is space") {
    FaultyDisk disk;
    Away player;
    Away::Go("2024-05-01 09:00:00");
    disk.Set(FaultyDisk::Full);
    CHECK(Count(LeaveBoxController::FindRewards(), EnumMaterial::gold) == 60 * 12);
    // A claim that can't be stored must throw without using up the time away. Otherwise the second
    // claim, after there is space, would find less than the full 720 coins.
    CHECK_THROWS(LeaveBoxController::ReviceLeaveBox());
    disk.Set(FaultyDisk::None);
    CHECK(Count(LeaveBoxController::ReviceLeaveBox(), EnumMaterial::gold) == 60 * 12);
}

TEST_CASE("what needs longer than the box can hold goes on after a claim") {
    Away player;
    MemberDataManager::UnLockWorld(2);
    MemberDataManager::SetMaxMave(2, 5);  // stones come from here on, one in ten hours
    Away::Go("2024-05-01 16:00:00");
    // Eight hours are too short for a stone, but the claim must keep them as progress. Two more
    // hours make ten: at 17:59 one minute is missing, at 18:00 the stone is there.
    CHECK(Count(LeaveBoxController::ReviceLeaveBox(), EnumMaterial::RandomStone) == 0);
    Away::Go("2024-05-01 17:59:00");
    CHECK(Count(LeaveBoxController::FindRewards(), EnumMaterial::RandomStone) == 0);
    Away::Go("2024-05-01 18:00:00");
    CHECK(Count(LeaveBoxController::FindRewards(), EnumMaterial::RandomStone) == 1);
}

TEST_CASE("an hour of idle rewards comes three times a day for free and once for an advert") {
    Away player;
    using Quick = LeaveBoxQuickEarningController;
    // The second day starts exactly at midnight, to show that the claims come back with the date
    // and not 24 hours after the last ones.
    for (const char* day : {"2024-05-01 10:00:00", "2024-05-02 00:00:00"}) {
        CAPTURE(std::string(day));
        Away::Go(day);
        Quick::RenewClaims();
        for (int i = 0; i < 3; ++i) CHECK(Count(Quick::ReviceLeaveBox(QuickClaim::Free), EnumMaterial::gold) == 600);
        // Renewing again on the same day must not give back the claims that were just used.
        Quick::RenewClaims();
        CHECK(Quick::ReviceLeaveBox(QuickClaim::Free).empty());
        CHECK(!Quick::ReviceLeaveBox(QuickClaim::Ad).empty());
        CHECK(Quick::ReviceLeaveBox(QuickClaim::Ad).empty());
    }
    // RenewClaims is left out here on purpose of the check: the claim itself has to notice the new
    // date, since yesterday's advert was already used.
    Away::Go("2024-05-03 00:00:00");
    CHECK(!Quick::ReviceLeaveBox(QuickClaim::Ad).empty());  // on a page that was open before midnight
    Quick::RenewClaims();
    CHECK(Quick::CanClaim(QuickClaim::Free));
    // Claims are left at this point, as the check before shows, so the refusal comes from Dynamism
    // alone: 14 is too little.
    MemberInfo::Change([](MemberInfoDto& member) { member.Dynamism = 14; });
    CHECK_FALSE(Quick::CanClaim(QuickClaim::Free));
}

TEST_CASE("an advert pays from the form, which closes") {
    Away player;
    MaterialDataManager::AddMaterialCount(EnumMaterial::AdTicket, 1);
    OpenUIForm(EnumUIForm::HomeQuickEarnings);
    // With a ticket at hand the click pays within the same call, so the checks can follow without
    // running frames.
    GetUIForm(EnumUIForm::HomeQuickEarnings)->Bind<Button>("btnFreeAD").Click();
    CHECK_FALSE(HasUIForm(EnumUIForm::HomeQuickEarnings));
    CHECK(HasUIForm(EnumUIForm::CongratulateCommon));
    CHECK(MemberDataManager::GetMemberCoin() == 600);
    engine::UIForms::CloseAll();
}
