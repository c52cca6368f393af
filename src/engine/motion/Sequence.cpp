#include "engine/motion/Sequence.h"

#include <algorithm>

namespace kelvrax::engine {

Sequence& Sequence::New() {
    std::unique_ptr<Sequence> sequence(new Sequence);
    Sequence& added = *sequence;
    All().push_back(std::move(sequence));
    return added;
}

Sequence& Sequence::Append(Tween& tween) {
    return Insert(seconds_, tween);
}
Sequence& Sequence::Join(Tween& tween) {
    return Insert(lastStart_, tween);
}

Sequence& Sequence::Insert(float at, Tween& tween) {
    const auto owned =
        std::find_if(All().begin(), All().end(), [&](const auto& other) { return other.get() == &tween; });
    if (owned == All().end()) return *this;
    const float to = at + tween.seconds_ * static_cast<float>(std::max(tween.loops_, 1));
    const auto place =
        std::upper_bound(parts_.begin(), parts_.end(), to, [](float end, const Part& part) { return end < part.to; });
    parts_.insert(place, {std::move(*owned), at, to});
    lastStart_ = at;
    seconds_ = std::max(seconds_, to);
    return *this;
}

Sequence& Sequence::Interval(float seconds) {
    seconds_ += std::max(seconds, 0.0f);
    return *this;
}

Sequence& Sequence::Call(std::function<void()> action) {
    return Append(Wait(0).OnDone(std::move(action)));
}

void Sequence::Apply(float seconds) {
    for (std::size_t i = 0; i < parts_.size() && state_ == State::Running; ++i) {
        Part& part = parts_[i];
        if (seconds < part.from || part.tween->state_ != State::Running) continue;
        if (part.tween->Orphaned()) {
            part.tween->state_ = State::Killed;
            continue;
        }
        const float step = std::min(seconds, part.to) - part.from - part.advanced;
        part.advanced += step;
        part.tween->Advance(step);
    }
}

void Sequence::Rewind() {
    for (Part& part : parts_) {
        part.advanced = 0;
        Tween& tween = *part.tween;
        if (tween.state_ == State::Killed) continue;
        tween.state_ = State::Running;
        tween.elapsed_ = 0;
        tween.loopsDone_ = 0;
        tween.Rewind();
    }
}

void Sequence::Settle(const Node& top) {
    for (const Part& part : parts_)
        if (state_ == State::Running && loops_ >= 0) part.tween->Settle(top);
}

}  // namespace kelvrax::engine
