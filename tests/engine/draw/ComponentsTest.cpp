// What draws in the world as well as on screens.
#include <doctest/doctest.h>

#include "engine/draw/Bar.h"
#include "engine/draw/Trail.h"
#include "engine/scene/SceneTree.h"

using namespace kelvrax::engine;

TEST_CASE("a trail follows its node, fades and begins anew when the node comes back") {
    SceneTree tree;
    Node& node = tree.World().NewChild();
    node.Add<Trail>().SetSeconds(0.1f);
    const auto lengthAfter = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            node.SetPosition(node.Position() + Vec3{10, 0});
            tree.Step({0.02f, 0.02f});
        }
        Painter painter({1000, 1000});
        painter.Draw(tree.World(), {});
        float left = 1000, right = 0;
        for (const Painter::Vertex& vertex : painter.Vertices()) {
            left = std::min(left, vertex.x);
            right = std::max(right, vertex.x);
        }
        return std::max(right - left, 0.0f);
    };
    CHECK(lengthAfter(3) == doctest::Approx(20));
    CHECK(lengthAfter(20) == doctest::Approx(50));
    node.SetActive(false);
    node.SetPosition({900, 0});
    node.SetActive(true);
    CHECK(lengthAfter(1) == 0);
    CHECK(lengthAfter(1) == doctest::Approx(10));
}
