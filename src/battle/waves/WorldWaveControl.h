// The waves of one world, one after the other. When one is over it pays for it, and after the last one the world is won.
#pragma once

#include "battle/waves/WaveEnemyControl.h"

namespace kelvrax {

struct DRWorldLevel;

class WorldWaveControl {
public:
    WorldWaveControl(LevelControl& level, int worldId);
    virtual ~WorldWaveControl() = default;

    virtual void Update(const BattleTime& time);
    virtual void StartWave(int waveIndex);
    virtual void SingleWaveEndCallback(int waveIndex);
    void StopForRevive();  // the field is cleared; StartWave goes on with the wave of whoever was left

    int CurrentWaveIndex() const { return index_; }  // between two waves that of the next
    int WaveCount() const { return static_cast<int>(rows_.size()); }
    bool HasWave() const { return static_cast<bool>(wave_); }
    WaveEnemyControl& CurrentWaveEnemyControl() const { return *wave_; }
    void UpdateSceneWaveInfo(int waveIndex) const;

protected:
    virtual std::unique_ptr<WaveEnemyControl> AcquireWaveEnemyControl(int waveIndex);
    void GoOnWith(int waveIndex);  // after a moment

    LevelControl& level_;
    const std::vector<const DRWorldLevel*> rows_;

private:
    void TickWorldEffect(float seconds);
    void PayIncome();

    std::unique_ptr<WaveEnemyControl> wave_, over_;
    int index_ = 0;
    bool isNext_ = false, reviving_ = false;
    float untilNext_ = 0, untilTick_ = 0;
};

}  // namespace kelvrax
