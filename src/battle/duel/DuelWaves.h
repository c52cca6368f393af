// The enemies on one side of a duel. Waves follow each other by the clock, whoever is still there from the last one,
// and whom the rival has defeated gets up in between.
#pragma once

#include "battle/waves/WorldWaveControl.h"

namespace kelvrax {

class DuelSide;

class DuelField final : public WaveEnemyControl {
public:
    DuelField(DuelSide& side, WorldWaveControl& waves);
    void Update(const BattleTime& time) override;
    EntityEnemy* GetUp(EnemyElement enemy);  // defeated over there

private:
    EntityEnemy* Come(EnemyElement enemy, float x, float height, bool getsUp);  // height: 0 to 1, within the area

    DuelSide& side_;
    int wave_ = 0;
    float since_ = 0;  // it began
    std::deque<EnemyElement> next_;
};

class DuelWaves final : public WorldWaveControl {
public:
    explicit DuelWaves(DuelSide& side);
    int WaveCount() const override { return 1; }
    DuelField& Field() const { return static_cast<DuelField&>(CurrentWaveEnemyControl()); }

private:
    std::unique_ptr<WaveEnemyControl> AcquireWaveEnemyControl(int) override;
    DuelSide& side_;
};

}  // namespace kelvrax
