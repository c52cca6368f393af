/*
 * Builds small node trees and checks which calls reach their components and where their nodes lie.
 * Recorder writes a word for each hook into a string of the test, so one comparison covers the
 * order of calls over several steps. Positions and sizes are read right after a change, without a
 * step between.
 */
#include "engine/scene/Node.h"

#include <doctest/doctest.h>

#include <string>

#include "engine/base/Log.h"
#include "engine/motion/Completion.h"
#include "engine/scene/SceneTree.h"

using namespace kelvrax::engine;

namespace {

// The string belongs to the test and is declared before the tree, so it outlives the hooks that
// write to it.
struct Recorder : Component {
    std::string* log;
    explicit Recorder(std::string& log) : log(&log) {}
    void OnStart() override { *log += "start "; }
    void OnEnable() override { *log += "on "; }
    void OnDisable() override { *log += "off "; }
    void OnDestroy() override { *log += "gone "; }

private:
    void OnUpdate(FrameTime) override { *log += "update "; }
};

}  // namespace

TEST_CASE("a component starts once, follows its node's activity and dies with it") {
    std::string log;
    SceneTree tree;
    Node& parent = tree.World().NewChild("parent");
    parent.NewChild("child").Add<Recorder>(log);
    tree.Step({0.02f, 0.02f});
    parent.SetActive(false);
    tree.Step({0.02f, 0.02f});
    parent.SetActive(true);
    tree.Step({0.02f, 0.02f});
    parent.Destroy();
    tree.Step({0.02f, 0.02f});
    // The step while the parent was inactive adds no word, and the return brings a second "on" but
    // no second "start".
    CHECK(log == "on start update off on update off gone ");
    CHECK(tree.World().ChildCount() == 0);
}

TEST_CASE("a node keeps its place in the world when it changes its parent") {
    SceneTree tree;
    Node& left = tree.World().NewChild("left");
    Node& right = tree.World().NewChild("right");
    left.SetPosition({10, 5, 1});
    left.SetAngle(90);
    left.SetScale(2);
    right.SetPosition({-3, 0, 2});
    right.SetScale({-1, 1, 1});
    Node& moved = left.NewChild("moved");
    moved.SetPosition({1, 0, 4});
    // (1, 0) is doubled to (2, 0), turned by 90 degrees to (0, 2) and shifted by (10, 5) to (10,
    // 7).
    CHECK(moved.WorldPosition().x == doctest::Approx(10));
    CHECK(moved.WorldPosition().y == doctest::Approx(7));
    moved.SetParent(right, true);
    CHECK(moved.WorldPosition().x == doctest::Approx(10));
    CHECK(moved.WorldPosition().y == doctest::Approx(7));
    CHECK(moved.WorldPosition().z == doctest::Approx(5));
    // Under right the local z became 5 - 2 = 3. It is kept now, so the world's z is 1 + 3 = 4.
    moved.SetParent(left, false);
    CHECK(moved.WorldPosition().z != doctest::Approx(5));
    // Refused, as left would become its own ancestor.
    left.SetParent(moved, true);
    CHECK(left.Parent() == &tree.World());
}

TEST_CASE("a UI node hangs on its parent's rectangle and turns around its middle") {
    Node screen("screen");
    screen.MakeFrame().size = {1000, 2000};
    screen.GetFrame()->pivot = {0, 0};
    Node& bar = screen.NewChild("bar");
    bar.MakeFrame() = {
        .anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}, .anchored = {0, -50}, .size = {-100, 80}};
    // Both anchors span the parent's upper edge: 1000 - 100 = 900 wide, and 80 high since they
    // share one y. The pivot lies at 1000 / 2 = 500 and 2000 - 50 = 1950.
    CHECK(bar.Size() == Vec2{900, 80});
    CHECK(bar.Position() == Vec3{500, 1950, 0});
    bar.SetScale(2);
    // Scaling keeps the rectangle's middle at (500, 1910), not its pivot. The corner is (-450,
    // -40) from there, doubled (-900, -80), which gives (-400, 1830).
    const Vec2 corner = bar.WorldMatrix() * Vec2{-450, -80};
    CHECK(corner == Vec2{-400, 1830});
    bar.SetScale(1);
    screen.SetSize({2000, 2000});
    CHECK(bar.Size() == Vec2{1900, 80});
    bar.SetWorldPosition({0, 0, 0});
    CHECK(bar.WorldPosition() == Vec3{0, 0, 0});
}

TEST_CASE("a component's routines end when its node is hidden, and don't begin while it is") {
    const Log::Listening listening([](LogLevel, std::string_view) {});
    std::string log;
    SceneTree tree;
    Node& node = tree.World().NewChild();
    Component& component = node.Add<Recorder>(log);
    const Completion<> signal;
    int reached = 0;
    // Signal and counter are parameters because a coroutine keeps those in its own frame, unlike a
    // lambda's captures.
    const auto wait = [](Completion<> signal, int* reached) -> Task<> {
        co_await signal;
        ++*reached;
    };
    const Ref<Routine> hidden = component.StartRoutine(wait(signal, &reached));
    CHECK(hidden);
    node.SetActive(false);
    CHECK_FALSE(hidden);
    CHECK_FALSE(component.StartRoutine(wait(signal, &reached)));
    node.SetActive(true);
    component.StartRoutine(wait(signal, &reached));
    component.SetEnabled(false);
    signal.Set();
    // The one count comes from the last routine: disabling the component doesn't end it, while
    // hiding the node ended the first.
    CHECK(reached == 1);
}
