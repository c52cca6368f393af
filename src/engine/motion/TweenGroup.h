// The tweens of one owner: a form, a fight, a handler. They can be paused and ended together, and end with the group.
#pragma once

#include <functional>
#include <vector>

#include "engine/motion/Tween.h"

namespace kelvrax::engine {

class TweenGroup {
public:
    TweenGroup() = default;
    TweenGroup(const TweenGroup&) = delete;
    TweenGroup& operator=(const TweenGroup&) = delete;
    ~TweenGroup() { StopAll(); }

    // Runs the action after the delay, `loopTimes` times over (0: once, -1: until it is stopped), then onComplete.
    Tween& DoDelay(float delay, std::function<void()> action, int loopTimes = 0, std::function<void()> onComplete = {},
                   bool ignoreTimeScale = false);
    template <class Get, class Set>
    Tween& DoTo(Get get, Set set, float end, float seconds, Ease ease = Ease::Linear,
                std::function<void()> onComplete = {}) {
        return Register(
            Tween::To(std::move(get), std::move(set), end, seconds).SetEase(ease).OnDone(std::move(onComplete)));
    }
    Tween& DoScale(Node& node, Vec3 end, float seconds, Ease ease = Ease::Linear,
                   std::function<void()> onComplete = {});
    Tween& Register(Tween& tween);

    void Pause();
    void Resume();
    void CompleteAll();  // the newest first
    void StopAll();      // where they are, without their callbacks
    bool Empty() const;

private:
    std::vector<Ref<Tween>> tweens_;
};

}  // namespace kelvrax::engine
