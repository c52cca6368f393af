/*
 * Opens the pause form of a duel, plays a sound, double-taps both buttons and then checks the
 * playing sound as well as the stored settings.
 */
#include <doctest/doctest.h>

#include "Finger.h"
#include "battle/duel/Duel.h"
#include "data/player/GameInfo.h"
#include "engine/sound/Sound.h"
#include "heroes/SignedIn.h"
#include "ui/SoundExtension.h"

using namespace kelvrax;

TEST_CASE("A double tap on the sound or the music of a duel's pause turns it off") {
    const SignedIn player;
    OpenUIForm(EnumUIForm::PVPGameSetting, Ref<Duel>());
    SignedIn::Frames();
    SoundExtension::AddGroups();
    const auto hum = PlaySound(EnumSound::tf_MythWynneskill);  // of a fighter who waits, too
    // Without a sound the test ends here, because the handle is dereferenced after the taps.
    REQUIRE(hum);
    for (const char* id : {"buttonSound", "buttonMusic"}) TapTwice(SignedIn::Part(EnumUIForm::PVPGameSetting, id));
    engine::Sound::Update(1);
    CHECK_FALSE(engine::Sound::IsPlaying(*hum));
    engine::Sound::Close();
    CHECK_FALSE(GameInfo::Get().SoundController);
    CHECK_FALSE(GameInfo::Get().MusicController);
}
