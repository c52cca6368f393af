#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Launched.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/player/Worlds.h"
#include "tools/chapters/Chapter.h"

using namespace kelvrax;

TEST_CASE("A battle goes on while the disk refuses, and what it earned is stored once it doesn't") {
    FaultyDisk disk;
    Launched game;
    REQUIRE(game.Reaches("ProcedureScene"));
    MemberDataManager::SetGameGuideCompleted();
    const Chapter battle(1, {101}, 3);
    LevelControl& level = *Chapter::Level();
    const std::int64_t before = MemberDataManager::GetMemberCoin();
    disk.Set(FaultyDisk::Full);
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
    CHECK(HasUIForm(EnumUIForm::Disconnect));  // the player hears of it
    CHECK(MemberDataManager::GetMemberCoin() == before);
    disk.Set(FaultyDisk::None);
    CHECK(Launched::Tap("_btnConfirm"));
    CHECK(Launched::Comes([&] { return MemberDataManager::GetMemberCoin() > before; }));
}
