/*
 * Clips are rendered on one worker thread and handed out through a map that the mutex guards
 * together with the queue. Find and PrepareAll put names into the queue, Work takes them from the
 * front, renders without the lock and stores the clip. A caller that got nothing from Find asks
 * again later.
 */
#include "engine/sound/SoundLibrary.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/sound/Synthesis.h"

namespace kelvrax::engine {

SoundClip::SoundClip(const std::vector<float>& samples) {
    this->samples.reserve(samples.size());
    for (const float sample : samples)
        this->samples.push_back(static_cast<std::int16_t>(std::clamp(sample, -1.0f, 1.0f) * 32767));
}

float SoundClip::Seconds() const {
    return static_cast<float>(samples.size()) / Synthesis::Rate;
}

// The worker starts here, so worker_ has to be the last member: Work uses all the others at once.
SoundLibrary::SoundLibrary(SoundBook book) : book_(std::move(book)), worker_([this] { Work(); }) {}

SoundLibrary::~SoundLibrary() {
    {
        const std::lock_guard lock(mutex_);
        stop_ = true;
    }
    wake_.notify_one();
    worker_.join();
}

float SoundLibrary::Vary(std::string_view name) const {
    const SoundBook::Effect* effect = book_.FindEffect(name);
    return effect ? effect->vary : 0;
}

std::shared_ptr<const SoundClip> SoundLibrary::Find(const std::string& name) {
    const std::lock_guard lock(mutex_);
    if (const auto found = clips_.find(name); found != clips_.end()) return found->second;
    // A caller that asks again and again doesn't fill the queue while its name is still in front.
    if (wanted_.empty() || wanted_.front() != name) {
        wanted_.push_front(name);
        wake_.notify_one();
    }
    return nullptr;
}

void SoundLibrary::PrepareAll() {
    const std::lock_guard lock(mutex_);
    for (const SoundBook::Effect& effect : book_.Effects()) wanted_.push_back(effect.name);
    for (const SoundBook::Piece& piece : book_.Pieces()) wanted_.push_back(piece.name);
    wake_.notify_one();
}

void SoundLibrary::Work() {
    std::unique_lock lock(mutex_);
    while (true) {
        wake_.wait(lock, [this] { return stop_ || !wanted_.empty(); });
        if (stop_) return;
        const std::string name = std::move(wanted_.front());
        wanted_.pop_front();
        // A name can wait twice, from Find and from PrepareAll; the second is dropped here.
        if (clips_.contains(name)) continue;
        // Rendering takes long, and Find must not wait for it.
        lock.unlock();
        auto clip = std::make_shared<const SoundClip>(Render(name));
        lock.lock();
        clips_.emplace(name, std::move(clip));
    }
}

SoundClip SoundLibrary::Render(const std::string& name) const {
    try {
        if (const SoundBook::Effect* effect = book_.FindEffect(name))
            return SoundClip(Synthesis::Render(book_, *effect));
        return SoundClip(Synthesis::Render(book_, *book_.FindPiece(name)));
    } catch (const std::exception& error) {
        Log::Error("The sound {} can't be made: {}", name, error.what());
        // The empty clip is stored like any other, so a failing sound is reported once and not
        // tried again.
        return {};
    }
}

}  // namespace kelvrax::engine
