// Owns the top nodes and runs the components' hooks in frame order. The game has one; a test makes its own.
// Everything in it may be hidden, moved or destroyed by any hook while a pass is under way.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Node.h"

namespace kelvrax::engine {

class SceneTree {
public:
    SceneTree();
    ~SceneTree();
    SceneTree(const SceneTree&) = delete;
    SceneTree& operator=(const SceneTree&) = delete;

    Node& World() { return *world_; }      // seen through the main camera; units of the world
    Node& Overlay() { return *overlay_; }  // above it; its coordinates are the screen's pixels, from the bottom left

    void Start();                      // OnStart of everything that runs for the first time
    void FixedSteps(FrameTime frame);  // OnPhysics in game time, OnRealTick in real time
    void Update(FrameTime frame);      // OnUpdate; what is added meanwhile waits for the next frame
    void LateUpdate(FrameTime frame);
    void EndFrame();             // destroys what was marked
    void Step(FrameTime frame);  // all of these in order

    void TellAppFocus(bool focused);

    static constexpr float FixedStep = 0.02f;

private:
    friend class Node;
    enum Pass { UpdatePass, LatePass, PhysicsPass, RealTickPass, PassCount };
    static constexpr int Turns = static_cast<int>(Turn::Others) + 1;

    // Slots are emptied when a component stops, and closed up after the pass. Who came after the frame's start waits
    // for the next one, whether it is new or has been here before: else a view would be a frame ahead or behind
    // depending on whether its pool still had one.
    struct HookList {
        std::vector<Component*> items;
        std::size_t waiting = 0;  // the last ones
        bool gaps = false;

        void CloseUp(int pass);
    };

    void Enlist(Component& component);
    void Dismiss(Component& component);
    void Bury(Node& node);
    HookList& ListOf(const Component& component, int pass);
    template <class F>
    void Run(HookList& list, Pass pass, F call);

    std::array<HookList, Turns> updates_;
    std::array<HookList, PassCount> lists_;  // the other passes
    std::vector<Ref<Component>> starting_;
    std::vector<Ref<Node>> dying_;
    float physicsRest_ = 0, realRest_ = 0;
    std::unique_ptr<Node> world_, overlay_;
};

}  // namespace kelvrax::engine
