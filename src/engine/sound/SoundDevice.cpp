/*
 * Plays clips through OpenAL, with one source for each sound and one buffer for each clip. Start
 * makes a source and returns its number as the voice, which SetVolume and Stop take; the caller
 * has to Stop it to give the source back. Without a context Start returns 0, and the voice 0 is
 * ignored everywhere.
 */
#include "engine/sound/SoundDevice.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <cmath>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/sound/Synthesis.h"

namespace kelvrax::engine {

SoundDevice::SoundDevice() {
    device_ = alcOpenDevice(nullptr);
    // The library has a stand-in device that swallows everything: no need to mix and upload for it.
    if (!device_ || std::string_view(alcGetString(device_, ALC_DEVICE_SPECIFIER)) == "No Output") {
        Log::Info("There is no sound device");
        return;
    }
    context_ = alcCreateContext(device_, nullptr);
    if (!context_ || !alcMakeContextCurrent(context_)) Log::Warning("The sound device can't be used");
}

// A context must not be current when it is destroyed, and it has to go before its device.
SoundDevice::~SoundDevice() {
    alcMakeContextCurrent(nullptr);
    if (context_) alcDestroyContext(context_);
    if (device_) alcCloseDevice(device_);
}

SoundDevice::Voice SoundDevice::Start(const std::shared_ptr<const SoundClip>& clip, const Playing& playing,
                                      float volume) {
    if (Silent() || clip->samples.empty()) return 0;
    Voice voice = 0;
    alGenSources(1, &voice);
    if (alGetError() != AL_NO_ERROR) return 0;  // the device plays as many as it can
    // Each clip is uploaded once. The map shares ownership of the clip, so its address can't come
    // back as another clip's and find the wrong buffer.
    const auto [buffer, isNew] = buffers_.try_emplace(clip);
    if (isNew) {
        alGenBuffers(1, &buffer->second);
        alBufferData(buffer->second, AL_FORMAT_MONO16, clip->samples.data(),
                     static_cast<ALsizei>(clip->samples.size() * 2), Synthesis::Rate);
    }
    alSourcei(voice, AL_BUFFER, static_cast<ALint>(buffer->second));
    alSourcei(voice, AL_LOOPING, playing.loop);
    alSourcef(voice, AL_PITCH, playing.pitch);
    alSourcei(voice, AL_SOURCE_RELATIVE, AL_TRUE);
    // Puts the source on a half circle of radius 1 in front of the listener: a pan of 0.6 gives z
    // = -0.8. The distance stays 1, so panning doesn't change the loudness by distance. OpenAL
    // places only mono sounds like this.
    alSource3f(voice, AL_POSITION, playing.pan, 0, -std::sqrt(std::max(0.0f, 1 - playing.pan * playing.pan)));
    alSourcef(voice, AL_GAIN, volume);
    alSourcef(voice, AL_SEC_OFFSET, playing.start);
    alSourcePlay(voice);
    return voice;
}

void SoundDevice::SetVolume(Voice voice, float volume) {
    if (voice) alSourcef(voice, AL_GAIN, volume);
}

void SoundDevice::Stop(Voice voice) {
    // Deleting a source that is playing stops it first.
    if (voice) alDeleteSources(1, &voice);
}

void SoundDevice::Pause(bool paused) {
    if (Silent()) return;
    // Pausing a device is an extension; where it is missing the call is null and the sounds play
    // on.
    const auto call = reinterpret_cast<LPALCDEVICEPAUSESOFT>(
        alcGetProcAddress(device_, paused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT"));
    if (call) call(device_);
}

}  // namespace kelvrax::engine
