// Plays sounds by name in groups. A group has so many agents, each plays one sound; when all are busy the least
// important one may have to give way. Sounds take their time and end whether or not anybody can hear them.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace kelvrax::engine {

struct PlayParams {
    float start = 0;  // s into the sound
    float volume = 1;
    float fadeIn = 0;  // s
    float pitch = 1;   // 2: an octave higher, and twice as fast
    float pan = 0;     // -1 left, 1 right
    bool loop = false;
    bool mute = false;
    int priority = 0;
};

class Sound {
public:
    // keepSamePriority: a playing sound gives way only to a more important one. False when there is such a group
    // already.
    static bool AddGroup(const std::string& name, int agents, bool keepSamePriority, bool mute, float volume);
    static bool HasGroup(std::string_view name);
    static float GroupVolume(std::string_view name);  // 0 for an unknown group
    static void SetGroupVolume(std::string_view name, float volume);
    static bool GroupMuted(std::string_view name);  // true for an unknown group
    static void SetGroupMuted(std::string_view name, bool mute);

    // `path` is "sound/NAME". The serial id counts from 1; none when the sound can't be played.
    static std::optional<int> Play(std::string_view path, std::string_view group, const PlayParams& params = {});
    static bool IsPlaying(int serial);
    static void Stop(int serial, float fadeOut = 0);  // an unknown serial is ignored
    static void StopAll();

    static void Update(float real);
    static void Pause(bool paused);  // while the game can't be seen
    static void OpenDevice();        // without it everything is silent
    static void Close();             // forgets all, the groups too
};

}  // namespace kelvrax::engine
