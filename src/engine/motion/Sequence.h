// Tweens one after another and side by side, that run, pause, repeat and end as one:
//   Sequence::New().Append(Tween::Scale(node, 1.2f, 0.1f)).Append(Tween::Scale(node, 1, 0.1f)).SetLoops(3);
// The tweens handed in belong to the sequence from then on.
#pragma once

#include <vector>

#include "engine/motion/Tween.h"

namespace kelvrax::engine {

class Sequence final : public Tween {
public:
    static Sequence& New();

    Sequence& Append(Tween& tween);
    Sequence& Join(Tween& tween);              // together with the one appended last
    Sequence& Insert(float at, Tween& tween);  // seconds from the sequence's start
    Sequence& Interval(float seconds);
    Sequence& Call(std::function<void()> action);

private:
    struct Part {
        std::unique_ptr<Tween> tween;
        float from, to;
        float advanced = 0;
    };
    Sequence() = default;
    void Apply(float seconds) override;
    void Rewind() override;
    void Settle(const Node& top) override;

    std::vector<Part> parts_;  // by their ends: who ends first also reports first
    float lastStart_ = 0;
};

}  // namespace kelvrax::engine
