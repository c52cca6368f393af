#include "battle/worldeffects/Haste.h"

#include "battle/LevelControl.h"
#include "battle/waves/WorldWaveControl.h"

namespace kelvrax {

// At most one step a frame, and what is left of it is lost.
void Haste::Update(LevelControl& level, float seconds) {
    passed_ += seconds;
    if (passed_ >= period_) {
        passed_ = 0;
        ++steps_;
    }
    if (std::exchange(given_, steps_) == steps_ || !level.Waves().HasWave()) return;
    for (EntityEnemy* enemy : level.Waves().CurrentWaveEnemyControl().GetAliveEnemies()) Reach(*enemy);
}
void Haste::Reach(EntityEnemy& enemy) const {
    if (steps_ > 0) enemy.Combat().ResetBuffValue({.BuffName = "WorldEffectMoveSpeed", .Value1 = MoveSpeed() * 100});
}

}  // namespace kelvrax
