#include "engine/scene/SceneTree.h"

#include <algorithm>
#include <exception>

#include "engine/base/Log.h"
#include "engine/scene/Trigger.h"

namespace kelvrax::engine {
namespace {

constexpr float MostCaughtUp = 0.5f;  // seconds, in small steps

}  // namespace

SceneTree::SceneTree() : world_(std::make_unique<Node>("World")), overlay_(std::make_unique<Node>("Overlay")) {
    for (Node* top : {world_.get(), overlay_.get()}) {
        top->tree_ = this;
        top->RefreshActive();
    }
}

SceneTree::~SceneTree() {
    overlay_.reset();
    world_.reset();
}

void SceneTree::Enlist(Component& component) {
    component.tree_ = this;
    if (!component.started_) starting_.push_back(component);
    const Hooks& hooks = component.hooks_;
    const std::array<bool, PassCount> wants{hooks.update, hooks.lateUpdate, hooks.physics, hooks.realTick};
    for (int pass = 0; pass < PassCount; ++pass) {
        if (!wants[pass]) continue;
        HookList& list = ListOf(component, pass);
        component.places_[pass] = static_cast<int>(list.items.size());
        list.items.push_back(&component);
        ++list.waiting;
    }
}

SceneTree::HookList& SceneTree::ListOf(const Component& component, int pass) {
    return pass == UpdatePass ? updates_[static_cast<std::size_t>(component.hooks_.turn)] : lists_[pass];
}

void SceneTree::Dismiss(Component& component) {
    for (int pass = 0; pass < PassCount; ++pass) {
        int& place = component.places_[pass];
        if (place < 0) continue;
        HookList& list = ListOf(component, pass);
        list.items[static_cast<std::size_t>(place)] = nullptr;
        list.gaps = true;
        place = -1;
    }
}

template <class F>
void SceneTree::Run(HookList& list, Pass pass, F call) {
    const Node::Calls calls;
    const std::size_t count = list.items.size() - list.waiting;
    for (std::size_t i = 0; i < count; ++i) {
        Component* component = list.items[i];
        if (!component) continue;
        try {
            call(*component);
        } catch (const std::exception& error) {
            Log::Exception("A component failed in its frame", error);
        }
    }
    list.CloseUp(pass);
}
void SceneTree::HookList::CloseUp(int pass) {
    if (!gaps) return;
    waiting -=
        static_cast<std::size_t>(std::count(items.end() - static_cast<std::ptrdiff_t>(waiting), items.end(), nullptr));
    std::erase(items, nullptr);
    for (std::size_t i = 0; i < items.size(); ++i) items[i]->places_[pass] = static_cast<int>(i);
    gaps = false;
}

void SceneTree::Start() {
    const Node::Calls calls;
    for (std::size_t i = 0; i < starting_.size(); ++i) {  // OnStart may bring more
        Component* component = starting_[i].Get();
        if (!component || component->started_ || !component->running_) continue;
        component->started_ = true;
        if (component->StartsItself()) continue;
        try {
            component->OnStart();
        } catch (const std::exception& error) {
            Log::Exception("A component failed to start", error);
        }
    }
    starting_.clear();
    for (HookList& list : updates_) list.waiting = 0;
    for (HookList& list : lists_) list.waiting = 0;
}

void SceneTree::FixedSteps(FrameTime frame) {
    for (physicsRest_ += frame.dt; physicsRest_ >= FixedStep; physicsRest_ -= FixedStep)
        Run(lists_[PhysicsPass], PhysicsPass, [](Component& component) { component.OnPhysics(FixedStep); });
    Trigger::StepAll(frame.dt);
    realRest_ += frame.real;
    while (realRest_ >= FixedStep) {  // after a night's sleep in one step, not in a million
        const float step = realRest_ > MostCaughtUp ? realRest_ : FixedStep;
        realRest_ -= step;
        Run(lists_[RealTickPass], RealTickPass, [step](Component& component) { component.OnRealTick(step); });
    }
}

void SceneTree::Update(FrameTime frame) {
    for (HookList& list : updates_) Run(list, UpdatePass, [frame](Component& component) { component.OnUpdate(frame); });
}

void SceneTree::LateUpdate(FrameTime frame) {
    Run(lists_[LatePass], LatePass, [frame](Component& component) { component.OnLateUpdate(frame); });
}

void SceneTree::Bury(Node& node) {
    dying_.push_back(node);
}

void SceneTree::EndFrame() {
    const auto dying = std::exchange(dying_, {});
    for (const Ref<Node>& node : dying)
        if (node) node->DestroyNow();
}

void SceneTree::Step(FrameTime frame) {
    Start();
    FixedSteps(frame);
    Update(frame);
    LateUpdate(frame);
    EndFrame();
}

void SceneTree::TellAppFocus(bool focused) {
    const Node::Calls calls;
    for (Node* top : {world_.get(), overlay_.get()})
        for (Component* component : top->GetAllInChildren<Component>())
            if (component->running_) component->OnAppFocus(focused);
}

}  // namespace kelvrax::engine
