#include <doctest/doctest.h>

#include "../modes/LeagueGroup.h"
#include "../modes/ModeBattle.h"
#include "FaultyDisk.h"
#include "Launched.h"
#include "battle/level/ThisPlayer.h"
#include "battle/modes/BossLevelControl.h"
#include "battle/modes/FbmLevelControl.h"
#include "battle/results/ClaimAgain.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/player/Worlds.h"
#include "data/player/boss/BossChallenge.h"
#include "data/player/dungeons/DungeonsManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/Slimes.h"
#include "framework/events/FileEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "modes/league/ChampionController.h"
#include "modes/league/ChampionLevelControl.h"
#include "modes/league/ChampionRecords.h"
#include "tools/chapters/Chapter.h"
#include "ui/params/BattleParams.h"

using namespace kelvrax;

TEST_CASE("A battle begins, goes on and ends while the disk refuses, and what it earned is stored once it doesn't") {
    FaultyDisk disk;
    Launched game;
    REQUIRE(game.Reaches("ProcedureScene"));
    MemberDataManager::SetGameGuideCompleted();
    for (const auto& [wins, stays] : {std::pair(true, true), {false, true}, {false, false}}) {
        CAPTURE(wins);
        CAPTURE(stays);
        const std::int64_t before = MemberDataManager::GetMemberCoin();
        disk.Set(FaultyDisk::Full);
        const Chapter battle(1, {101}, 3);
        LevelControl& level = *Chapter::Level();
        CHECK(Launched::Comes([&] { return level.Report().AttackCount > 0; }));
        const auto reachesWave = [&](int wave) {
            return Launched::Comes([&] {
                if (!level.Waves().HasWave()) return false;
                for (EntityEnemy* enemy : level.Waves().CurrentWaveEnemyControl().Enemies())
                    if (!enemy->IsDead()) enemy->DieNow();
                return level.CurrentWaveIndex() >= wave;
            });
        };
        CHECK(reachesWave(2));
        CHECK(disk.Happened());
        const auto hears = [] { return HasUIForm(EnumUIForm::Disconnect); };
        CHECK(Launched::Comes(hears));
        CHECK(Launched::Tap("_btnConfirm"));  // in vain, but then the player can go on for a while
        int frames = 0;
        CHECK(Launched::Comes([&] { return hears() || ++frames > 200; }));
        CHECK_FALSE(hears());
        wins ? level.CompleteWaveEndCallback(2) : level.Leave();
        CHECK(Launched::Comes([&] { return HasUIForm(wins ? EnumUIForm::GameOverSuccess : EnumUIForm::GameOver); }));
        CHECK(Launched::Tap("btnHome"));
        CHECK(game.Reaches("ProcedureHome"));
        CHECK(MemberDataManager::GetMemberCoin() == before);
        disk.Set(FaultyDisk::None);
        if (stays) {
            StoreNowOrLater([] {});  // with it all that waits; the game tries so every few seconds
        } else {
            game.Start();  // the game is closed before it has
            REQUIRE(game.Reaches("ProcedureHome"));
        }
        CHECK(Launched::Comes([&] { return MemberDataManager::GetMemberCoin() > before; }));
        CHECK(MemberDataManager::GetGameWorldDto(2).UnLocket);
    }
}

TEST_CASE("Haku changes his school each time, also while that can't be stored") {
    constexpr int Haku = 117;
    FaultyDisk disk;
    ModeBattle<BossLevelControl> boss({.FightTowerIdList = {101}});
    disk.Set(FaultyDisk::Full);
    BattleOwner& owner = boss.level->Owner();
    for (const int form : {1, 0, 1}) {
        owner.KeepForm(Haku, form);
        CHECK(owner.FormOf(Haku) == form);
    }
    CHECK(disk.Happened());
    disk.Set(FaultyDisk::None);
    StoreNowOrLater([] {});
    CHECK(ThisPlayer(*boss.level).FormOf(Haku) == 1);  // in the next battle
}

TEST_CASE("What a giant, a dungeon and the league bring isn't lost when the disk refuses it at the end") {
    FaultyDisk disk;
    const auto storesLater = [&disk] {
        disk.Set(FaultyDisk::None);
        StoreNowOrLater([] {});  // with it all that waits
    };
    SUBCASE("a giant") {
        ModeBattle<BossLevelControl> boss;
        MemberDataManager::reSetBosschallengeTickets();
        boss.Enter({.FightTowerIdList = {101}});
        boss.Run(2);
        const std::int64_t before = MemberDataManager::GetMemberCoin();
        int questions = 0;  // that aren't for what waits
        const auto asked = engine::Events::Subscribe<FileTroubleEventArgs>(
            [&](const FileTroubleEventArgs& trouble) { questions += !trouble.isTriedAgain; });
        disk.Set(FaultyDisk::Full);
        boss.Strike(boss.Boss().MaxHP() * 2);
        CHECK(boss.level->IsGameOver());
        boss.Run(3);
        CHECK(HasUIForm(EnumUIForm::BossGameOverSuccess));
        constexpr int Ticket = EnumMaterial::DungeonBattleTicket;  // which no giant drops
        CHECK_NOTHROW(GiveAgain({RewardUtil::GetMaterialReward(Ticket, 2)}));
        CHECK(MemberDataManager::GetMemberCoin() == before);
        CHECK(questions == 0);
        storesLater();
        CHECK(MaterialDataManager::GetMaterialCount(Ticket) == 2);
        CHECK(MemberDataManager::GetMemberCoin() > before);
        CHECK(MemberDataManager::getBossKillRecord(boss.level->Boss()) == boss.level->KillTime());
    }
    SUBCASE("a dungeon") {
        ModeBattle<FbmLevelControl> lair;
        engine::Scene::Load("scene/Dungeon bg.lair");
        MemberDataManager::BoughtSlime(101);
        lair.level = std::make_unique<FbmLevelControl>(
            ProcedureData{.FightTowerIdList = {101}, .DungeonsId = DragonLairId, .Difficulty = 1});
        lair.level->OnEnter();
        const int before = DungeonsManager::Today(DragonLairId).left;
        disk.Set(FaultyDisk::Full);
        lair.level->Gameover(EnumGameOverType::Success, true);
        lair.Run(1);
        CHECK(HasUIForm(EnumUIForm::DungeonsGameOverSuccess));
        CHECK(lair.level->Rewards().empty());
        storesLater();
        CHECK(DungeonsManager::Today(DragonLairId).left == before - 1);
        CHECK_FALSE(lair.level->Rewards().empty());
    }
    SUBCASE("the league") {
        ModeBattle<ChampionLevelControl> run(
            {.NextSceneId = 701,
             .FightTowerIdList = {101},
             .ChampionGameConfig = std::make_shared<ChampionGameConfigDto>(LeagueGroup()),
             .StartMode = static_cast<int>(ChampionStartModeEnum::Free),
             .StartWave = 1,
             .BestWave = 20});
        run.Run(5);
        disk.Set(FaultyDisk::Full);
        ChampionRecords::Reach(*run.level, ChampionStartModeEnum::Free, 4, 20);
        run.level->Leave();
        run.Run(0.2f);
        CHECK(HasUIForm(EnumUIForm::LeagueGameOver));
        storesLater();
        REQUIRE(ChampionController::GetRecordData());
        CHECK(ChampionController::GetRecordData()->IsSettled);
    }
}
