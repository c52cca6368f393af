// The loudspeaker. Without one everything stays quiet and nobody has to care.
#pragma once

#include <AL/alc.h>

#include <map>
#include <memory>

#include "engine/sound/SoundLibrary.h"

namespace kelvrax::engine {

class SoundDevice {
public:
    using Voice = unsigned;  // 0: none
    struct Playing {
        float start = 0;  // s
        float pitch = 1;
        float pan = 0;  // -1 left, 1 right
        bool loop = false;
    };

    SoundDevice();
    ~SoundDevice();
    SoundDevice(const SoundDevice&) = delete;
    SoundDevice& operator=(const SoundDevice&) = delete;

    bool Silent() const { return !context_; }
    Voice Start(const std::shared_ptr<const SoundClip>& clip, const Playing& playing, float volume);
    void SetVolume(Voice voice, float volume);
    void Stop(Voice voice);
    void Pause(bool paused);

private:
    ALCdevice* device_ = nullptr;
    ALCcontext* context_ = nullptr;
    std::map<std::shared_ptr<const SoundClip>, unsigned> buffers_;
};

}  // namespace kelvrax::engine
