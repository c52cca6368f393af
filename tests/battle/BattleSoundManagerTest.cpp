#include "battle/BattleSoundManager.h"

#include "battle/developer/BattleSoundData.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/tables/GameTables.h"
#include "data/tables/assets/DataSound.h"
#include "engine/base/Clock.h"
#include "engine/sound/Sound.h"
#include "ui/SoundExtension.h"

using namespace kelvrax;
using engine::Clock;

TEST_CASE("the more heroes stand, the longer each of them pauses and the quieter their skills are") {
    const PlayerFile file;
    LoadGameTables();
    SoundExtension::AddGroups();
    SoundTestController::Change([](BattleSoundData& data) { data.TowerCoolDown31 = 500; });
    const struct {
        std::vector<int> standing;
        int shoots;
        int pause;  // ms; 0: it isn't heard
        float skills;
    } cases[] = {
        {{104}, 104, 160, 0.6f},
        {{104, 101}, 104, 210, 0.5f},
        {{104, 101}, 101, 240, 0.5f},
        {{104, 101, 107}, 104, 500, 0.5f},
        {{104, 101, 107}, 107, 270, 0.5f},
        {{104, 101, 107, 110}, 104, 0, 7},
        {{}, 104, 0, 7},
    };
    GetData<DataSound>()
        .GetSoundDataBySoundId(static_cast<int>(EnumSound::tf_fireslimeattack))
        ->LastPlayTimestamp.reset();
    for (const auto& [standing, shoots, pause, skills] : cases) {
        Clock::Advance(10);
        engine::Sound::StopAll();
        SoundExtension::SkillVolume = 7;
        BattleSoundManager::PlayAttackSound(EnumSound::tf_fireslimeattack, shoots, standing);
        CHECK(SoundExtension::SkillVolume == skills);
        Clock::Advance(0.00099f * static_cast<float>(pause));
        CHECK(SoundExtension::PlaySound(EnumSound::tf_fireslimeattack).has_value() == (pause == 0));
        Clock::Advance(1);
        CHECK(SoundExtension::PlaySound(EnumSound::tf_fireslimeattack));
    }
    SoundExtension::SkillVolume = 0.5f;
    Clock::Reset();
    engine::Sound::Close();
}
