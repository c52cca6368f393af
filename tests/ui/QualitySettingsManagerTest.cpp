#include "ui/QualitySettingsManager.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/GameInfo.h"
#include "engine/motion/Particles.h"

using namespace kelvrax;

TEST_CASE("the graphics quality is the player's choice, or what the device can do") {
    PlayerFile file;
    const struct {
        int stored;
        unsigned processors;
        int applied;
    } cases[] = {{0, 16, 0}, {1, 2, 1}, {2, 2, 3}, {3, 2, 3}, {7, 2, 3}, {-1, 4, 0}, {-1, 6, 1}, {-1, 8, 3}};
    for (const auto& [stored, processors, applied] : cases) {
        GameInfo::Change([&](GameInfoDto& game) { game.GraphicsController = stored; });
        QualitySettingsManager::ApplyStored(processors);
        CHECK(GameInfo::Get().GraphicsController == applied);
    }
    engine::Particles::SetShare(1);
}
