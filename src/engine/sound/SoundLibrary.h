// The samples of all sounds, made on a worker: first what somebody waits for, then the rest in the book's order.
#pragma once

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "engine/sound/SoundBook.h"

namespace kelvrax::engine {

struct SoundClip {
    SoundClip() = default;
    explicit SoundClip(const std::vector<float>& samples);
    std::vector<std::int16_t> samples;
    float Seconds() const;
};

class SoundLibrary {
public:
    explicit SoundLibrary(SoundBook book);
    ~SoundLibrary();
    SoundLibrary(const SoundLibrary&) = delete;
    SoundLibrary& operator=(const SoundLibrary&) = delete;

    bool Has(std::string_view name) const { return book_.FindEffect(name) || book_.FindPiece(name); }
    float Vary(std::string_view name) const;                         // see SoundBook::Effect
    std::shared_ptr<const SoundClip> Find(const std::string& name);  // none: not ready yet, and made next
    void PrepareAll();

private:
    void Work();
    SoundClip Render(const std::string& name) const;

    const SoundBook book_;
    std::mutex mutex_;
    std::condition_variable wake_;
    std::deque<std::string> wanted_;
    std::map<std::string, std::shared_ptr<const SoundClip>> clips_;
    bool stop_ = false;
    std::thread worker_;
};

}  // namespace kelvrax::engine
