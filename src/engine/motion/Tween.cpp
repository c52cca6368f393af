#include "engine/motion/Tween.h"

#include <algorithm>
#include <exception>

#include "engine/base/Log.h"
#include "engine/scene/Node.h"

namespace kelvrax::engine {
namespace {

// Sums of short frames fall a little short of the time that they stand for.
constexpr float Slack = 1e-4f;

// One axis of a position, read and written through the node.
using Getter = Vec3 (Node::*)() const;
using Setter = void (Node::*)(Vec3);
Tween& MoveAxis(Node& node, Getter get, Setter set, float Vec3::*axis, float end, float seconds) {
    const auto write = [&node, get, set, axis](float value) {
        Vec3 position = (node.*get)();
        position.*axis = value;
        (node.*set)(position);
    };
    return Tween::To([&node, get, axis] { return (node.*get)().*axis; }, write, end, seconds).SetTarget(node);
}

}  // namespace

Tween::Owned& Tween::All() {
    static auto& all = *new Owned;  // never destroyed: what the callbacks hold may be gone by then
    return all;
}

Tween& Tween::Add(float seconds, std::function<void(float)> apply) {
    std::unique_ptr<Tween> tween(new Tween);
    tween->seconds_ = std::max(seconds, 0.0f);
    tween->apply_ = std::move(apply);
    return *All().emplace_back(std::move(tween));
}

Tween& Tween::Wait(float seconds) {
    return Add(seconds, {});
}

Tween& Tween::Move(Node& node, Vec3 worldEnd, float seconds) {
    return To([&node] { return node.WorldPosition(); }, [&node](Vec3 at) { node.SetWorldPosition(at); }, worldEnd,
              seconds)
        .SetTarget(node);
}

Tween& Tween::MoveX(Node& node, float worldEnd, float seconds) {
    return MoveAxis(node, &Node::WorldPosition, &Node::SetWorldPosition, &Vec3::x, worldEnd, seconds);
}

Tween& Tween::MoveY(Node& node, float worldEnd, float seconds) {
    return MoveAxis(node, &Node::WorldPosition, &Node::SetWorldPosition, &Vec3::y, worldEnd, seconds);
}

Tween& Tween::MoveLocal(Node& node, Vec3 end, float seconds) {
    return To([&node] { return node.Position(); }, [&node](Vec3 at) { node.SetPosition(at); }, end, seconds)
        .SetTarget(node);
}

Tween& Tween::MoveLocalX(Node& node, float end, float seconds) {
    return MoveAxis(node, &Node::Position, &Node::SetPosition, &Vec3::x, end, seconds);
}

Tween& Tween::MoveLocalY(Node& node, float end, float seconds) {
    return MoveAxis(node, &Node::Position, &Node::SetPosition, &Vec3::y, end, seconds);
}

Tween& Tween::MoveAnchored(Node& node, Vec2 end, float seconds) {
    return To([&node] { return node.MakeFrame().anchored; }, [&node](Vec2 at) { node.MakeFrame().anchored = at; }, end,
              seconds)
        .SetTarget(node);
}

Tween& Tween::Scale(Node& node, Vec3 end, float seconds) {
    return To([&node] { return node.Scale(); }, [&node](Vec3 scale) { node.SetScale(scale); }, end, seconds)
        .SetTarget(node);
}

Tween& Tween::Scale(Node& node, float end, float seconds) {
    return Scale(node, Vec3(end, end, end), seconds);
}

Tween& Tween::Rotate(Node& node, float endDegrees, float seconds) {
    return To([&node] { return node.Angle(); }, [&node](float angle) { node.SetAngle(angle); }, endDegrees, seconds)
        .SetTarget(node);
}

Tween& Tween::Fade(Node& node, float endAlpha, float seconds) {
    return To([&node] { return node.Alpha(); }, [&node](float alpha) { node.SetAlpha(alpha); }, endAlpha, seconds)
        .SetTarget(node);
}

Tween& Tween::SetEase(Ease ease) {
    ease_ = ease;
    return *this;
}

Tween& Tween::SetLoops(int loops) {
    loops_ = loops;
    return *this;
}

Tween& Tween::SetRealTime(bool realTime) {
    isRealTime_ = realTime;
    return *this;
}

Tween& Tween::SetTarget(const Trackable& target) {
    target_ = target;
    hasTarget_ = true;
    const auto* component = dynamic_cast<const Component*>(&target);
    place_ = component ? &component->GetNode() : dynamic_cast<const Node*>(&target);
    return *this;
}

Tween& Tween::OnUpdate(std::function<void()> action) {
    onUpdate_ = std::move(action);
    return *this;
}

Tween& Tween::OnStep(std::function<void()> action) {
    onStep_ = std::move(action);
    return *this;
}

Tween& Tween::OnDone(std::function<void()> action) {
    onDone_ = std::move(action);
    return *this;
}

Tween& Tween::OnKill(std::function<void()> action) {
    onKill_ = std::move(action);
    return *this;
}

void Tween::Call(const std::function<void()>& action) {
    if (!action) return;
    try {
        action();
    } catch (const std::exception& error) {
        Log::Exception("What follows a tween failed", error);
    }
}

void Tween::Apply(float seconds) {
    if (apply_) apply_(seconds_ > 0 ? Eased(ease_, seconds / seconds_) : 1);
}

void Tween::Advance(float seconds) {
    elapsed_ += seconds;
    while (elapsed_ >= seconds_ - Slack) {
        elapsed_ -= seconds_;
        FinishLoop();
        if (state_ != State::Running || paused_) return;
        if (seconds_ <= Slack) elapsed_ = 0;  // one loop a frame, or it would never leave this one
        if (elapsed_ <= Slack) return;
    }
    Apply(elapsed_);
    Call(onUpdate_);
}

void Tween::FinishLoop() {
    const bool last = ++loopsDone_ >= loops_ && loops_ >= 0;
    Apply(seconds_);
    Call(onUpdate_);
    if (state_ == State::Running) Call(onStep_);
    if (state_ != State::Running) return;
    if (!last) return Rewind();
    state_ = State::Done;
    Call(onDone_);
    End(State::Done);
}

void Tween::End(State state) {
    state_ = state;
    ForgetRefs();
    Call(onKill_);
}

void Tween::Complete() {
    while (state_ == State::Running && loops_ >= 0) FinishLoop();
}

void Tween::Kill() {
    if (state_ == State::Running) End(State::Killed);
}

void Tween::KillOf(const Trackable& target) {
    for (std::size_t i = 0; i < All().size(); ++i) {
        Tween* tween = All()[i].get();
        if (tween && tween->hasTarget_ && tween->target_.Get() == &target) tween->Kill();
    }
}

bool Tween::IsInside(const Node& top) const {
    const Node* node = target_ ? place_ : nullptr;
    while (node && node != &top) node = node->Parent();
    return node != nullptr;
}

void Tween::KillInside(const Node& top) {
    for (std::size_t i = 0; i < All().size(); ++i) {
        Tween* tween = All()[i].get();
        if (tween && tween->IsInside(top)) tween->Kill();
    }
}

void Tween::SettleInside(const Node& top) {
    for (std::size_t i = 0; i < All().size(); ++i)
        if (Tween* tween = All()[i].get()) tween->Settle(top);
}

// Endless ones have no end: they go back to their beginning.
void Tween::Settle(const Node& top) {
    if (state_ != State::Running || !IsInside(top)) return;
    Call([this] { Apply(loops_ < 0 ? 0 : seconds_); });
}

// One that can't be shown any more ends, and the others go on.
void Tween::TryAdvance(float seconds) {
    try {
        Advance(seconds);
    } catch (const std::exception& error) {
        Log::Exception("A tween failed", error);
        Kill();
    }
}

void Tween::UpdateAll(FrameTime frame) {
    const std::size_t count = All().size();  // callbacks add more; these begin in the next frame
    for (std::size_t i = 0; i < count; ++i) {
        Tween* tween = All()[i].get();
        if (!tween || tween->state_ != State::Running || tween->born_ == Clock::FrameCount()) continue;
        if (tween->Orphaned()) {
            tween->state_ = State::Killed;
        } else if (!tween->paused_) {
            tween->TryAdvance(tween->isRealTime_ ? frame.real : frame.dt);
        }
    }
    Sweep();
}

void Tween::Sweep() {
    Owned& all = All();
    Owned ended;  // destroyed last, since what their callbacks hold may start or stop others at its end
    for (auto& tween : all)
        if (tween && tween->state_ != State::Running) ended.push_back(std::move(tween));
    std::erase(all, nullptr);
}

}  // namespace kelvrax::engine
