#include "engine/motion/Particles.h"

#include <doctest/doctest.h>

#include "engine/scene/SceneTree.h"

using namespace kelvrax::engine;

namespace {

struct Scene {
    SceneTree tree;
    Node& node = tree.World().NewChild();

    void Step(float seconds) {
        Clock::Advance(seconds);
        tree.Step(Clock::Frame());
    }
    std::size_t Seen() const {  // particles
        Painter painter({100, 100});
        painter.Draw(node, {1, 0, 0, 1, 50, 50});
        return painter.Vertices().size() / 4;
    }
};

}  // namespace

TEST_CASE("an effect of several particles plays, stops and ends as one") {
    Sprites::Want(*Sprites::Find("effect.bead"));
    Sprites::Want(*Sprites::Find("effect.twinkle"));
    Sprites::Wait();
    Particles::SetShare(1);
    Scene scene;
    auto& burst = scene.node.Add<Particles>();
    auto& sparks = scene.node.NewChild().Add<Particles>(Particles::Kind::Sparks);
    sparks.SetLoop(true);
    scene.Step(0.01f);
    CHECK(scene.Seen() > 14);
    for (int i = 0; i < 20; ++i) scene.Step(0.1f);
    const std::size_t sparkling = scene.Seen();
    CHECK(sparkling > 4);  // the burst is over
    CHECK(sparkling < 14);
    CHECK_FALSE(burst.Finished());
    burst.Stop();
    CHECK(scene.Seen() == sparkling);
    scene.Step(0.25f);
    CHECK(scene.Seen() < sparkling);
    CHECK(scene.Seen() > 0);
    burst.Play();
    CHECK(sparks.Time() == 0);
    scene.Step(0.1f);
    CHECK(scene.Seen() == 18);
    burst.Replay();
    CHECK(sparks.Time() == 0);
    burst.Stop(true);
    CHECK(burst.Finished());
    CHECK(scene.Seen() == 0);
}

TEST_CASE("particles begin anew each time that they are shown, unless they wait for the code") {
    Scene scene;
    auto& glow = scene.node.Add<Particles>(Particles::Kind::Glow);
    scene.Step(0.1f);
    scene.Step(0.1f);
    CHECK(glow.Time() == doctest::Approx(0.2));
    glow.Pause();
    scene.Step(0.1f);
    CHECK(glow.Time() == doctest::Approx(0.2));
    scene.node.SetActive(false);
    scene.node.SetActive(true);
    CHECK(glow.Time() == 0);
    CHECK_FALSE(glow.Paused());
    glow.SetStarts(false);
    glow.Stop(true);
    scene.node.SetActive(false);
    scene.node.SetActive(true);
    CHECK(glow.Finished());
}
