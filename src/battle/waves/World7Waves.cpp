// Worlds in which every fifth wave waits for the buff wheel.
#include "battle/LevelControl.h"
#include "battle/perks/Phase.h"
#include "battle/waves/WorldWaveControl.h"
#include "battle/worldeffects/WorldEffectBase.h"
#include "engine/base/Clock.h"

namespace kelvrax {
namespace {

constexpr int WavesBetween = 5;
constexpr float Entrance = 23.f / 30;  // seconds until the first wheel, at any speed of the game

class MMWorld7WaveControl final : public WorldWaveControl {
public:
    using WorldWaveControl::WorldWaveControl;

    void Update(const BattleTime& time) override {
        if (!wheel_) WorldWaveControl::Update(time);
    }

private:
    void NextWave(int waveIndex, bool anew) override {
        WorldWaveControl::NextWave(waveIndex, anew);
        if (anew || waveIndex % WavesBetween != 0) return;
        wheel_ = true;
        if (waveIndex == 0) level_.World().InitRandomBuff();
        // The screen that sets the speed opens only when the first wave has begun.
        level_.Lasting().After(0, [this, waveIndex] {
            level_.Lasting().After(waveIndex == 0 ? Entrance * engine::Clock::Speed() : 0, [this] { Spin(); });
        });
    }
    void Spin() {
        level_.World().SpinBuffWheel([this, alive = engine::Ref<engine::Trackable>(alive_)] {
            if (alive) wheel_ = false;
        });
    }

    engine::Trackable alive_;
    bool wheel_ = false;
};
REGISTER_WORLD_WAVES(MMWorld7WaveControl, 107, 207);

}  // namespace
}  // namespace kelvrax
