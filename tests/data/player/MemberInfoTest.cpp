/*
 * Checks the defaults of the member and game records and what is derived from them: the skill cast
 * mode, the end of a monthly card and the enemies already explained. Changes go through the
 * records, and the file is reopened where they must last.
 */
#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "framework/GameMode.h"

using namespace kelvrax;

TEST_CASE("a new player's records hold what the game begins with, and are stored with their first change") {
    PlayerFile file;
    CHECK(MemberInfo::Get().Dynamism == 30);
    CHECK(GameInfo::Get().TlQuickCount == 3);
    MemberInfo::Change([](MemberInfoDto& member) { member.Name = "Ann"; });
    GameInfo::Change([](GameInfoDto& game) { game.SkillCastMode = 2; });
    file.Reopen();
    // Read from the file itself, so the defaults must have been stored along with the changed
    // name.
    const auto member = DBComponent::FindOne<MemberInfoDto>();
    CHECK(member->MaxLevelHellBoxId == 20000);
    CHECK(member->LastResetCrystalStore == MinDateTime);
    CHECK_FALSE(member->Version.empty());
    CHECK(DBComponent::FindOne<GameInfoDto>()->MaxLeaveTime == "0");
}

TEST_CASE("dungeons and guild raids decide how skills are cast, without changing the player's choice") {
    const PlayerFile file;
    GameInfo::Change([](GameInfoDto& game) { game.SkillCastMode = 2; });
    const auto mode = [](GameMode in) {
        CurrentGameMode = in;
        return MemberDataManager::GetSkillCastMode();
    };
    CHECK(mode(GameMode::Dungeons) == 1);
    CHECK(mode(GameMode::GuildRaid) == 0);
    // The player's 2 is back, so the two modes before have overridden it without storing anything.
    CHECK(mode(GameMode::Normal) == 2);
}

TEST_CASE("an old monthly card ends 30 days after it was bought") {
    const PlayerFile file;
    const auto bought = [](const char* date) {
        GameInfo::Change([&](GameInfoDto& game) { game.LastBuyMonthlyCardDate = date; });
        return MemberDataManager::GetMonthlyCardExpiryDate();
    };
    // 2024 is a leap year: 29 days lead from 31 January to 29 February, and the 30th to 1 March.
    CHECK(bought("2024-01-31 10:00:00") == "2024-03-01");
    CHECK(bought("soon") == "");
    // A stored expiry date takes precedence over the one worked out from the purchase.
    GameInfo::Change([](GameInfoDto& game) { game.MonthlyCardExpiryDate = "2024-05-01"; });
    CHECK(bought("2024-01-31 10:00:00") == "2024-05-01");
}

TEST_CASE("an enemy's first appearance is explained once") {
    PlayerFile file;
    CHECK_FALSE(MemberDataManager::isNewEnemyTips(4));
    MemberDataManager::insertNewEnemyTipsRecords(4);
    file.Reopen();
    CHECK(MemberDataManager::isNewEnemyTips(4));
    CHECK_FALSE(MemberDataManager::isNewEnemyTips(5));
}
