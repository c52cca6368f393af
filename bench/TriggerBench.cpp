// A step of a full battle, 500 shots that look for 200 fighters, against comparing every pair of rectangles.
#include "Compare.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneTree.h"
#include "engine/scene/Trigger.h"

using namespace kelvrax::engine;

int main() {
    SceneTree tree;
    int touches = 0;
    std::vector<Rect> fighters, shots;
    const auto add = [&](std::vector<Rect>& all, float size) -> Trigger& {
        const Vec2 place{Random::Range(-5.5f, 5.5f), Random::Range(-10.0f, 10.0f)};
        all.push_back({place.x - size / 2, place.y - size / 2, size, size});
        Node& node = tree.World().NewChild();
        node.SetPosition(place);
        auto& trigger = node.Add<Trigger>();
        trigger.SetBox({size, size});
        return trigger;
    };
    for (int i = 0; i < 200; ++i) add(fighters, 0.8f).GetNode().SetTag("monster");
    for (int i = 0; i < 500; ++i) {
        Trigger& shot = add(shots, 0.2f);
        shot.SetSeeks("monster");
        shot.SetVelocity({0.01f, 0.01f});
        shot.OnEnter([&](Trigger&) { ++touches; });
    }
    const auto steps = [] {
        for (int i = 0; i < 100; ++i) Trigger::StepAll(SceneTree::FixedStep);
    };
    const auto pairs = [&] {
        for (int i = 0; i < 100; ++i)
            for (const Rect& shot : shots)
                for (const Rect& fighter : fighters) touches += shot.Intersects(fighter);
    };
    Compare("100 steps of 500 shots and 200 fighters", 3, steps, pairs);
}
