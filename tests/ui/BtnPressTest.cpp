/*
 * Drives buttons with a simulated finger and simulated time, and counts the actions that result.
 * Some cases tell a hold, which repeats an action, from a tap; one tells a single tap from two,
 * and the last lets a node follow a puppet. The lengths of the waits matter, because the same
 * press turns from a tap into a hold as frames go by.
 */
#include "ui/BtnPress.h"

#include <doctest/doctest.h>

#include "Hand.h"
#include "ui/BoneFollowerPlus.h"
#include "ui/Stepper.h"

using namespace kelvrax;

TEST_CASE("a held button repeats its action, slowly at first, until it is let go") {
    Hand hand(R"(<form name="F"><box id="b" tap="1" wh="200 200"/></form>)");
    int presses = 0, ups = 0, taps = 0;
    const auto listen = [&](BtnPress& button) {
        button.onPress = [&] { ++presses; };
        button.onPointerUp = [&] { ++ups; };
        button.onClick = button.onDoubleClick = [&] { ++taps; };
    };
    // Besides counting, a hold checks that no press comes after the release, that one pointer-up
    // is told and no tap. The second of waiting outlasts the delay of a single tap, so a late one
    // would be caught.
    const auto hold = [&](float seconds) {
        presses = ups = 0;
        hand.Press(hand.MiddleOf("b"));
        hand.Wait(seconds);
        const int during = presses;
        hand.Release();
        hand.Wait(1);
        CHECK(presses == during);
        CHECK(ups == 1);
        CHECK(taps == 0);
        return during;
    };
    auto& button = hand["b"].Add<BtnPress>();
    listen(button);
    CHECK(hold(1) == 0);
    engine::Input::Press(hand.MiddleOf("b"));
    hand.Frame(2);  // one long picture
    hand.Release();
    hand.Wait(1);
    CHECK(presses == 0);
    // hold clears presses and ups but expects taps to be 0, so this tap is taken out of the
    // counter here.
    CHECK(std::exchange(taps, 0) == 1);
    CHECK(hold(1.1f) == 1);
    CHECK(hold(2.1f) == 14);  // after 1.1 s, then each 80 ms: 1/15 s in frames of 20
    button.responseOnceByPress = true;
    CHECK(hold(2) == 1);
    button.responseOnceByPress = false;
    button.onPress = [&] {
        // hold still expects a single pointer-up, so the real release that follows this early end
        // must not be told again.
        if (++presses == 3) button.OnPointerUp();  // nothing left to buy
    };
    CHECK(hold(3) == 3);
    // Both buttons would count into the same variables, so the old one goes before its successor
    // is added.
    hand["b"].Remove(button);
    listen(hand["b"].Add<BtnPressWithGameSpeed>());
    CHECK(hold(2.05f) == 10);
}

TEST_CASE("letting go of a button that has repeated its action is no tap") {
    Hand hand(R"(<form name="F"><row id="count" at="cc">
        <box tap="1" wh="90 90"/><text wh="190 90"/><box id="more" tap="1" wh="90 90"/></row></form>)");
    auto& count = hand["count"].Add<Stepper>();
    count.Start(1, 1, 99);
    const auto hold = [&](float seconds) {
        hand.Press(hand.MiddleOf("more"));
        hand.Wait(seconds);
    };
    hold(2);
    const int held = count.Value();
    CHECK(held > 5);
    hand.Release();
    CHECK(count.Value() == held);
    hand.Tap("more");
    CHECK(count.Value() == held + 1);
    // At 1.04 s the first repeat is yet to come, so the release counts as a tap and takes held + 1
    // to held + 2.
    hold(1.04f);  // long, but nothing has happened yet
    hand.Release();
    CHECK(count.Value() == held + 2);
}

TEST_CASE("one tap and two are told apart") {
    Hand hand(
        R"(<form name="F"><box id="b" tap="1" wh="200 200"/><box id="twice" tap="1" at="lt" wh="200 200"/></form>)");
    std::string log;
    auto& button = hand["b"].Add<BtnPress>();
    button.onClick = [&] { log += "one "; };
    button.onDoubleClick = [&] { log += "two "; };
    hand.Tap("b");
    // A single tap is kept back as long as a second may follow: not told after 0.4 s, told after
    // 0.2 s more.
    hand.Wait(0.4f);
    CHECK(log == "");
    hand.Wait(0.2f);
    CHECK(log == "one ");
    hand.Tap("b");
    hand.Tap("b");
    hand.Wait(0.6f);
    CHECK(log == "one two ");
    hand["twice"].Add<DoubleClickButton>().InitDoubleClickAction([&] { log += "twice "; });
    // The first two taps make a pair and are used up by it, so the third stands alone and adds
    // nothing.
    for (int i = 0; i < 3; ++i) hand.Tap("twice");
    CHECK(log == "one two twice ");
}

TEST_CASE("a crown stays on the head that it sits on") {
    Hand hand(R"(<form name="F"><puppet id="king" src="hero.101" clip="idle"/></form>)");
    engine::Node& crown = hand["king"].NewChild("crown");
    crown.Add<BoneFollowerPlus>();
    hand.Frame();
    const float standing = crown.Position().y;
    hand.Get<engine::Puppet>("king").Play("dead");
    hand.Wait(0.6f);
    CHECK(crown.Position().y < standing / 2);
}
