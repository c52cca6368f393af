/*
 * Checks four delays of 0.2 seconds on a clock moved by hand, through a pause, a stop by key and a
 * stop of everything, with a log of words showing which callbacks ran and in what order.
 */
#include "framework/TweenUtility.h"

#include <doctest/doctest.h>

#include <string>

#include "engine/motion/Tween.h"

using namespace kelvrax;
using engine::Clock;

TEST_CASE("delays pause together; those of a key are stopped without the others") {
    Clock::Reset();
    std::string log;
    const auto say = [&log](std::string word) { return [&log, word] { log += word; }; };
    const auto step = [](float seconds) {
        Clock::Advance(seconds);
        engine::Tween::UpdateAll(Clock::Frame());
    };
    TweenUtility::DoDelay(0.2f, say("plain "));
    TweenUtility::DoDelayIgnoreSpeed(0.2f, say("real "), 1, say("done "));
    TweenUtility::DoCustomDelay(CustomTweenKey::GuildShop, 0.2f, say("shop "), 1, say("never "));
    TweenUtility::DoCustomDelay(CustomTweenKey::GuildRank, 0.2f, say("rank "), 3);
    step(0.1f);
    TweenUtility::Pause();
    step(0.2f);
    CHECK(log == "");
    TweenUtility::StopCustomTweens(CustomTweenKey::GuildShop);
    TweenUtility::Resume();
    // 0.1 s before the pause and 0.1 s after it make 0.2 s; the 0.2 s in between don't count.
    step(0.1f);
    CHECK(log == "plain real done rank ");
    TweenUtility::StopAll();
    // Longer than another 0.2 s, so rank would speak again here if StopAll had missed it.
    step(0.25f);
    CHECK(log == "plain real done rank ");
    Clock::Reset();
}
