// The waves of one world, one after the other. When one is over it pays for it, and after the last one the world is
// won. A few worlds have an order of their own:
//   class World12WaveControl final : public WorldWaveControl { … };
//   REGISTER_WORLD_WAVES(World12WaveControl, 12, 112, 212);
#pragma once

#include "battle/waves/WaveEnemyControl.h"

namespace kelvrax {

struct DRWorldLevel;

class WorldWaveControl {
public:
    static std::unique_ptr<WorldWaveControl> Create(LevelControl& level, int worldId);
    WorldWaveControl(LevelControl& level, int worldId);
    virtual ~WorldWaveControl() = default;

    virtual void Update(const BattleTime& time);
    virtual void StartWave(int waveIndex);
    virtual void SingleWaveEndCallback(int waveIndex);
    void StopForRevive();  // the field is cleared; StartWave goes on with the wave of whoever was left

    int CurrentWaveIndex() const { return index_; }  // between two waves that of the next
    virtual int WaveCount() const { return static_cast<int>(rows_.size()); }
    bool HasWave() const { return static_cast<bool>(wave_); }
    WaveEnemyControl& CurrentWaveEnemyControl() const { return *wave_; }
    void UpdateSceneWaveInfo(int waveIndex) const;

protected:
    virtual std::unique_ptr<WaveEnemyControl> AcquireWaveEnemyControl(int waveIndex);
    void GoOnWith(int waveIndex);                     // after a moment
    virtual void NextWave(int waveIndex, bool anew);  // anew: after a revival, on a field that was cleared
    std::vector<EnemySpawnTimeData> SpawnsOf(int waveIndex) const;

    LevelControl& level_;
    const std::vector<const DRWorldLevel*> rows_;

private:
    void TickWorldEffect(float seconds);

    std::unique_ptr<WaveEnemyControl> wave_, over_;
    int index_ = 0;
    bool isNext_ = false, reviving_ = false;
    float untilNext_ = 0, untilTick_ = 0;
};

using WorldWavesMaker = std::unique_ptr<WorldWaveControl> (*)(LevelControl& level, int worldId);
bool AddWorldWaves(std::initializer_list<int> worlds, WorldWavesMaker make);

#define REGISTER_WORLD_WAVES(Class, ...)                                                                  \
    static const bool worldWaves##Class = ::kelvrax::AddWorldWaves(                                       \
        {__VA_ARGS__},                                                                                    \
        [](::kelvrax::LevelControl& level, int worldId) -> std::unique_ptr<::kelvrax::WorldWaveControl> { \
            return std::make_unique<Class>(level, worldId);                                               \
        })

}  // namespace kelvrax
