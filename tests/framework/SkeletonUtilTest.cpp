/*
 * Checks that a figure's node is switched on when it plays and off when it is reset, and that the
 * callback for a finished round comes once per call. Missing figures or names end in a log line,
 * not in a crash.
 */
#include "framework/SkeletonUtil.h"

#include <doctest/doctest.h>

#include "engine/base/Log.h"
#include "engine/scene/SceneTree.h"

using namespace kelvrax;
using engine::Clock;

TEST_CASE("a figure plays what is asked, else what its layout says, and a missing one is only reported") {
    std::string errors;
    const engine::Log::Listening listening(
        [&](engine::LogLevel, std::string_view line) { errors += std::string(line) + "\n"; });
    engine::SceneTree tree;
    engine::Node& node = tree.World().NewChild();
    auto& figure = node.Add<engine::Puppet>(engine::Sprites::Find("hero.101"));
    figure.SetStart("walk");  // .7 s, a loop
    node.SetActive(false);
    int rounds = 0;
    const auto run = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            // The clock moves first, because the step takes the length of the frame from it.
            Clock::Advance(0.1f);
            tree.Step(Clock::Frame());
        }
    };
    SkeletonUtil::Play(&figure, "", true, [&] { ++rounds; });
    CHECK(node.Active());
    run(20);
    // Two seconds hold two full rounds of .7 s, yet the callback came only once.
    CHECK(rounds == 1);
    SkeletonUtil::PlayAnimation(&figure, "attack", false, [&] { ++rounds; });
    run(8);
    CHECK(rounds == 2);
    SkeletonUtil::Reset(&figure);
    CHECK_FALSE(node.Active());
    CHECK(errors == "");
    SkeletonUtil::Play(nullptr);
    SkeletonUtil::Reset(nullptr);
    // Play falls back to the layout's animation when the name is empty, but PlayAnimation reports
    // an error.
    SkeletonUtil::PlayAnimation(&figure, "", true);
    CHECK(errors ==
          "Play SkeletonGraphic failed.\nReset SkeletonGraphic failed.\nPlayAnimation SkeletonGraphic failed.\n");
}
