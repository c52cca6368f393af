/*
 * Applies stored graphics levels for given numbers of processors and checks the level that is kept
 * and the share of particles.
 */
#include "ui/QualitySettingsManager.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/GameInfo.h"
#include "engine/motion/Particles.h"

using namespace kelvrax;

TEST_CASE("the graphics quality is the player's choice, or what the device can do") {
    PlayerFile file;
    // A stored -1 lets the device decide: 4 processors give level 0, 6 give 1 and 8 give 3. The
    // values 2, 3 and 7 all end as 3.
    const struct {
        int stored;
        unsigned processors;
        int applied;
        float particles;
    } cases[] = {{0, 16, 0, 1}, {0, 6, 0, 0.75f}, {0, 2, 0, 0.5f},  {1, 2, 1, 0.75f},  {2, 2, 3, 1},
                 {3, 2, 3, 1},  {7, 2, 3, 1},     {-1, 4, 0, 0.5f}, {-1, 6, 1, 0.75f}, {-1, 8, 3, 1}};
    for (const auto& [stored, processors, applied, particles] : cases) {
        GameInfo::Change([&](GameInfoDto& game) { game.GraphicsController = stored; });
        QualitySettingsManager::ApplyStored(processors);
        CHECK(GameInfo::Get().GraphicsController == applied);
        CHECK(engine::Particles::Share() == particles);
    }
    // The share is global, so later tests would otherwise inherit the last one.
    engine::Particles::SetShare(1);
}
