#include "ui/QualitySettingsManager.h"

#include <algorithm>

#include "data/player/GameInfo.h"
#include "engine/base/Log.h"
#include "engine/motion/Particles.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

const StartStep quality(StartTurn::Settling, "the graphics quality",
                        [] { QualitySettingsManager::ApplyStored(std::thread::hardware_concurrency()); });

struct Level {
    const char* name;
    float particles;
};

Level LevelOf(int code) {
    if (code == QualitySettingsManager::CODE_LOW) return {"Low", 0.5f};
    if (code == QualitySettingsManager::CODE_MEDIUM) return {"Medium", 0.75f};
    return {"High", 1};
}

int CodeFor(unsigned processors) {
    using Manager = QualitySettingsManager;
    return processors <= 4 ? Manager::CODE_LOW : processors < 8 ? Manager::CODE_MEDIUM : Manager::CODE_HIGH;
}

}  // namespace

void QualitySettingsManager::ApplyQualityLevel(int code, unsigned processors) {
    const float particles = std::max(LevelOf(code).particles, LevelOf(CodeFor(processors)).particles);
    engine::Particles::SetShare(particles);
    engine::Log::Debug("[Quality] Applied: code={} ({})", code, LevelOf(code).name);
}

void QualitySettingsManager::ApplyStored(unsigned processors) {
    const int stored = GameInfo::Get().GraphicsController;
    int code = stored < 0 ? CodeFor(processors) : stored;
    if (stored > CODE_MEDIUM) code = CODE_HIGH;
    if (code != stored) GameInfo::Change([code](GameInfoDto& game) { game.GraphicsController = code; });
    ApplyQualityLevel(code, processors);
}

}  // namespace kelvrax
