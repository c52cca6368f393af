// What one run through all waves of a world brings, without playing it: whom the slimes meet, and what these drop with
// everything that raises the player's luck today.
//   const BattleRewardCalculator run(RatesOfPlayer(), worldId);
//   run.Rewards().CoinNum
#pragma once

#include "battle/level/BattleOwner.h"

namespace kelvrax {

struct EnemySpawnTimeData;
struct IncomeAttribute;

class BattleRewardCalculator {
public:
    BattleRewardCalculator(const DropRates& rates, int worldId);

    const BattleRewardItem& Rewards() const { return rewards_; }
    int BossCount() const { return bosses_; }
    int EliteEnemiesCount() const { return elites_; }
    int NormalEnemiesCount() const { return all_ - elites_ - bosses_; }
    int EnemyTotalCount() const { return all_; }

private:
    void Meet(const EnemySpawnTimeData& spawn);
    void Earn(const IncomeAttribute& income, int waves);

    const DropRates rates_;
    const float more_;    // of the chance that something drops
    float moreGold_ = 0;  // what privileges add is often less than a coin for each enemy
    BattleRewardItem rewards_;
    int bosses_ = 0, elites_ = 0, all_ = 0;
};

}  // namespace kelvrax
