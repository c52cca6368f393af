#include "ui/QualitySettingsManager.h"

#include <thread>

#include "data/player/GameInfo.h"
#include "engine/base/Log.h"
#include "engine/motion/Particles.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

const StartStep quality(StartTurn::Settling, "the graphics quality",
                        [] { QualitySettingsManager::ApplyStored(std::thread::hardware_concurrency()); });

}  // namespace

void QualitySettingsManager::ApplyQualityLevel(int code) {
    struct Level {
        const char* name;
        float particles;
    };
    const Level level = code == CODE_LOW      ? Level{"Low", 0.5f}
                        : code == CODE_MEDIUM ? Level{"Medium", 0.75f}
                                              : Level{"High", 1};
    engine::Particles::SetShare(level.particles);
    engine::Log::Debug("[Quality] Applied: code={} ({})", code, level.name);
}

void QualitySettingsManager::ApplyStored(unsigned processors) {
    const int stored = GameInfo::Get().GraphicsController;
    int code = stored;
    if (stored < 0) code = processors <= 4 ? CODE_LOW : processors < 8 ? CODE_MEDIUM : CODE_HIGH;
    if (stored > CODE_MEDIUM) code = CODE_HIGH;
    if (code != stored) GameInfo::Change([code](GameInfoDto& game) { game.GraphicsController = code; });
    ApplyQualityLevel(code);
}

}  // namespace kelvrax
