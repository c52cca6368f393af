#include "data/player/tasks/MemberTasks.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/TaskEnums.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/tasks/QuestPeriods.h"
#include "data/tables/GameTables.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

namespace {

struct Player : PlayerFile {
    Player() {
        LoadGameTables();
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-01 23:59:00"));
    }
    ~Player() { engine::Session::End(); }
};

void Count(TaskEnums task) {
    engine::Events::FireNow(TaskRenewEventArgs{{{1, task, false}}});
}

std::int64_t Counted(const char* task) {
    return Records<&TaskConditionDto::key>::Find(task).conditionRes;
}

}  // namespace

TEST_CASE("the quests of the day count from nothing with each new day, and rest once they are done") {
    const Player player;
    TaskComponent::Instance();
    for (int i = 0; i < 5; ++i) {
        Count(TaskEnums::NewTodayPlayGames);
        Count(TaskEnums::NBPlayGames);
    }
    CHECK(Counted("NewTodayPlayGames") == 3);
    CHECK(Counted("NBPlayGames") == 5);
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-02 00:00:00"));
    Count(TaskEnums::NewTodayPlayGames);
    CHECK(Counted("NewTodayPlayGames") == 1);
    CHECK(Counted("NBPlayGames") == 5);
}

TEST_CASE("the quests of the week count from nothing on Monday") {
    const Player player;
    TaskComponent::Instance();
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-05 23:59:00"));
    Count(TaskEnums::WeeklyTotalLoginDays);
    Count(TaskEnums::WeeklyTotalLoginDays);
    CHECK(Counted("WeeklyTotalLoginDays") == 2);
    MaterialDataManager::AddMaterialCount(EnumMaterial::WeeklyActivation, 40);
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-06 00:00:00"));
    Count(TaskEnums::WeeklyTotalLoginDays);
    CHECK(Counted("WeeklyTotalLoginDays") == 1);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::WeeklyActivation) == 0);
}
