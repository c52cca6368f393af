// Changes a value bit by bit over some time, or just waits. It begins in the next frame, from the value found there:
//   Tween::MoveLocal(node, {0, 3}, 0.4f).SetEase(Ease::OutCubic).OnDone([] { … });
// The reference is for setting it up; keep a Ref to stop it later. A tween whose target is destroyed vanishes silently,
// so set the owner as target wherever a callback uses it.
#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/motion/Ease.h"

namespace kelvrax::engine {

class Node;

class Tween : public Trackable {
public:
    // Anything that can be read and written: numbers, vectors, colours.
    template <std::invocable Get, class Set>
    static Tween& To(Get get, Set set, std::type_identity_t<std::invoke_result_t<Get>> end, float seconds) {
        using T = std::remove_cvref_t<std::invoke_result_t<Get>>;
        return Add(seconds, [get = std::move(get), set = std::move(set), end = T(end),
                             start = std::optional<T>()](float part) mutable {
            if (!start) start = get();
            set(part == 1 ? end : T(*start + (end - *start) * part));
        });
    }
    static Tween& Wait(float seconds);

    // Nodes. An axis alone leaves the other to other tweens.
    static Tween& Move(Node& node, Vec3 worldEnd, float seconds);
    static Tween& MoveX(Node& node, float worldEnd, float seconds);
    static Tween& MoveY(Node& node, float worldEnd, float seconds);
    static Tween& MoveLocal(Node& node, Vec3 end, float seconds);
    static Tween& MoveLocalX(Node& node, float end, float seconds);
    static Tween& MoveLocalY(Node& node, float end, float seconds);
    static Tween& MoveAnchored(Node& node, Vec2 end, float seconds);  // UI nodes
    static Tween& Scale(Node& node, Vec3 end, float seconds);
    static Tween& Scale(Node& node, float end, float seconds);
    static Tween& Rotate(Node& node, float endDegrees, float seconds);  // may be several turns
    static Tween& Fade(Node& node, float endAlpha, float seconds);

    Tween& SetEase(Ease ease);
    Tween& SetLoops(int loops);  // 0 and 1 run once, -1 for ever; each loop begins at the same value
    Tween& SetRealTime(bool realTime = true);
    Tween& SetTarget(const Trackable& target);
    Tween& OnUpdate(std::function<void()> action);  // after each change
    Tween& OnStep(std::function<void()> action);    // at the end of each loop
    Tween& OnDone(std::function<void()> action);    // after the last one
    Tween& OnKill(std::function<void()> action);    // done or killed

    void Pause() { paused_ = true; }
    void Play() { paused_ = false; }
    bool Paused() const { return paused_; }
    void Complete();  // jumps to the end, with all callbacks; endless ones go on
    void Kill();      // stays where it is; only OnKill is called

    static void KillOf(const Trackable& target);
    static void KillInside(const Node& top);    // of the node, what lies below it, and their components
    static void SettleInside(const Node& top);  // these leave everything as at their end; nobody is called
    static void UpdateAll(FrameTime frame);     // once a frame

protected:
    friend class Sequence;
    Tween() = default;
    static Tween& Add(float seconds, std::function<void(float)> apply);
    virtual void Apply(float seconds);  // shows how things are at this time of a loop
    virtual void Rewind() {}            // before the next loop
    virtual void Settle(const Node& top);

    float seconds_ = 0;  // of one loop

private:
    enum class State : unsigned char { Running, Done, Killed };
    using Owned = std::vector<std::unique_ptr<Tween>>;
    static Owned& All();
    static void Sweep();
    static void Call(const std::function<void()>& action);
    void Advance(float seconds);
    void TryAdvance(float seconds);
    void FinishLoop();
    void End(State state);
    bool Orphaned() const { return hasTarget_ && !target_; }
    bool IsInside(const Node& top) const;

    std::function<void(float)> apply_;
    std::function<void()> onUpdate_, onStep_, onDone_, onKill_;
    Ref<const Trackable> target_;
    const Node* place_ = nullptr;  // the target's, while there is one
    float elapsed_ = 0;
    int loops_ = 1, loopsDone_ = 0;
    std::int64_t born_ = Clock::FrameCount();
    Ease ease_ = Ease::Default;
    bool isRealTime_ = false;
    State state_ = State::Running;
    bool hasTarget_ = false, paused_ = false;
};

}  // namespace kelvrax::engine
