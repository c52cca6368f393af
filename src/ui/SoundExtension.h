// The game's sounds by their id, as long as the player wants to hear them: PlaySound(EnumSound::tf_getreward).
#pragma once

#include <optional>
#include <string>

#include "data/EnumSound.h"

namespace kelvrax {

class SoundExtension {
public:
    // The serial id of what plays. None: switched off, unknown, or started just before.
    static std::optional<int> PlaySound(EnumSound sound, std::optional<float> volume = {});
    static void StopSound(std::optional<int> serial, float fadeOut = 0);
    static void StopHums();  // whatever would last until it is stopped, except music

    // One track at a time. The one that plays already goes on.
    static std::optional<int> PlayMusic(EnumSound track);
    static std::optional<int> ResumeMusic();  // the last track, which may have been asked for while music was off
    static void StopMusic();

    // Of a group, kept on this device.
    static void SetVolume(const std::string& group, float volume);
    static float GetVolume(const std::string& group);
    static void Mute(const std::string& group, bool mute);
    static bool IsMuted(const std::string& group);
    static void AddGroups();  // those of the tables, at the player's volumes

    // Battles turn down what heroes do when many fight.
    static inline float SkillVolume = 0.5f;
    static void SetCooldown(EnumSound sound, int milliseconds);  // in place of its own pause, where it has one
};

inline std::optional<int> PlaySound(EnumSound sound) {
    return SoundExtension::PlaySound(sound);
}

}  // namespace kelvrax
