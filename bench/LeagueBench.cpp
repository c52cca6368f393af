// A frame of a late league wave, with three slimes and all rules of a season, against one of the first chapter's last.
#include "Compare.h"
#include "battle/level/ChapterControl.h"
#include "battle/statistics/BattleStatistics.h"
#include "modes/league/ChampionLevelControl.h"
#include "tests/battle/modes/LeagueGroup.h"
#include "tests/battle/modes/ModeBattle.h"

using namespace kelvrax;

namespace {

constexpr float Spawned = 16, Measured = 4;

// A wave that has come in full, whose enemies neither fall nor win
template <class Level>
double Frame(ModeBattle<Level>& battle) {
    const auto hold = [&battle] {
        for (EntityTower* hero : battle.level->Towers().All()) {
            hero->Combat().Attributes()->HealthPointMax().SetBase(1e12);
            hero->Combat().Attributes()->HealthPoint().SetBase(1e12);
        }
        for (EntityEnemy* enemy : battle.level->Waves().CurrentWaveEnemyControl().GetAliveEnemies()) {
            enemy->Combat().Attributes()->HealthPointMax().SetBase(1e12);
            enemy->Combat().Attributes()->HealthPoint().SetBase(1e12);
        }
    };
    for (float second = 0; second < Spawned; second += 0.1f) {
        hold();
        battle.Run(0.1f);
    }
    double best = 1e9;
    for (int turn = 0; turn < 30; ++turn) {
        hold();
        best = std::min(best, Milliseconds([&] { battle.Run(Measured); }) / (Measured * 20));
    }
    return best;
}

struct Chapter : ChapterControl {
    explicit Chapter(const ProcedureData& data) : ChapterControl(1, data.FightTowerIdList) {}
};

}  // namespace

int main() {
    LoadGameTables();
    ChampionGameConfigDto group = LeagueGroup();
    for (auto& rules : group.passConfig) rules.TotalEnemies = 12;  // as the seasons have them by then
    group.WorldEffectConfig.MoveSpeed.emplace() = {{true}, 30, 0.03f};
    group.WorldEffectConfig.ForcedDodge.emplace() = {{true}, 0.1f, 0.05f};
    group.WorldEffectConfig.PoisonDamage.emplace() = {{true}, 0.5f, 0.01f, 0.01f, 3};
    ModeBattle<ChampionLevelControl> league({.NextSceneId = 703,
                                             .FightTowerIdList = {101, 104, 108},
                                             .ChampionGameConfig = std::make_shared<ChampionGameConfigDto>(group),
                                             .StartMode = static_cast<int>(ChampionStartModeEnum::Test),
                                             .StartWave = 60});
    league.level->HasCutDown = true;
    const double late = Frame(league);
    league.Leave();

    FastTravelController::SetFastTravelWaveIndex(29);
    ModeBattle<Chapter> chapter({.FightTowerIdList = {101}});
    const double usual = Frame(chapter);
    fmt::print("A frame of league wave 60: {:.3f} ms, chapter 1.30 {:.3f} ms, ratio {:.2f} (at most 1.5)\n", late,
               usual, late / usual);
}
