// Worlds whose waves don't wait for each other: the next one begins when the last enemy of this one has come, and
// whoever is on the field goes on fighting.
#include "battle/waves/WorldWaveControl.h"
#include "data/tables/enemies/DataEnemySpawnTime.h"
#include "engine/app/Events.h"
#include "framework/events/BattleEvents.h"

namespace kelvrax {
namespace {

class WaveEnemyControl12 final : public WaveEnemyControl {
public:
    using WaveEnemyControl::Plan;
    using WaveEnemyControl::WaveEnemyControl;

private:
    void EnemyDeadCallback(EntityEnemy&) override {}  // the bar counts those who are still to come
    void OnCame() override {
        --left_;
        ShowLeft();
        if (left_ == 0 && !Last()) waves_.SingleWaveEndCallback(WaveIndex());
    }
    void CheckWaveFinish() override {
        if (Last()) WaveEnemyControl::CheckWaveFinish();
    }
    bool Last() const { return WaveIndex() + 1 >= waves_.WaveCount(); }
};

class World12WaveControl final : public WorldWaveControl {
public:
    using WorldWaveControl::WorldWaveControl;

private:
    std::unique_ptr<WaveEnemyControl> AcquireWaveEnemyControl(int waveIndex) override {
        return std::make_unique<WaveEnemyControl12>(level_, *this, waveIndex, SpawnsOf(waveIndex));
    }
    void NextWave(int waveIndex, bool anew) override {
        if (!HasWave() || anew) return WorldWaveControl::NextWave(waveIndex, anew);
        static_cast<WaveEnemyControl12&>(CurrentWaveEnemyControl()).Plan(waveIndex, SpawnsOf(waveIndex));
    }
};
REGISTER_WORLD_WAVES(World12WaveControl, 12, 112, 212);

}  // namespace
}  // namespace kelvrax
