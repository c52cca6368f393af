// The training ground: developers call enemies there and measure what the heroes do to them. It counts only while such
// enemies are out.
#pragma once

#include "battle/statistics/BattleStatistics.h"

namespace kelvrax {

class LevelControl;

struct GameDataInfo {
    double Dps = 0, Td = 0, Regen = 0;
    double DpsPerSecond = 0, TdPerSecond = 0, RegenPerSecond = 0;
};

struct TrainingEnemies {
    int slayer = 0;  // there is never more than one of these
    int blood = 0, master = 0, hunter = 0, grunt = 0, shooter = 0;
};

class GameDataController : public engine::Singleton<GameDataController> {
public:
    void InitGameDataInfo();  // a battle begins
    bool IsCanResurrection() const { return counting_; }
    void AddMonster(LevelControl& level, const TrainingEnemies& enemies);
    void DelAllAndResetMonsters(LevelControl& level);

    void AddDamage(double damage) { Add(damage_, damage); }
    void AddTd(double damage) { Add(taken_, damage); }
    void AddCure(const CombatAction* action) { Add(cured_, BattleStatistics::CuredBy(action)); }
    void ResetGameData();
    GameDataInfo GetAndRefreshGameData();  // closes a second

private:
    void Add(PeriodSum& sum, double amount) const {
        if (counting_) sum.Add(amount);
    }

    PeriodSum damage_, taken_, cured_;
    bool counting_ = false;
};

}  // namespace kelvrax
