/*
 * Checks what the game mends in old player files when it starts, and which page a player lands on
 * after a dungeon. The first case starts the game twice, with the old values written in between.
 * The second listens for the event that HandleToHomeNode leads to.
 */
#include "modes/dungeons/DungeonsController.h"

#include <doctest/doctest.h>

#include "Launched.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberEnemyUnlockedDto.h"
#include "data/player/Worlds.h"
#include "data/player/profile/ProgressRecords.h"

using namespace kelvrax;

TEST_CASE("Old files get their enemies and a possible difficulty at the start, as soon as the server knows") {
    Launched game;
    REQUIRE(game.ComesHome());
    // The old values are written between two starts, so the second start is the one that corrects
    // them. The difficulty of 200 comes down to 180, and ResetErrorNum notes one correction.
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
        // The second page has to be the dungeons' exactly when the first one is DailyEvent. The
        // page is stored before this comparison, which needs it.
        CHECK((to.SecondPageType == EnumSecondPageType::Dungeon) == (page == "DailyEvent"));
    });
    // The two nodes that lead to DailyEvent have another one between them, so a page left over
    // from the round before can't pass for a new one.
    for (const auto& [node, expected] : {std::pair{0, "DailyEvent"}, {1, "Talents"}, {2, "DailyEvent"}, {3, "Equip"}}) {
        DungeonsController::Instance().SetGameToHomeNode(node);
        DungeonsController::Instance().HandleToHomeNode();
        // The frame gives the event its chance to arrive before the page is read.
        engine::App::Frame(0.02f);
        CHECK(page == expected);
    }
    engine::Session::End();
}
