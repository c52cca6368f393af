// The boss challenge: its clock, its end, and what that leaves in the player's file.
#include <doctest/doctest.h>

#include "ModeBattle.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/modes/BossLevelControl.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberCoins.h"
#include "data/player/Worlds.h"
#include "data/player/analytics/BattleReports.h"
#include "data/player/boss/BossChallenge.h"
#include "data/player/boss/BossChallengeController.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/slimes/Slimes.h"
#include "framework/events/BattleEvents.h"
#include "ui/params/BattleParams.h"

using namespace kelvrax;

namespace {

struct Challenge : ModeBattle<BossLevelControl> {
    Challenge() {
        MemberDataManager::reSetBosschallengeTickets();
        Again();
    }
    void Again() {
        Enter({.FightTowerIdList = {101}});
        Run(2);  // the giant has come
        HoldHero();
    }
    void Strike(float share) { ModeBattle::Strike(Boss().MaxHP() * share); }
};

}  // namespace

TEST_CASE("A battle's clock counts at most 0.1 s a frame, and tells its end once") {
    for (const auto& [real, frame, frames] : {std::tuple(false, engine::FrameTime{0.5f, 0.01f}, 600),
                                              {false, engine::FrameTime{0.06f, 0.02f}, 1000},
                                              {true, engine::FrameTime{0.5f, 0.05f}, 1200}}) {
        TimeControl clock(60, real);
        CHECK_FALSE(clock.Update(frame));  // it hasn't begun
        clock.Begin();
        int passed = 0, ends = 0;
        for (; passed < 2000; ++passed) ends += clock.Update(frame) && std::abs(passed - frames) < 3;
        CHECK(ends == 1);
        CHECK(clock.GetGameSecond() == 60);
    }
}

TEST_CASE("A killed giant is recorded and paid at once, and only a faster kill is a new record") {
    Challenge boss;
    const std::int64_t gold = MemberDataManager::GetMemberCoin();
    CHECK(boss.level->startType == "free");
    CHECK(MemberDataManager::getBosschallengeTicketsAll() == 1);
    boss.Run(10);
    boss.Strike(2);
    CHECK(boss.level->IsGameOver());
    const std::int64_t time = boss.level->KillTime();
    CHECK(time > 10000);
    CHECK(MemberDataManager::getBossKillRecord(boss.level->Boss()) == time);
    CHECK(MemberDataManager::GetMemberCoin() == gold + boss.level->Purse().CoinNum);
    CHECK(BossKills::Get().Boss1TowerId == 101);
    CHECK_FALSE(GetUIForm(EnumUIForm::BossGameOverSuccess));
    boss.Run(2);
    REQUIRE(GetUIForm(EnumUIForm::BossGameOverSuccess));
    CHECK(GetUIForm(EnumUIForm::BossGameOverSuccess)->Find<engine::Node>("timebg1")->Active());

    boss.Again();
    boss.Run(15);
    boss.Strike(2);
    boss.Run(2);
    CHECK(MemberDataManager::getBossKillRecord(boss.level->Boss()) == time);
    CHECK(GetUIForm(EnumUIForm::BossGameOverSuccess)->Find<engine::Node>("timebg2")->Active());
}

TEST_CASE("When the slime has fallen the giant burns no more: the result shows what was paid") {
    Challenge boss;
    const std::int64_t gold = MemberDataManager::GetMemberCoin();
    boss.Strike(0.1f);
    const int bars = boss.level->XuetiaoNum;
    CHECK(bars > 0);
    boss.Boss().Combat().AddBuff(
        {.BuffName = "BurnDamage", .Value1 = boss.Boss().MaxHP() / 20, .Duration = 5, .Interval1 = 0.1f},
        &boss.Hero().Combat());
    boss.Boss().Hit(boss.Hero(), 1e15f);
    CHECK(boss.level->IsGameOver());
    CHECK_FALSE(boss.level->Paused());  // it is still seen
    boss.Run(0.5f);
    boss.Strike(0.2f);  // what was on its way
    CHECK(boss.level->XuetiaoNum == bars);
    CHECK(MemberDataManager::GetMemberCoin() == gold + boss.level->Purse().CoinNum);
}

