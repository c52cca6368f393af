// What a battle of the chapters counts towards quests: who was killed, waves, wins and defeats.
#pragma once

#include <vector>

#include "framework/events/TaskRenewEventArgs.h"

namespace kelvrax {

class EntityEnemy;
class LevelControl;

class BattleTasks {
public:
    explicit BattleTasks(LevelControl& level) : level_(level) {}

    void Killed(const EntityEnemy& enemy);
    void WaveWon();
    void Won(bool newWorld);                  // it is the first time that the next one opens
    void WonLastWorld(std::int64_t missing);  // there is no next one; so many were never counted
    void Lost();

private:
    using List = std::vector<FireTaskConditionDto>;
    void AddKills(List& list);  // those since the last time
    void AddPlayed(List& list, int waves) const;

    LevelControl& level_;
    int normal_ = 0, elite_ = 0, all_ = 0;
};

}  // namespace kelvrax
