/*
 * Checks sounds and music against the player's switches, the volumes kept in the preferences and
 * the clock that holds back repeated clicks. Groups are added before their volumes count, and the
 * sound is closed at the end of each test, since it is shared. Music is handled as one current
 * piece, which can be stopped and resumed.
 */
#include "ui/SoundExtension.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/GameInfo.h"
#include "data/tables/GameTables.h"
#include "data/tables/assets/DataSound.h"
#include "engine/base/Clock.h"
#include "engine/device/Preferences.h"
#include "engine/sound/Sound.h"

using namespace kelvrax;

TEST_CASE("sounds and music play when the player wants them, and volumes are kept on the device") {
    LoadGameTables();
    CHECK_FALSE(PlaySound(EnumSound::tf_click));  // nobody has signed in
    PlayerFile file;
    // This has to be stored before AddGroups, which gives the group its kept volume.
    engine::Preferences::Set("Setting.MusicVolume", 0.3f);
    SoundExtension::AddGroups();
    CHECK(engine::Sound::GroupVolume("Music") == 0.3f);
    CHECK(PlaySound(EnumSound::tf_victory));

    const auto home = SoundExtension::PlayMusic(EnumSound::bgmusic_home);
    REQUIRE(home);
    // Asking for the piece that plays gives the same handle and doesn't start it again.
    CHECK(SoundExtension::PlayMusic(EnumSound::bgmusic_home) == home);
    GameInfo::Change([](GameInfoDto& info) { info.MusicController = info.SoundController = false; });
    // The switch refuses a new piece but doesn't end the one that plays. The refused piece is
    // still remembered for ResumeMusic.
    CHECK_FALSE(SoundExtension::PlayMusic(EnumSound::bgmusic_battle));
    CHECK(engine::Sound::IsPlaying(*home));
    CHECK_FALSE(PlaySound(EnumSound::tf_victory));
    SoundExtension::StopMusic();
    CHECK_FALSE(engine::Sound::IsPlaying(*home));
    GameInfo::Change([](GameInfoDto& info) { info.MusicController = true; });
    const auto resumed = SoundExtension::ResumeMusic();  // that of the place where the player is now
    REQUIRE(resumed);
    // The equal handle shows that the battle music was resumed, though the home music was the last
    // to be heard.
    CHECK(SoundExtension::PlayMusic(EnumSound::bgmusic_battle) == resumed);
    SoundExtension::StopMusic();

    SoundExtension::SetVolume("Music", 0.7f);
    CHECK(engine::Preferences::Get("Setting.MusicVolume", 0.0f) == 0.7f);
    CHECK(SoundExtension::GetVolume("Music") == 0.7f);
    SoundExtension::Mute("Music", true);
    CHECK(SoundExtension::IsMuted("Music"));

    SoundExtension::SetVolume("Crickets", 0.7f);  // there is no such group
    // The fallback of 0.1 comes back, so nothing was stored for the missing group.
    CHECK(engine::Preferences::Get("Setting.CricketsVolume", 0.1f) == 0.1f);
    CHECK(SoundExtension::GetVolume("Crickets") == 0);
    CHECK(SoundExtension::IsMuted("Crickets"));
    engine::Sound::Close();
}

TEST_CASE("taps are heard also after the device's clock was set back") {
    LoadGameTables();
    const PlayerFile file;
    SoundExtension::AddGroups();
    // The time of the last click is kept in the table's data and could stem from an earlier test.
    GetData<DataSound>().GetSoundDataBySoundId(static_cast<int>(EnumSound::tf_click))->LastPlayTimestamp.reset();
    engine::Clock::StepFrom(1'800'000'000'000);
    CHECK(PlaySound(EnumSound::tf_click));
    CHECK_FALSE(PlaySound(EnumSound::tf_click));
    // The last click now lies far in the future. A click at this moment is still refused, but one
    // second later it is heard, without waiting for the old time to come round.
    engine::Clock::StepFrom(1'700'000'000'000);
    CHECK_FALSE(PlaySound(EnumSound::tf_click));
    engine::Clock::Advance(1);
    CHECK(PlaySound(EnumSound::tf_click));
    engine::Clock::Reset();
    engine::Sound::Close();
}