TEST_CASE("When the time is up, broken bars have paid; without any there is nothing") {
    Challenge boss;
    for (const float share : {0.1f, 0.f}) {
        CAPTURE(share);
        const std::int64_t gold = MemberDataManager::GetMemberCoin();
        if (share > 0) boss.Strike(share);
        CHECK(MemberDataManager::GetMemberCoin() == gold + boss.level->Purse().CoinNum);  // the game may be closed now
        boss.Run(88);
        CHECK_FALSE(boss.level->IsGameOver());
        boss.Run(2);
        CHECK(boss.level->IsGameOver());
        CHECK(boss.level->allTime == 0);
        CHECK((boss.level->XuetiaoNum > 0) == (share > 0));
        CHECK(MemberDataManager::GetMemberCoin() == gold + (share > 0 ? boss.level->Purse().CoinNum : 0));
        CHECK(MemberDataManager::getBossKillRecord(boss.level->Boss()) == 0);
        CHECK(GetUIForm(share > 0 ? EnumUIForm::BossGameOverDefeat : EnumUIForm::BossGameOverFail));
        boss.Again();
    }
    CHECK(GigasBattle::Get().GigBattleCnt == 3);
}

TEST_CASE("Against a giant the slime casts by itself, whatever the player has set, until the button is held") {
    Challenge boss;
    GameInfo::Change([](GameInfoDto& game) { game.SkillCastMode = game.SwitchSkillSlime = false; });
    GameSkillCastControl& casts = boss.level->Casts();
    SkillCast& skill = *casts.GetSlimeSkillBtnItem(101);
    boss.Run(2);
    CHECK(skill.ReleaseCount() == 0);
    boss.Run(2);
    CHECK(skill.ReleaseCount() == 1);
    casts.SwitchHere();
    skill.ResetSkillTimerToCdEnd();
    boss.Run(1);
    CHECK(skill.ReleaseCount() == 1);
}

TEST_CASE("Fire and flowers reach a giant, who never comes to the wall") {
    constexpr int Ysabelle = 105;
    Challenge boss;
    boss.Enter({.FightTowerIdList = {Ysabelle}});
    boss.Run(2);
    boss.HoldHero();
    const float whole = boss.Boss().HP();
    boss.Run(5);  // she has cast by herself
    CHECK(boss.Boss().HP() < whole);
    const engine::Vec3 giant = boss.Boss().GetNode().WorldPosition();
    for (int i = 0; i < 20; ++i)
        CHECK((boss.level->Allies().GetMagicFlowerPos() - giant).Flat().Length() <= 1);  // so near it suffers more
}

TEST_CASE("Wynne's magnet neither moves a giant nor holds it") {
    constexpr int Wynne = 109;
    Challenge boss;
    boss.Enter({.FightTowerIdList = {Wynne}});
    boss.Run(2);
    boss.HoldHero();
    const engine::Vec3 stood = boss.Boss().GetNode().WorldPosition();
    boss.Hero().doSkill(boss.level->Area().GetAutoSkillPos(0));
    boss.Run(1);
    CHECK(boss.Boss().Combat().CanMove());
    CHECK(boss.Boss().GetNode().WorldPosition() == stood);
}

TEST_CASE("When a giant has lost its last bar, nobody casts any more, and its fall is seen") {
    Challenge boss;
    OpenUIForm(boss.level->Screen(), engine::Ref<LevelControl>(*boss.level));
    boss.Run(0.1f);
    SkillCast& skill = *boss.level->Casts().GetSlimeSkillBtnItem(101);
    boss.Strike(2);
    CHECK(boss.level->IsGameOver());
    skill.ResetSkillTimerToCdEnd();
    CHECK_FALSE(skill.Release());
    boss.level->Tell(SkillCastEventArgs{101, skill.SkillId});  // whose hit that was
    CHECK_FALSE(boss.level->Paused());
}

TEST_CASE("Skills that wait for kills or coins have no icon before a giant, who brings none") {
    Challenge boss;
    MemberDataManager::SetTowerInfoById(129, [](TowerDataDto& slime) {
        slime.Unlock = true;
        slime.CurrentLevel = 200;
        slime.StarLevel = 10;
    });
    boss.Enter({.FightTowerIdList = {129}});
    std::set<int> shown;
    for (const auto& passive : boss.level->Casts().Passives()) shown.insert(passive.skillId);
    CHECK(!shown.empty());
    CHECK(!shown.contains(12903));
}

TEST_CASE("Giants open with their waves, and each opening is shown once") {
    LoadGameTables();
    PlayerFile player;
    using Giants = BossChallengeController;
    MemberDataManager::UnLockWorld(3);
    MemberDataManager::SetMaxMave(3, 17);
    CHECK_FALSE(Giants::DoCheckBossUnLockState());
    MemberDataManager::SetMaxMave(3, 18);
    CHECK(Giants::DoCheckBossUnLockState());
    MemberDataManager::UnLockWorld(5);
    CHECK(Giants::Unlock() == std::vector{1, 2});
    CHECK(Giants::Unlocked() == 2);
    CHECK(Giants::Unlock().empty());
    DailyEvent::Change([](DailyEventDto& daily) { daily.BossUnlockRecordMaxIndex = 4; });
    CHECK_FALSE(Giants::DoCheckBossUnLockState());
}
