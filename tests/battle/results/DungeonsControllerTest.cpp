#include "battle/results/DungeonsController.h"

#include <doctest/doctest.h>

#include "Launched.h"
#include "Player.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberAccountDto.h"
#include "data/player/MemberEnemyUnlockedDto.h"
#include "data/player/Worlds.h"
#include "data/player/dungeons/DungeonsManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "store/GiftShop.h"

using namespace kelvrax;

TEST_CASE("Old files get their enemies and a possible difficulty at the start, as soon as the server knows") {
    Launched game;
    REQUIRE(game.ComesHome());
    MemberDungeons::Change(1, [](MemberDungeonInfo& lair) { lair.MaxPassDifficulty = 200; });
    MemberDataManager::SetMaxMave(1, 3);
    GameInfo::Change([](GameInfoDto& old) { old.MemberEnemyUnLock = 0; });
    game.Start();
    REQUIRE(game.Reaches("ProcedureHome"));
    CHECK(MemberDungeons::Find(1).MaxPassDifficulty == 180);
    CHECK(MemberDungeons::Find(1).ResetErrorNum == 1);
    CHECK(UnlockedEnemies::Has(101));
    CHECK_FALSE(UnlockedEnemies::Has(103));
}

TEST_CASE("Who leaves a dungeon finds the page that they wanted") {
    std::string page;
    const auto listening = engine::Events::Subscribe<QuestGoToPagesEventArgs>([&](const QuestGoToPagesEventArgs& to) {
        page = to.PageType;
        CHECK((to.SecondPageType == EnumSecondPageType::Dungeon) == (page == "DailyEvent"));
    });
    for (const auto& [node, expected] : {std::pair{0, "DailyEvent"}, {1, "Talents"}, {2, "DailyEvent"}, {3, "Equip"}}) {
        DungeonsController::Instance().SetGameToHomeNode(node);
        DungeonsController::Instance().HandleToHomeNode();
        engine::App::Frame(0.02f);
        CHECK(page == expected);
    }
    engine::Session::End();
}

TEST_CASE("What a difficulty gives grows in steps up to its limit, and some of it comes only with the first win") {
    const Player file;
    const DRSettingFbmBonus row{.StartDifficulty = 10,
                                .RewardsBase = "5004&3",
                                .RewardsMax = "5004&5#5005&1",
                                .RewardsGrowth = 0.5f,
                                .RewardChance = 0.5f,
                                .RewardChanceGrowth = 0.1f,
                                .DifficultyInterval = 5};
    for (const auto& [difficulty, count, chance] : {std::tuple{14, 3, 0.5f}, {15, 4, 0.6f}, {22, 5, 0.7f}}) {
        const auto rewards = DungeonsController::ParseRewards(row, difficulty);
        REQUIRE(rewards.size() == 1);
        CHECK(rewards.front().Num == count);
        CHECK(rewards.front().Prob == doctest::Approx(chance));
    }
    const auto hoard = [] {
        return std::ranges::count(DungeonsController::GetDungeonDifficultyRewards(1, 10), "5008",
                                  &RewardsDto::PropCode);
    };
    CHECK(hoard() == 1);
    DungeonsManager::RecordWin(1, 10);
    CHECK(hoard() == 0);
}

TEST_CASE("A win and a sweep are stored as a whole or not at all, whenever the game ends") {
    for (const bool sweep : {false, true}) {
        CAPTURE(sweep);
        const Player file;
        DungeonsController::Win(1, 2);  // the file knows all that is written
        const auto now = [] {
            return std::tuple(DungeonsManager::Today(1).left, MemberDungeons::Find(1).MaxPassDifficulty,
                              GiftShop::Goods());
        };
        const auto before = now();
        int write = 0;
        while ((now() == before)) {
            REQUIRE(write < 100);
            GiftShop::EndAtWrite(++write);
            try {
                sweep ? DungeonsController::Sweep(1, 2, 1) : DungeonsController::Win(1, 3);
            } catch (const std::exception&) {  // it has ended
            }
        }
        GiftShop::EndAtWrite(0);
        CHECK(write > 3);
        const auto [left, passed, goods] = now();
        CHECK(left == std::get<0>(before) - 1);
        CHECK(passed == (sweep ? 2 : 3));
        CHECK(goods.at("material 5004") == 2 * 13);
    }
    engine::Session::End();
}

TEST_CASE("Sweeps pay what as many fights pay, draw by draw, and nobody sweeps more often than there are attempts") {
    const auto sum = [](bool sweep) {
        const Player file;
        Collection<MemberAccountDto>::Add({.UserId = "Ann"});  // draws are fixed for each player
        MaterialDataManager::AddMaterialCount(EnumMaterial::DungeonBattleTicket, 200);
        DungeonsManager::RecordWin(1, 60);
        std::map<std::string, std::int64_t> all;
        for (int i = 0; i < (sweep ? 20 : 200); ++i)
            for (const RewardsDto& won : sweep ? DungeonsController::Sweep(1, 60, 10) : DungeonsController::Win(1, 60))
                all[won.PropCategory == "Material" ? won.PropCode : won.PropCategory] += won.GetCount();
        CHECK(DungeonsManager::Today(1).left == 2);
        CHECK(DungeonsController::Sweep(1, 60, 3).empty());
        CHECK(DungeonsManager::Today(1).left == 2);
        return all;
    };
    const auto fought = sum(false);
    CHECK(fought.size() >= 4);
    CHECK((fought == sum(true)));
    engine::Session::End();
}
