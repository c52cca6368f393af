// What a battle of the chapters counts towards quests: who was killed, waves, wins and defeats.
#pragma once

#include <vector>

#include "framework/GameMode.h"
#include "framework/events/TaskRenewEventArgs.h"

namespace kelvrax {

class EntityEnemy;
class LevelControl;

// Which quests count these, also for slimes that travel through a world by themselves
using BattleDeeds = std::vector<FireTaskConditionDto>;
BattleDeeds BossesKilled(int bosses);  // at once: for the guild that is one
BattleDeeds EnemiesKilled(int normal, int elite, int all);
BattleDeeds WavesWon(GameMode mode, int waves);
BattleDeeds Played();

class BattleTasks {
public:
    explicit BattleTasks(LevelControl& level) : level_(level) {}

    void Killed(const EntityEnemy& enemy);
    void WaveWon();
    void Won(bool newWorld);                  // it is the first time that the next one opens
    void WonLastWorld(std::int64_t missing);  // there is no next one; so many were never counted
    void Lost();

private:
    BattleDeeds Kills();  // since the last time
    BattleDeeds PlayedHere(int waves) const;

    LevelControl& level_;
    int normal_ = 0, elite_ = 0, all_ = 0;
};

}  // namespace kelvrax
