/*
 * Tests SceneTree against components that change the tree while it is calling them. Imps pick
 * random nodes from a shared list and hide, move, destroy or add to them, and after each step the
 * test compares every imp's state with that of its node. Seeds make such a run repeatable. A
 * second test fixes by hand which frame a newcomer is first updated in.
 */
#include "engine/scene/SceneTree.h"

#include <doctest/doctest.h>

#include "engine/base/Random.h"

using namespace kelvrax::engine;

namespace {

// Does something to some node in each of its hooks.
struct Imp : Component {
    std::vector<Ref<Node>>* nodes;
    // 1 between OnEnable and OnDisable, otherwise 0, so a hook called twice in a row fails at
    // once.
    int enabledCalls = 0;
    explicit Imp(std::vector<Ref<Node>>& nodes) : nodes(&nodes) {}

    void OnStart() override { Act(); }
    void OnEnable() override {
        // Counted before Act(), which may switch off this very imp and so run OnDisable inside
        // this call.
        CHECK(++enabledCalls == 1);
        Act();
    }
    void OnDisable() override {
        CHECK(--enabledCalls == 0);
        Act();
    }
    void OnUpdate(FrameTime) override { Act(); }
    void OnLateUpdate(FrameTime) override { Act(); }
    void OnPhysics(float) override { Act(); }
    void OnChildrenChanged() override { Act(); }

    void Act();
};

int depth = 0;  // imps set each other off

void Imp::Act() {
    if (depth > 3 || Random::Range(0, 4) != 0) return;
    ++depth;
    // Range leaves out its upper end, so the index stays inside the list. A node that is gone
    // gives null.
    Node* node = (*nodes)[static_cast<std::size_t>(Random::Range(0, static_cast<int>(nodes->size())))].Get();
    Node* other = (*nodes)[static_cast<std::size_t>(Random::Range(0, static_cast<int>(nodes->size())))].Get();
    if (node) {
        switch (Random::Range(0, 9)) {
            case 0:
                node->SetActive(false);
                break;
            case 1:
            case 2:
                node->SetActive(true);
                break;
            case 3:
                // The other node may be the same one or lie below it, so this tries to build
                // circles too.
                if (other && node->Parent()) node->SetParent(*other, true);
                break;
            case 4:
                if (Random::Range(0, 8) == 0) node->Destroy();
                break;
            case 5:
                if (Random::Range(0, 8) == 0) node->DestroyNow();
                break;
            case 6:
                if (nodes->size() < 400) {
                    nodes->push_back(node->NewChild());
                    // Add may run hooks that push further nodes, but back() has been looked up by
                    // then.
                    nodes->back()->Add<Imp>(*nodes);
                }
                break;
            case 7:
                if (auto* imp = node->Get<Imp>()) imp->SetEnabled(!imp->Enabled());
                break;
            case 8:
                node->SetSiblingIndex(Random::Range(0, 5));
                break;
        }
    }
    --depth;
}

}  // namespace

TEST_CASE("whatever hooks do to the tree, it holds together") {
    for (std::uint64_t seed = 1; seed <= 30; ++seed) {
        CAPTURE(seed);
        Random::Seed(seed);
        // Declared before the tree, so the list is still there for hooks that run while the tree
        // is destroyed.
        std::vector<Ref<Node>> nodes;
        SceneTree tree;
        for (int frame = 0; frame < 60; ++frame) {
            while (nodes.size() < 40 || Random::Range(0, 3) == 0) {
                nodes.push_back(tree.World().NewChild());
                nodes.back()->Add<Imp>(nodes);
            }
            tree.Step({0.03f, 0.03f});
            // Gone nodes are dropped here, between steps, and not by the hooks, which index the
            // list.
            std::erase_if(nodes, [](const Ref<Node>& node) { return !node; });
            for (const Imp* imp : tree.World().GetAllInChildren<Imp>(true)) {
                CHECK(imp->Running() == (imp->Enabled() && imp->GetNode().ActiveInTree()));
                CHECK(imp->enabledCalls == imp->Running());
            }
        }
    }
}

TEST_CASE("who comes after a frame's start waits for the next one, also when it has been there before") {
    struct Counter : Component {
        int frames = 0;
        void OnUpdate(FrameTime) override { ++frames; }
    };
    SceneTree tree;
    Node& known = tree.World().NewChild();
    Counter& old = known.Add<Counter>();
    tree.Step({});
    REQUIRE(old.frames == 1);
    known.SetActive(false);

    // Step is split here so that both changes fall between Start and Update. The old component was
    // already updated once and still has to wait like the fresh one.
    tree.Start();
    known.SetActive(true);
    Counter& fresh = tree.World().NewChild().Add<Counter>();
    tree.Update({});
    CHECK(old.frames == 1);
    CHECK(fresh.frames == 0);
    tree.Step({});
    CHECK(old.frames == 2);
    CHECK(fresh.frames == 1);
}
