/*
 * Steps a covering transition through showing, waiting and fading out in frames of 20 ms, and
 * reads from one log which callbacks ran and in what order.
 */
#include "ui/CATransition.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "engine/ui/Canvas.h"

using namespace kelvrax;

namespace {

void Run(float seconds) {
    for (float t = 0; t < seconds; t += 0.02f) engine::App::Frame(0.02f);
}

const engine::Node& Cover() {
    return *engine::Canvas::Of(engine::App::Tree()).Find("CATransition");
}

}  // namespace

TEST_CASE("the cover hides a change of scene, for a moment at least") {
    std::string log;
    const auto say = [&](const char* word) { return [&log, word] { log += word; }; };
    CATransition::Hide(say("never "));
    engine::Clock::SetSpeed(0);  // it works while the game stands still
    CATransition::Show(say("covered "));
    CHECK(Cover().Active());
    // A cover is already on its way, so this request is dropped together with its callback.
    CATransition::ShowSlimeTown(say("lost "));
    Run(0.3f);
    CHECK(log == "covered ");
    CHECK(Cover().Alpha() == 1);
    CATransition::Hide(say("replaced "));
    // The later Hide takes the place of the earlier one, whose callback never runs.
    CATransition::Hide(say("gone "));
    Run(0.4f);
    // Hide was called 0.4 s ago and the cover is still opaque, because it stays for a least time
    // once shown.
    CHECK(Cover().Alpha() == 1);
    Run(0.42f);
    CHECK(log == "covered gone ");
    CHECK(!Cover().Active());

    CATransition::ShowGolf(say("golf "));
    Run(1);
    CATransition::Hide(say("out "));
    Run(0.1f);
    CATransition::ShowBingo(say("bingo "));  // while the last one fades out
    Run(0.4f);
    CHECK(log == "covered gone golf out bingo ");
    CHECK(Cover().Active());
    CATransition::Hide();  // a scene has arrived
    CATransition::Show(say("on "));
    Run(0.3f);
    CHECK(log == "covered gone golf out bingo on ");
    CATransition::ForceHide();
    CHECK(!Cover().Active());
    Run(1);
    CHECK(!Cover().Active());
    engine::Clock::SetSpeed(1);
}
