// The battle against one of the giant bosses, whose health goes by bars.
#pragma once

#include "battle/LevelControl.h"
#include "battle/results/BossDrops.h"

namespace kelvrax {

class BossLevelControl : public LevelControl {
public:
    using LevelControl::LevelControl;

    int XuetiaoNum = 0;       // bars that were emptied
    int DiamondNum = 0;       // gems won, which are paid at its end
    int allTime = 90;         // seconds left
    engine::Vec3 boxCounter;  // where boxes fly to

    // What the giant tells
    std::vector<BossDrops::Box> BreakBars(int boss, int upTo, std::vector<BossEnemyLevelData> bars);
    void Remember(double damage) const;
    void CountGiantAttack() const;

private:
    std::optional<BossDrops> drops_;
};

}  // namespace kelvrax
