#include "engine/motion/TweenGroup.h"

namespace kelvrax::engine {

Tween& TweenGroup::DoDelay(float delay, std::function<void()> action, int loopTimes, std::function<void()> onComplete,
                           bool ignoreTimeScale) {
    return Register(Tween::Wait(delay)
                        .SetLoops(loopTimes)
                        .OnStep(std::move(action))
                        .OnDone(std::move(onComplete))
                        .SetRealTime(ignoreTimeScale));
}

Tween& TweenGroup::DoScale(Node& node, Vec3 end, float seconds, Ease ease, std::function<void()> onComplete) {
    return Register(Tween::Scale(node, end, seconds).SetEase(ease).OnDone(std::move(onComplete)));
}

Tween& TweenGroup::Register(Tween& tween) {
    std::erase_if(tweens_, [](const Ref<Tween>& other) { return !other; });
    tweens_.push_back(tween);
    return tween;
}

void TweenGroup::Pause() {
    for (const Ref<Tween>& tween : tweens_)
        if (tween) tween->Pause();
}

void TweenGroup::Resume() {
    for (const Ref<Tween>& tween : tweens_)
        if (tween) tween->Play();
}

void TweenGroup::CompleteAll() {
    const auto all = tweens_;  // callbacks start new ones
    for (auto tween = all.rbegin(); tween != all.rend(); ++tween)
        if (*tween) (*tween)->Complete();
}

void TweenGroup::StopAll() {
    const auto all = std::exchange(tweens_, {});
    for (const Ref<Tween>& tween : all)
        if (tween) tween->Kill();
}

bool TweenGroup::Empty() const {
    return std::none_of(tweens_.begin(), tweens_.end(),
                        [](const Ref<Tween>& tween) { return static_cast<bool>(tween); });
}

}  // namespace kelvrax::engine
