/*
 * Keeps a fixed number of agents in each named group and gives one to each sound that is played.
 * Play picks an agent, numbers it with a fresh serial and tries to start its voice; Update then
 * moves the agents' positions and fades on until they are free again. The state sits in one
 * player, made by the first call that needs it and dropped by Close. Positions advance by the time
 * given to Update and not by the device, so sounds end on time even with no device or no voice.
 */
#include "engine/sound/Sound.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/sound/SoundDevice.h"
#include "engine/sound/SoundLibrary.h"

namespace kelvrax::engine {
namespace {

struct Agent {
    int serial = 0;  // 0: free
    std::string name;
    PlayParams params;
    std::shared_ptr<const SoundClip> clip;  // none while it is being made
    SoundDevice::Voice voice = 0;
    float position = 0;             // s into the sound
    float fade = 1, fadeSpeed = 0;  // a part a second
};

struct Group {
    std::vector<Agent> agents;
    bool keepSamePriority = false, mute = false;
    float volume = 1;
};

struct Player {
    std::map<std::string, Group, std::less<>> groups;
    SoundLibrary library{SoundBook::Read("content/sounds.txt")};
    std::unique_ptr<SoundDevice> device;
    int lastSerial = 0;
    XorShiftRandom chance{1};  // its own: sounds must not change how a battle goes

