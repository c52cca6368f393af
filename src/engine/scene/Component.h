// What gives a node its behaviour and its look. A class overrides the hooks it needs; the others cost nothing:
// the tree only visits components whose class overrides a frame hook.
#pragma once

#include <array>
#include <memory>
#include <type_traits>

#include "engine/base/Clock.h"
#include "engine/base/Ref.h"

namespace kelvrax::engine {

class Node;
class Painter;
class Routine;
class Routines;
class SceneTree;
template <class T>
class Task;

// The order of the updates within a frame. A class takes another turn than Others by naming it:
// static constexpr Turn UpdateTurn = Turn::Entities;
enum class Turn { Forms, Entities, Combat, Items, Others };

// The frame hooks that a class overrides, found out when it is added to a node.
struct Hooks {
    bool update = false, lateUpdate = false, physics = false, realTick = false;
    Turn turn = Turn::Others;
};

class Component : public Trackable {
public:
    Component();  // only while a node adds it
    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;
    ~Component() override;

    Node& GetNode() const { return *node_; }
    bool Enabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    bool Running() const { return running_; }  // enabled, on a node that is active in its tree

    // A task that works on this component. It ends when the node is hidden or destroyed; on a hidden one it never
    // begins.
    Ref<Routine> StartRoutine(Task<void> task);
    void StopAllRoutines();

protected:
    friend class Node;
    friend class Painter;
    friend class SceneTree;

    virtual void OnCreate() {}                           // once, right after it was added to its node
    virtual void OnStart() {}                            // once, before the first frame in which it runs
    virtual bool StartsItself() const { return false; }  // true: the tree leaves OnStart to it
    virtual void OnEnable() {}                           // each time it begins to run
    virtual void OnDisable() {}                          // each time it stops running, also before OnDestroy
    virtual void OnUpdate(FrameTime) {}                  // each frame while it runs
    virtual void OnLateUpdate(FrameTime) {}              // after all updates
    virtual void OnPhysics(float /*dt*/) {}              // fixed steps of game time
    virtual void OnRealTick(float /*dt*/) {}             // fixed steps of real time; go on at game speed 0
    virtual void OnChildrenChanged() {}
    virtual void OnReshaped() {}  // the node's size, what it shows or what it holds has changed
    virtual void OnAppFocus(bool /*focused*/) {}
    virtual void OnDestroy() {}          // other components of the node may be gone already
    virtual void OnPaint(Painter&) {}    // draws in the node's own coordinates, before the node's children
    virtual void OnPainted(Painter&) {}  // after the children: undoes what OnPaint has pushed

private:
    // A hook that can't be reached from here was overridden in a private or protected section.
    template <class T>
    static constexpr Hooks HooksOf() {
        Hooks hooks;
        // clang-format off
        hooks.update = !requires { requires std::is_same_v<decltype(&T::OnUpdate), void (Component::*)(FrameTime)>; };
        hooks.lateUpdate = !requires { requires std::is_same_v<decltype(&T::OnLateUpdate), void (Component::*)(FrameTime)>; };
        hooks.physics = !requires { requires std::is_same_v<decltype(&T::OnPhysics), void (Component::*)(float)>; };
        hooks.realTick = !requires { requires std::is_same_v<decltype(&T::OnRealTick), void (Component::*)(float)>; };
        // clang-format on
        if constexpr (requires { T::UpdateTurn; }) hooks.turn = T::UpdateTurn;
        return hooks;
    }

    static inline Node* host_ = nullptr;  // the node that is adding a component
    Node* node_;
    SceneTree* tree_ = nullptr;                  // while it runs
    std::array<int, 4> places_{-1, -1, -1, -1};  // in the tree's lists, one for each frame hook
    Hooks hooks_;
    std::unique_ptr<Routines> routines_;
    bool enabled_ = true, running_ = false, started_ = false;
};

}  // namespace kelvrax::engine
