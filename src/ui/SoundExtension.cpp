#include "ui/SoundExtension.h"

#include "data/player/GameInfo.h"
#include "data/tables/assets/DataSound.h"
#include "engine/app/View.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {
namespace {

using engine::Preferences;
using engine::Sound;

constexpr int MusicGroup = 1001, EnemyGroup = 1009, SkillGroup = 1015;
constexpr float EnemyVolume = 0.6f;

struct Playing {
    EnumSound track = EnumSound::None;
    int serial = 0;
};
std::optional<Playing> music;
EnumSound lastTrack = EnumSound::None;

std::vector<int> hums;

std::map<EnumSound, int> cooldowns;  // in milliseconds

std::optional<int> CooldownOf(EnumSound sound) {
    const auto found = cooldowns.find(sound);
    return found == cooldowns.end() ? std::nullopt : std::optional(found->second);
}

// Nobody has switched anything on before the player is known.
bool Wants(bool GameInfoDto::*what) {
    return DBComponent::IsOpen() && GameInfo::Get().*what;
}

std::optional<int> Play(EnumSound id, std::optional<float> volume) {
    const SoundData* sound = GetData<DataSound>().GetSoundDataBySoundId(static_cast<int>(id));
    if (!sound || !sound->canPlay(CooldownOf(id))) return std::nullopt;
    engine::PlayParams params = sound->Params();
    if (volume) params.volume = *volume;
    if (sound->SoundGroupData->Id == SkillGroup) params.volume = SoundExtension::SkillVolume;
    if (sound->SoundGroupData->Id == EnemyGroup) params.volume = EnemyVolume;
    sound->LastPlayTimestamp = engine::Clock::RealNow();
    const auto serial = Sound::Play(sound->AssetPath, sound->SoundGroupData->Name, params);
    if (serial && params.loop && sound->SoundGroupData->Id != MusicGroup) {
        std::erase_if(hums, [](int hum) { return !Sound::IsPlaying(hum); });
        hums.push_back(*serial);
    }
    return serial;
}

bool Exists(const std::string& group) {
    if (Sound::HasGroup(group)) return true;
    if (group.empty())
        engine::Log::Warning("Sound group is invalid.");
    else
        engine::Log::Warning("Sound group '{}' is invalid.", group);
    return false;
}

std::string SettingOf(const std::string& group, const char* what) {
    return "Setting." + group + what;
}

const bool taps =
    (engine::View::SetTapSound([](int sound) {
         PlaySound(sound == engine::View::UsualSound ? EnumSound::tf_click : static_cast<EnumSound>(sound));
     }),
     true);

}  // namespace

std::optional<int> SoundExtension::PlaySound(EnumSound sound, std::optional<float> volume) {
    if (sound == EnumSound::None || !Wants(&GameInfoDto::SoundController)) return std::nullopt;
    return Play(sound, volume);
}

void SoundExtension::StopSound(std::optional<int> serial, float fadeOut) {
    if (serial) Sound::Stop(*serial, fadeOut);
}
void SoundExtension::StopHums() {
    constexpr float FadesOut = 0.3f;
    for (const int hum : std::exchange(hums, {})) Sound::Stop(hum, FadesOut);
}

std::optional<int> SoundExtension::PlayMusic(EnumSound track) {
    if (track == EnumSound::None) return std::nullopt;
    lastTrack = track;
    return ResumeMusic();
}
std::optional<int> SoundExtension::ResumeMusic() {
    if (lastTrack == EnumSound::None || !Wants(&GameInfoDto::MusicController)) return std::nullopt;
    if (!music || music->track != lastTrack || !Sound::IsPlaying(music->serial)) {
        StopMusic();
        if (const auto serial = Play(lastTrack, {})) music = Playing{lastTrack, *serial};
    }
    return music ? std::optional(music->serial) : std::nullopt;
}

void SoundExtension::StopMusic() {
    if (const auto playing = std::exchange(music, {})) Sound::Stop(playing->serial);
}

void SoundExtension::SetVolume(const std::string& group, float volume) {
    if (!Exists(group)) return;
    Sound::SetGroupVolume(group, volume);
    Preferences::Set(SettingOf(group, "Volume"), volume);
}

float SoundExtension::GetVolume(const std::string& group) {
    return Exists(group) ? Sound::GroupVolume(group) : 0;
}

void SoundExtension::Mute(const std::string& group, bool mute) {
    if (!Exists(group)) return;
    Sound::SetGroupMuted(group, mute);
    Preferences::Set(SettingOf(group, "Muted"), mute);
}

bool SoundExtension::IsMuted(const std::string& group) {
    return !Exists(group) || Sound::GroupMuted(group);
}

void SoundExtension::SetCooldown(EnumSound sound, int milliseconds) {
    cooldowns[sound] = milliseconds;
}

void SoundExtension::AddGroups() {
    for (const DRSoundGroup* group : GetData<DataSound>().GetAllSoundGroupData()) {
        Sound::AddGroup(group->Name, group->SoundAgentCount, group->AvoidBeingReplacedBySamePriority, group->Mute,
                        group->Volume);
        Sound::SetGroupVolume(group->Name, Preferences::Get(SettingOf(group->Name, "Volume"), group->Volume));
    }
}

}  // namespace kelvrax