    // The pointer stays good while groups are added, as a map doesn't move its entries.
    Group* Find(std::string_view name) {
        const auto found = groups.find(name);
        return found == groups.end() ? nullptr : &found->second;
    }
};

std::unique_ptr<Player> player;

Player& ThePlayer() {
    if (!player) player = std::make_unique<Player>();
    return *player;
}

// Muting only makes the product 0. The sound keeps its agent and its position and is heard again
// in the right place once the mute is gone.
float VolumeOf(const Group& group, const Agent& agent) {
    return group.mute || agent.params.mute ? 0 : group.volume * agent.params.volume * agent.fade;
}

// Needs the player to exist. The voice has to be stopped before the reset, which forgets its
// number; the reset also makes the serial 0 and the fade 1, and Play relies on both.
void Free(Agent& agent) {
    if (player->device) player->device->Stop(agent.voice);
    agent = {};
}

void ApplyVolume(const Group& group) {
    if (!player->device) return;
    for (const Agent& agent : group.agents) player->device->SetVolume(agent.voice, VolumeOf(group, agent));
}

// A free one, else the least important, of these the one that has played longest.
Agent* Choose(Group& group, int priority) {
    // Tuples compare from left to right: free before busy, then the lower priority, then the lower
    // serial, which is the sound that began earlier.
    const auto rank = [](const Agent& agent) {
        return std::tuple(agent.serial != 0, agent.serial ? agent.params.priority : 0, agent.serial);
    };
    const auto least = std::min_element(group.agents.begin(), group.agents.end(),
                                        [&](const Agent& a, const Agent& b) { return rank(a) < rank(b); });
    if (least == group.agents.end()) return nullptr;
    const bool gives = !least->serial || least->params.priority < priority ||
                       (least->params.priority == priority && !group.keepSamePriority);
    return gives ? &*least : nullptr;
}

// A sound that had to be made first joins in where it would be by now.
void Begin(const Group& group, Agent& agent) {
    agent.clip = player->library.Find(agent.name);
    if (!agent.clip || !player->device) return;
    const float length = agent.clip->Seconds();
    // A sound that is already past its end gets no voice, and Advance frees it. A loop goes on
    // instead: at position 7.5 in a clip of 2 s it starts at 1.5.
    if (length <= 0 || (!agent.params.loop && agent.position >= length)) return;
    agent.voice = player->device->Start(
        agent.clip, {std::fmod(agent.position, length), agent.params.pitch, agent.params.pan, agent.params.loop},
        VolumeOf(group, agent));
}

// Tries Begin again in each step until the clip is there, while the position runs on. Without a
// clip the length is unknown, so the sound can't be over yet. Pitch counts as speed: 0.5 s at
// pitch 2 moves the position by 1 s.
void Advance(const Group& group, Agent& agent, float real) {
    agent.position += real * agent.params.pitch;
    if (!agent.clip) Begin(group, agent);
    const bool over = agent.clip && !agent.params.loop && agent.position >= agent.clip->Seconds();
    if (agent.fadeSpeed != 0) {
        agent.fade = std::clamp(agent.fade + agent.fadeSpeed * real, 0.0f, 1.0f);
        if (player->device) player->device->SetVolume(agent.voice, VolumeOf(group, agent));
    }
    // A fade that has reached 0 ends the sound only on the way down; one that fades in also starts
    // at 0.
    if (over || (agent.fadeSpeed < 0 && agent.fade <= 0))
        Free(agent);
    else if (agent.fade >= 1)
        agent.fadeSpeed = 0;
}

Agent* FindAgent(int serial) {
    // Free agents have the serial 0, so without this check a 0 would find one of them. A serial
    // whose agent was taken over by another sound finds nothing.
    if (!player || serial <= 0) return nullptr;
    for (auto& [name, group] : player->groups)
        for (Agent& agent : group.agents)
            if (agent.serial == serial) return &agent;
    return nullptr;
}

}  // namespace

// The number of agents never changes afterwards, so pointers to them hold as long as the group
// does. A negative number counts as 0, and such a group plays nothing. An existing group is left
// as it was.
bool Sound::AddGroup(const std::string& name, int agents, bool keepSamePriority, bool mute, float volume) {
    return ThePlayer()
        .groups
        .emplace(name, Group{std::vector<Agent>(static_cast<std::size_t>(std::max(0, agents))), keepSamePriority, mute,
                             volume})
        .second;
}

bool Sound::HasGroup(std::string_view name) {
    return ThePlayer().Find(name);
}

float Sound::GroupVolume(std::string_view name) {
    const Group* group = ThePlayer().Find(name);
    return group ? group->volume : 0;
}

void Sound::SetGroupVolume(std::string_view name, float volume) {
    Group* group = ThePlayer().Find(name);
    if (!group) return;
    group->volume = volume;
    ApplyVolume(*group);
}

bool Sound::GroupMuted(std::string_view name) {
    const Group* group = ThePlayer().Find(name);
    return !group || group->mute;
}

void Sound::SetGroupMuted(std::string_view name, bool mute) {
    Group* group = ThePlayer().Find(name);
    if (!group) return;
    group->mute = mute;
    ApplyVolume(*group);
}

// An unknown group or sound is logged; finding no agent that gives way is normal and stays quiet.
// A serial comes back even when the clip isn't ready or there is no device.
std::optional<int> Sound::Play(std::string_view path, std::string_view groupName, const PlayParams& params) {
    Group* group = ThePlayer().Find(groupName);
    if (!group) {
        Log::Warning("Sound group '{}' is not exist.", groupName);
        return {};
    }
    constexpr std::string_view folder = "sound/";
    const std::string_view name = path.starts_with(folder) ? path.substr(folder.size()) : path;
    if (!player->library.Has(name)) {
        Log::Warning("There is no sound '{}'", path);
        return {};
    }
    Agent* agent = Choose(*group, params.priority);
    if (!agent) return {};
    // Cuts off whatever the agent was playing and puts its fields back to their defaults, so this
    // has to come before the new values.
    Free(*agent);
    agent->serial = ++player->lastSerial;
    agent->name = name;
    agent->params = params;
    // With a Vary of 0.1 and a random 0.75 the pitch is multiplied by 1 + 0.1 * 0.5 = 1.05.
    agent->params.pitch *= 1 + player->library.Vary(name) * (2 * player->chance.NextFloat() - 1);
    agent->position = params.start;
    if (params.fadeIn > 0) {
        agent->fade = 0;
        agent->fadeSpeed = 1 / params.fadeIn;
    }
    Begin(*group, *agent);
    return agent->serial;
}

bool Sound::IsPlaying(int serial) {
    return FindAgent(serial);
}

void Sound::Stop(int serial, float fadeOut) {
    Agent* agent = FindAgent(serial);
    if (!agent) return;
    // The speed is that of a fade from full volume. A fadeOut of 2 gives -0.5 a second, so a sound
    // that has only faded in to 0.4 is gone after 0.8 s. Update frees the agent at the end.
    if (fadeOut > 0)
        agent->fadeSpeed = -1 / fadeOut;
    else
        Free(*agent);
}

void Sound::StopAll() {
    if (!player) return;
    for (auto& [name, group] : player->groups)
        for (Agent& agent : group.agents) Free(agent);
}

void Sound::Update(float real) {
    if (!player) return;
    for (auto& [name, group] : player->groups)
        for (Agent& agent : group.agents)
            if (agent.serial) Advance(group, agent, real);
}

void Sound::Pause(bool paused) {
    if (player && player->device) player->device->Pause(paused);
}

void Sound::OpenDevice() {
    auto device = std::make_unique<SoundDevice>();
    // A silent device is dropped again, so the clips aren't prepared for it and the rest of the
    // code only has to check for null.
    if (device->Silent()) return;
    ThePlayer().device = std::move(device);
    player->library.PrepareAll();
}

void Sound::Close() {
    player.reset();
}

}  // namespace kelvrax::engine
