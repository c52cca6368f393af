/*
 * Works buttons, scroll views, toggles, sliders, tabs, text inputs and virtual lists as a finger,
 * a mouse wheel or a keyboard would. Hand builds a form from markup and gives its nodes and
 * widgets by id; presses, moves and typed keys then go in, and the cases check what listeners were
 * told and where things stand. Many rules are about time, so the pauses between taps are set with
 * Clock::Advance or hand.Wait, and changes to a layout need a frame before they are read. Clock,
 * screen and clipboard are global.
 */
#include <SDL.h>
#include <doctest/doctest.h>

#include "Hand.h"
#include "engine/device/Device.h"
#include "engine/draw/Window.h"
#include "engine/scene/Camera.h"
#include "engine/text/Label.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/PageTab.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/VirtualList.h"

using namespace kelvrax::engine;

TEST_CASE("a touch reaches the topmost thing under it, and panels keep it from what they cover") {
    Hand hand(R"(<form name="F" dim="1">
        <box id="mask" tap="1" at="ff"/>
        <box id="panel" at="cc" wh="800 800" src="panel"> <box id="card" tap="1" at="lt" wh="300 300"><box id="small" tap="1" at="rt" wh="40 40"/></box>
          <box id="beside" tap="1" at="lt" xy="300 0" wh="300 300"/> <box id="rays" at="rb" wh="200 200" src="rays"/><box id="below" tap="1" at="rb" wh="100 100" hide="1"/></box>
        <box id="over" over="1" tap="1" at="lb" wh="100 100"/> <box id="last" tap="1" at="lb" wh="100 100"/> <box id="light" at="cb" wh="400 100" src="panel"/></form>)");
    const auto under = [&](Vec2 point) {
        // An empty name means that nothing gets the touch, which is also so where a panel without
        // a tap of its own keeps it.
        const PointerTarget* target = hand.pointer.TargetUnder(point);
        return target ? target->GetNode().Name() : "";
    };
    const Vec2 panel = hand.MiddleOf("panel"), small = hand.MiddleOf("small");
    CHECK(under({5, 2000}) == "mask");
    // The light has a picture but takes no taps, so it keeps the touch from the mask below. With
    // alpha 0 it no longer does.
    CHECK(under(hand.MiddleOf("light")) == "");
    hand["light"].SetAlpha(0);  // until it shines
    CHECK(under(hand.MiddleOf("light")) == "mask");
    CHECK(under(panel) == "");
    CHECK(under(hand.MiddleOf("card")) == "card");
    CHECK(under(small) == "small");
    // The small box is 40 wide, so a point 40 from its middle is 20 outside. On the left lies only
    // the card that it stands in, and the small box wins; on the right begins another box, which
    // keeps its own touches.
    CHECK(under(small + Vec2{-40, 0}) == "small");  // near enough for a finger
    CHECK(under(small + Vec2{40, 0}) == "beside");  // but not on somebody else
    // Two boxes share this corner. The later one would be on top, but "over" lifts the earlier one
    // above it. Then one after the other is taken away: by touchability, by a filter that refuses
    // the point, and by hiding the mask, after which nothing is left.
    CHECK(under({50, 50}) == "over");
    hand["over"].SetTouchable(false);
    CHECK(under({50, 50}) == "last");
    hand["last"].Add<HitFilter>([](Vec2) { return false; });
    CHECK(under({50, 50}) == "mask");
    hand["mask"].SetActive(false);
    CHECK(under({50, 50}) == "");
}

TEST_CASE("beside the game, in a wide window, a tap reaches what is as wide as the screen, and no button at its edge") {
    Hand hand(R"(<form name="F"><box id="all" tap="1" at="ff"/><box id="edge" tap="1" at="lc" wh="300 300"/></form>)");
    std::string log;
    for (const char* id : {"all", "edge"}) hand.Get<Button>(id).AddClick([&log, id] { log += id; });
    // The window is now much wider than the game's screen. Points with a negative x lie to the
    // left of the screen, and "right" is just past the window's other side.
    Screen::SetWindow({1600, 600});
    hand.Frame();
    const float right = Screen::Pixels().x + Screen::Left();
    for (const Vec2 beside : {Vec2{-300, 50}, {-300, 300}, {right - 1, 50}}) {
        // Keeps the taps far enough apart that none counts as the second of a quick pair.
        Clock::Advance(1);
        hand.Press(beside);
        hand.Move(beside + Vec2{2, 0});  // fingers tremble
        hand.Release();
        log += " ";
    }
    // A blank ends each tap, so the two blanks in a row stand for the second one. It is level with
    // the button at the edge and must click neither that nor the box behind it.
    CHECK(log == "all  all ");
    // Leaves the wide window again, so that later cases have a screen of the usual shape.
    Screen::SetPixels({1125, 2340});
}

TEST_CASE("a second quick tap doesn't close the choice that the first one has opened over its form") {
    Hand hand(R"(<form name="F"><box id="choose" tap="1" at="cc" wh="200 100"/>
        <box id="choice" hide="1" over="1" at="ff"><box id="mask" tap="1" at="ff"/></box></form>)");
    hand.Get<Button>("choose").AddClick([&] { hand["choice"].SetActive(true); });
    hand.Get<Button>("mask").AddClick([&] { hand["choice"].SetActive(false); });
    const Vec2 middle = hand.MiddleOf("choose");
    hand.Tap(middle);
    // No time has passed since the tap that opened the choice. The mask now lies under the finger
    // and would close it at once.
    hand.Tap(middle);
    CHECK(hand["choice"].Active());
    // After half a second the same tap is meant for what is seen, and closes the choice.
    Clock::Advance(0.5f);
    hand.Tap(middle);
    CHECK_FALSE(hand["choice"].Active());
}

TEST_CASE("a double tap picks one piece, and leaves alone what has come to its place; a switch it turns once") {
    Hand hand(R"(<form name="F"><col id="pieces" at="ct"><box id="a" tap="1" wh="200 200"/>
        <box id="b" tap="1" wh="200 200"/></col><toggle id="switch" at="cb"/></form>)");
    std::string picked;
    for (const char* id : {"a", "b"}) {
        // Makes a quick series of taps count as one click. It isn't once for good: with pauses of
        // 0.4 seconds the same button clicks again, hence the two b at the end.
        hand.Get<Button>(id).SetClicksOnce();
        hand.Get<Button>(id).AddClick([&, id] {
            picked += id;
            hand["a"].SetActive(false);  // the other one moves up
        });
    }
    const Vec2 top = hand.MiddleOf("a");
    // The first tap hides a, and b moves up under the finger. The second tap must not pick it.
    for (int tap = 0; tap < 2; ++tap) hand.Tap(top);
    CHECK(picked == "a");
    for (int tap = 0; tap < 2; ++tap) {
        Clock::Advance(0.4f);
        hand.Tap(top);
    }
    CHECK(picked == "abb");
    // If both taps counted, the switch would be turned on and off again and end where it began.
    for (int tap = 0; tap < 2; ++tap) hand.Tap("switch");
    CHECK(hand.Get<Toggle>("switch").Value());
}

TEST_CASE("what stands in the world is touched through the camera, where no form keeps the touch") {
    Hand hand(R"(<form name="F"><box id="panel" at="lb" wh="300 300" src="panel"/></form>)");
    hand.tree.World().NewChild().Add<Camera>();
    Node& chest = hand.tree.World().NewChild("chest");
    chest.SetPosition({-4.6f, -10.7f, 0});
    auto& events = chest.Add<PointerEvents>();
    // The area is in the chest's own units: half a unit to either side, half a unit below its feet
    // and 2.5 above them.
    events.SetArea({-0.5f, -0.5f, 1, 3});
    std::string told;
    events.click = [&](const PointerEvent&) { told += "click "; };
    events.beginDrag = [&](const PointerEvent&) { told += "drag "; };
    const Vec2 feet = Camera::Main()->ToScreen(chest.WorldPosition());
    // The feet are on the screen's lower left, under the panel, which keeps the touch. 220 pixels
    // higher the finger is above the panel but still on the chest.
    hand.Tap(feet);
    CHECK(told == "");
    hand.Tap(feet + Vec2{0, 220});
    CHECK(told == "click ");
    hand.Press(feet + Vec2{0, 220});
    // Once a drag has begun, letting go is no click.
    hand.Move(feet + Vec2{50, 300});
    hand.Release();
    CHECK(told == "click drag ");
    hand.Press(feet + Vec2{0, 220});
    // The chest moves away on the screen while the finger rests. The finger itself hasn't moved,
    // so it is still a click.
    Camera::Main()->GetNode().SetPosition({3, 0, 0});  // follows somebody else
    hand.Release();
    CHECK(told == "click drag click ");
}

TEST_CASE("a button clicks when the finger goes up on it") {
    Hand hand(R"(<form name="F"><box id="button" tap="1" wh="200 100"/></form>)");
    auto& button = hand.Get<Button>("button");
    int clicks = 0;
    button.AddClick([&] { ++clicks; });
    const Vec2 middle = hand.MiddleOf("button");
    hand.Press(middle);
    // While it is held the button becomes smaller, and nothing is clicked until the finger goes
    // up.
    hand.Wait(0.3f);
    CHECK(hand["button"].Scale().x < 1);
    CHECK(clicks == 0);
    hand.Release();
    CHECK(clicks == 1);
    hand.Wait(0.3f);
    CHECK(hand["button"].Scale().x == doctest::Approx(1));
    hand.Press(middle);
    // The button is 200 wide, so the finger is well outside it when it goes up.
    hand.Move(middle + Vec2{400, 0});
    hand.Release();
    CHECK(clicks == 1);
    button.SetInteractable(false);
    hand.Tap("button");
    CHECK(clicks == 1);
    button.SetInteractable(true);
    // The first listener counts and the second destroys the button in the midst of its own click.
    // Nothing may touch the button after that, so the reference to it isn't used any more either.
    button.AddClick([&] { hand["button"].DestroyNow(); });  // a listener may end it all
    hand.Tap("button");
    CHECK(clicks == 2);
}

TEST_CASE("the second of two quick taps clicks nothing that the first one has brought or uncovered") {
    Hand hand(R"(<form name="F"><box id="buy" tap="1" at="cc" wh="200 100"/></form>
        <form name="Question" dim="1"><box id="pay" tap="1" at="cc" wh="200 100"/></form>)");
    Node& question = Canvas::Of(hand.tree).Add(hand.markup.Make("Question"));
    question.SetActive(false);
    std::string clicked;
    hand.Get<Button>("buy").AddClick([&] {
        clicked += "buy ";
        // The window opens at the second purchase and at no other. After "pay" the string is
        // longer, so a later "buy" leaves it closed.
        question.SetActive(clicked == "buy buy ");
    });
    Markup::Find(question, "pay")->Get<Button>()->AddClick([&] {
        clicked += "pay ";
        question.SetActive(false);
    });
    // Counts presses apart from clicks: a tap that is to do nothing must not even press the
    // button, or something that acts on the press would still happen.
    struct Presses final : PressWatcher {  // such a button may act before the finger goes up
        void OnPressed() override { ++count; }
        int count = 0;
    };
    const auto& pressed = Markup::Find(question, "pay")->Add<Presses>();
    const Vec2 middle = hand.MiddleOf("buy");
    // Two taps buy, and the second opens the window. The third and fourth land on "pay" and are
    // dropped.
    for (int tap = 0; tap < 4; ++tap) hand.Tap(middle);
    CHECK(clicked == "buy buy ");  // the same button as often as one likes
    // The last of these comes 0.75 seconds after the window opened and is still dropped. One more
    // pause of 0.3 and "pay" answers.
    for (int tap = 0; tap < 3; ++tap) {
        Clock::Advance(0.25f);
        hand.Tap(middle);
    }
    CHECK(clicked == "buy buy ");
    Clock::Advance(0.3f);
    hand.Tap(middle);
    // The tap before has closed the window and uncovered "buy". This one follows too quickly to be
    // meant for it; the one after 0.35 seconds counts.
    hand.Tap(middle);
    CHECK(clicked == "buy buy pay ");
    Clock::Advance(0.35f);
    hand.Tap(middle);
    CHECK(clicked == "buy buy pay buy ");
    // Of the six taps that fell on "pay" only the one that clicked has pressed it.
    CHECK(pressed.count == 1);
}

TEST_CASE("who taps on through a window that lay over a price has a second to see that") {
    Hand hand(R"(<form name="F"><box id="buy" tap="1" at="cc" wh="200 100"/>
            <box id="bubble" hide="1" tap="1" over="1" at="ff"/></form>
        <form name="Won" dim="1"><box id="seen" tap="1" at="ff"/></form>)");
    Node& won = Canvas::Of(hand.tree).Add(hand.markup.Make("Won"));
    Markup::Find(won, "seen")->Get<Button>()->AddClick([&] { won.SetActive(false); });
    int bought = 0;
    hand.Get<Button>("buy").AddClick([&] { ++bought; });
    const auto tapsOn = [&] {  // three times a second
        won.SetActive(true);
        hand.Frame();
        bought = 0;
        // The window has been there for two seconds, so the first tap on it counts and closes it.
        // The next two come 0.35 and 0.7 seconds later.
        Clock::Advance(2);
        for (int tap = 0; tap < 3; ++tap) {
            hand.Tap("buy");
            Clock::Advance(0.35f);
        }
        return bought;
    };
    CHECK(tapsOn() == 2);
    // For a button that costs something those two come too early, so nothing is bought.
    hand.Get<Button>("buy").SetCosts();
    CHECK(tapsOn() == 0);
    // These come about 1.05 and 1.4 seconds after the window closed, when the price has been in
    // sight for a second, so both buy.
    for (int tap = 0; tap < 2; ++tap) {
        hand.Tap("buy");
        Clock::Advance(0.35f);
    }
    CHECK(bought == 2);

    Node& bubble = hand.Get<Button>("bubble").GetNode();  // of the same page: the price was to be seen
    hand.Get<Button>("bubble").AddClick([&] { bubble.SetActive(false); });
    // The first tap closes the bubble and the second buys, 0.35 seconds later and in spite of the
    // costs. A cover within the same form doesn't start the wait that a window does.
    bubble.SetActive(true);
    hand.Frame();
    for (int tap = 0; tap < 2; ++tap) {
        hand.Tap("buy");
        Clock::Advance(0.35f);
    }
    CHECK(bought == 3);
}

TEST_CASE("a slow double click presses nothing in the window that it opens but what closes that") {
    Hand hand(R"(<form name="F"><box id="more" tap="1" at="cc" wh="200 100"/>
            <box id="menu" hide="1" over="1" at="ff"><box id="up" tap="1" at="cc" wh="200 100"/></box></form>
        <form name="Offers" dim="1"><box id="pay" tap="1" at="cc" wh="200 100"/></form>)");
    Node& offers = Canvas::Of(hand.tree).Add(hand.markup.Make("Offers"));
    auto& pay = *Markup::Find(offers, "pay")->Get<Button>();
    int paid = 0;
    pay.AddClick([&] { ++paid; });
    hand.Get<Button>("more").AddClick([&] { offers.SetActive(true); });
    const Vec2 place = hand.MiddleOf("more");
    // Starts afresh with the window closed, then clicks twice, 0.55 seconds apart. The first click
    // opens the window, the second falls on what has come up in the same place.
    const auto clicksTwice = [&] {
        offers.SetActive(false);
        paid = 0;
        Clock::Advance(2);
        for (int tap = 0; tap < 2; ++tap) {
            hand.Tap(place);
            Clock::Advance(0.55f);
        }
        return paid;
    };
    CHECK(clicksTwice() == 0);
    // The pause at the end of the loop has passed as well, so the window has been open for 1.1
    // seconds and the button answers.
    hand.Tap(place);
    CHECK(paid == 1);
    // An exit may be clicked sooner, since all it does is close the window: now the second of the
    // two clicks counts.
    pay.SetExit();
    CHECK(clicksTwice() == 1);

    int ups = 0;  // a menu of the page itself
    hand.Get<Button>("more").ClearClicks();
    hand.Get<Button>("more").AddClick([&] { hand["menu"].SetActive(true); });
    hand.Get<Button>("up").AddClick([&] { ++ups; });
    // The first click opens the menu and the second reaches its button, for the menu is part of
    // the same form and no new window. The other window stays closed, so nothing is paid.
    CHECK(clicksTwice() == 0);
    CHECK(ups == 1);
}

TEST_CASE("a finger that goes up clicks what still lies under it, shrunk or moved, and nothing behind a new window") {
    Hand hand(
        R"(<form name="F"><box id="buy" tap="1" at="cc" wh="300 100"><box id="tag" hide="1" tap="1" at="ff"/></box>
        <box id="small" tap="1" at="ct" wh="40 40"/></form>
        <form name="Won" dim="1"><box id="panel" at="cb" wh="800 300" src="panel"/></form>
        <form name="Flight"><box at="ff" src="gem"/></form>)");
    // Two forms may come up while the finger is down: one dims what is behind it, the other is a
    // picture all over the screen without dimming.
    Node& won = Canvas::Of(hand.tree).Add(hand.markup.Make("Won"));
    Node& flight = Canvas::Of(hand.tree).Add(hand.markup.Make("Flight"));
    std::string clicked;
    for (const char* id : {"buy", "small"}) hand.Get<Button>(id).AddClick([&clicked, id] { clicked += id; });
    const Vec2 buy = hand.MiddleOf("buy"), edge{149, 49}, beside{40, 0};
    // Presses at a point, lets something happen while the finger is down, and returns what the
    // release has clicked. The forms are closed and time passes first, so that one check leaves
    // nothing behind for the next.
    const auto hold = [&](Vec2 at, const std::function<void()>& meanwhile) {
        for (Node* form : {&won, &flight}) form->SetActive(false);
        hand.Wait(0.3f);  // until it has grown back
        Clock::Advance(2);
        clicked.clear();
        hand.Press(at);
        meanwhile();
        hand.Wait(0.3f);
        hand.Release();
        return clicked;
    };
    // The panel of this window is elsewhere on the screen, but the button now lies behind a dimmed
    // form, and that is enough to stop the click.
    CHECK(hold(buy, [&] { won.SetActive(true); }) == "");
    CHECK(hold(buy, [&] { flight.SetActive(true); }) == "buy");
    // One unit inside the corner of a box of 300 by 100. The pressed button shrinks away from
    // under the finger, but still has to click.
    CHECK(hold(buy + edge, [] {}) == "buy");
    // 20 units outside a box of 40: the margin that catches a press near a small button also holds
    // at the release.
    CHECK(hold(hand.MiddleOf("small") + beside, [] {}) == "small");
    CHECK(hold(buy, [&] { hand["buy"].MakeFrame().anchored.y += 400; }) == "buy");
    // The middle is asked for again because the button has moved up by 400. The tag that appears
    // on it takes taps too, but it came after the press, so the click still goes to the button.
    CHECK(hold(hand.MiddleOf("buy"), [&] { hand["tag"].SetActive(true); }) == "buy");
}

TEST_CASE("a double tap that opens a menu doesn't close it again") {
    Hand hand(
        R"(<form name="F"><box id="gear" tap="1" at="cc" wh="200 100"/><box id="around" hide="1" exit="1" at="ff"/></form>)");
    hand.Get<Button>("gear").AddClick([&] { hand["around"].SetActive(true); });
    hand.Get<Button>("around").AddClick([&] { hand["around"].SetActive(false); });
    const Vec2 middle = hand.MiddleOf("gear");
    hand.Tap(middle);
    // The box around the menu is an exit and fills the screen, so this second tap lands on it. It
    // comes too soon to count.
    hand.Tap(middle);
    CHECK(hand["around"].Active());
    Clock::Advance(0.35f);
    hand.Tap(middle);
    CHECK(!hand["around"].Active());
    hand.Tap(middle);
    for (const bool stays : {true, false}) {  // for who taps on, a tap anywhere closes it soon
        Clock::Advance(0.2f);
        hand.Tap(middle);
        CHECK(hand["around"].Active() == stays);
    }
}

TEST_CASE("a scroll view takes a drag over from a button in it, rolls on, and comes back from beyond its end") {
    Hand hand(
        R"(<form name="F"><scroll id="scroll" wh="500 600"><col id="content" at="ft"> <box id="button" tap="1" wh="400 200"/> <box wh="400 2000"/> </col></scroll></form>)");
    auto& scroll = hand.Get<ScrollView>("scroll");
    int clicks = 0;
    hand.Get<Button>("button").AddClick([&] { ++clicks; });
    // The content is 200 + 2000 high and the view 600, which leaves 1600 to scroll.
    CHECK(scroll.Range() == Vec2{0, 1600});
    const Vec2 start = hand.MiddleOf("button");
    hand.Press(start);
    // The press is on the button, but the moves add up to a drag of 200, which the scroll view
    // takes over. The content stays under the finger, and the button loses its click.
    for (int i = 1; i <= 5; ++i) hand.Move(start + Vec2{0, 40.0f * static_cast<float>(i)});
    CHECK(scroll.Offset().y == doctest::Approx(200));
    CHECK(hand.MiddleOf("button").y == doctest::Approx(start.y + 200));
    hand.Release();
    hand.Wait(0.5f);
    CHECK(clicks == 0);
    CHECK(scroll.Offset().y > 300);
    // Ends the rolling first, so that it can't carry the list away from the place set next. A
    // position of 1 is the top and 0 the bottom, while the offset counts down from the top.
    scroll.Stop();
    scroll.SetPosition({0, 1});
    CHECK(scroll.Offset().y == 0);
    hand.Press(start);
    hand.Move(start - Vec2{0, 100});
    // Pulls the content down although it is at its top. The offset may go below zero while the
    // finger holds it, and returns to exactly zero afterwards.
    hand.Move(start - Vec2{0, 300});
    CHECK(scroll.Offset().y < 0);
    hand.Release();
    hand.Wait(1);
    CHECK(scroll.Offset().y == 0);
    scroll.SetPosition({0, 0});
    CHECK(scroll.Offset().y == 1600);
    // The button is at the top of the content, so showing it from the bottom means going all the
    // way back.
    scroll.Show(hand["button"]);
    CHECK(scroll.Offset().y == 0);
}

TEST_CASE("a swipe that is over within one picture moves the list, and taps nothing in it") {
    Hand hand(
        R"(<form name="F"><scroll id="list" at="cc" wh="500 600"><col at="ft"> <box id="row" tap="1" wh="400 6000"/> </col></scroll></form>)");
    int clicks = 0;
    hand.Get<Button>("row").AddClick([&] { ++clicks; });
    const Vec2 middle = hand.MiddleOf("list");
    hand.Press(middle);
    // Goes straight to the input, without the hand, so that press, move and release belong to one
    // picture. The drag must be noticed at the release at the latest, or this would be a tap on
    // the row.
    kelvrax::engine::Input::Move(middle + Vec2{0, 200});
    hand.Release();
    CHECK(hand.Get<ScrollView>("list").Offset().y == doctest::Approx(200));
    hand.Wait(0.5f);
    CHECK(hand.Get<ScrollView>("list").Offset().y > 300);
    CHECK(clicks == 0);
}

TEST_CASE("a swiped list rolls as fast whether or not the finger still moves in the frame in which it goes up") {
    const auto rolls = [](bool movesOn) {
        Hand hand(
            R"(<form name="F"><scroll id="list" at="cc" wh="500 600"><col at="ft"> <box wh="400 6000"/> </col></scroll></form>)");
        const Vec2 middle = hand.MiddleOf("list");
        hand.Press(middle);
        for (int i = 1; i <= 5; ++i) hand.Move(middle + Vec2{0, 40.0f * static_cast<float>(i)});
        // Ten more units just before the finger goes up, in the same frame. Taken as the whole
        // speed of that frame they would make the list roll slower or faster.
        if (movesOn) kelvrax::engine::Input::Move(middle + Vec2{0, 210});
        hand.Release();
        // Read after the release, so that the last ten units don't count as rolling and the two
        // runs can be compared.
        const float before = hand.Get<ScrollView>("list").Offset().y;
        hand.Wait(0.5f);
        return hand.Get<ScrollView>("list").Offset().y - before;
    };
    CHECK(rolls(true) == doctest::Approx(rolls(false)));
}

TEST_CASE("a list that begins below the edge of its scroll view can be seen to its end") {
    Hand hand(
        R"(<form name="F"><scroll id="scroll" wh="500 600"><col at="ft" xy="0 30"> <box wh="400 800"/> <box id="last" wh="400 100"/> </col></scroll></form>)");
    // The content begins 30 below the edge, and that must count as part of what can be scrolled.
    // At the end the last box of 100 stands on the lower edge: 300 - 50 = 250 below the middle.
    hand.Get<ScrollView>("scroll").SetPosition({0, 0});
    CHECK(hand.MiddleOf("last").y == doctest::Approx(hand.MiddleOf("scroll").y - 250));
}

TEST_CASE("a finger stops a list that rolls, and picks nothing in it by that") {
    Hand hand(
        R"(<form name="F"><scroll id="list" at="cc" wh="500 600"><col at="ft"> <box id="row" tap="1" wh="400 6000"/> </col></scroll></form>)");
    const auto& list = hand.Get<ScrollView>("list");
    int clicks = 0;
    hand.Get<Button>("row").AddClick([&] { ++clicks; });
    const Vec2 middle = hand.MiddleOf("list");
    hand.Press(middle);
    for (int i = 1; i <= 5; ++i) hand.Move(middle + Vec2{0, 40.0f * static_cast<float>(i)});
    hand.Release();
    hand.Wait(0.1f);
    const float rolled = list.Offset().y;
    CHECK(rolled > 250);
    // This press is on the row, but the list is still rolling, so it stops the list and the
    // release clicks nothing. The next tap, on a list at rest, does click.
    hand.Press(middle);
    hand.Wait(0.3f);
    hand.Release();
    CHECK(list.Offset().y < rolled + 50);
    CHECK(clicks == 0);
    hand.Tap(middle);
    CHECK(clicks == 1);
}

TEST_CASE("a list whose form closes under the finger isn't dragged on") {
    Hand hand(R"(<form name="F"><scroll id="list" at="cc" wh="600 600"><box wh="600 3000"/></scroll></form>)");
    auto& list = hand.Get<ScrollView>("list");
    const Vec2 middle = hand.MiddleOf("list");
    hand.Press(middle);
    hand.Move(middle + Vec2{0, 100});
    hand.Move(middle + Vec2{0, 200});
    REQUIRE(list.Offset().y > 0);
    // The detached form is held here, so the list and the reference to it live on. The finger is
    // still down, and the moves that follow must no longer reach the list.
    const auto closed = hand.view->Detach();
    list.SetOffset({});
    hand.Move(middle + Vec2{0, 300});
    CHECK(list.Offset().y == 0);
    hand.Release();
}

TEST_CASE("where a list has nothing to scroll, touches go through to what lies behind it") {
    Hand hand(R"(<form name="F"><box id="goOn" tap="1" at="ff"/>
        <scroll id="scroll" at="cc" wh="900 900"><col at="ft"><box id="reward" tap="1" wh="200 200"/><box id="more" wh="200 2000" hide="1"/></col></scroll></form>)");
    // There is no check for a missing target, because the first box fills the form and gets
    // whatever the others let through.
    const auto under = [&](Vec2 point) { return hand.pointer.TargetUnder(point)->GetNode().Name(); };
    const Vec2 middle = hand.MiddleOf("scroll");
    // The content is 200 high in a view of 900. With nothing to scroll, the view itself takes no
    // touches, though the reward in it does.
    CHECK(under(middle) == "goOn");
    CHECK(under(hand.MiddleOf("reward")) == "reward");
    hand["more"].SetActive(true);
    // The added box makes the content higher than the view, but only after this frame has the
    // layout measured it.
    hand.Frame();
    CHECK(under(middle) == "scroll");
}

TEST_CASE("a mouse wheel scrolls what lies under it, and sideways where that is the only way") {
    Hand hand(R"(<form name="F"><scroll id="scroll" wh="500 600"><col at="ft">
        <scroll id="shelf" wh="500 200"><row><box wh="2000 200"/></row></scroll> <box id="below" wh="400 700"/></col></scroll>
        <scroll id="row" at="lb" wh="300 200"><row><box id="wide" wh="900 200"/></row></scroll></form>)");
    // Turns the wheel over a box and then waits, so that the offset is read when the movement is
    // over.
    const auto turn = [&](const char* over, Vec2 notches) {
        hand.pointer.Turn(hand.MiddleOf(over), notches);
        hand.Wait(1);
    };
    // The shelf can only go sideways, so the wheel passes it by and moves the view around it.
    turn("shelf", {0, -1});
    const float notch = hand.Get<ScrollView>("scroll").Offset().y;
    CHECK(notch > 100);
    CHECK(hand.Get<ScrollView>("shelf").Offset() == Vec2{});
    // Far more than there is: the content is 200 + 700 high in a view of 600, so it stops at 300.
    turn("scroll", {0, -50});
    CHECK(hand.Get<ScrollView>("scroll").Offset().y == doctest::Approx(300));
    turn("scroll", {0, 1});
    CHECK(hand.Get<ScrollView>("scroll").Offset().y == doctest::Approx(300 - notch));
    // This view has no other direction than sideways, so a notch of the ordinary wheel moves it by
    // the same amount along x.
    turn("row", {0, -1});
    CHECK(hand.Get<ScrollView>("row").Offset().x == doctest::Approx(notch));
}

TEST_CASE("toggles of a group take turns, and say so only when a finger did it") {
    Hand hand(
        R"(<form name="F"><row gap="40"><toggle id="a"/><box id="b" tap="1" wh="100 100" alpha=".5" on.alpha="1"/><toggle id="c" val="1"/></row></form>)");
    ToggleGroup group;
    std::string told;
    for (const char* id : {"a", "b", "c"}) {
        // The middle one is just a box and gets its toggle here; the others have theirs from the
        // markup. The last is on already and becomes the chosen one as it joins.
        auto& toggle = hand[id].GetOrAdd<Toggle>();
        toggle.SetChanged([&told, id](bool on) { told += id + std::string(on ? "+ " : "- "); });
        toggle.Join(group);
    }
    CHECK(group.Chosen() == hand["c"].Get<Toggle>());
    hand.Tap("b");
    // The old one goes off before the new one goes on, and both say so.
    CHECK(told == "c- b+ ");
    CHECK(hand["b"].Alpha() == 1);
    // A tap on the chosen one doesn't turn it off, so the group keeps its choice. Setting another
    // from code changes what is shown but tells nobody.
    hand.Tap("b");
    hand.Get<Toggle>("a").Set(true);
    CHECK(told == "c- b+ ");
    CHECK(hand["b"].Alpha() == 0.5f);
}

TEST_CASE("a slider follows the finger in steps") {
    Hand hand(R"(<form name="F"><slider id="slider" wh="476 76" val=".5"/></form>)");
    auto& slider = hand.Get<Slider>("slider");
    CHECK(slider.Value() == 0.5f);
    std::vector<float> told;
    slider.SetRange(0, 10, true);
    slider.SetChanged([&](float value) { told.push_back(value); });
    // Set by code, so the listener hears nothing of it. It puts the slider in the middle, where
    // the press below changes nothing either.
    slider.Set(5);
    const Vec2 middle = hand.MiddleOf("slider");
    hand.Press(middle);
    // 82 units are about two of the ten steps, so 5 becomes 7. The next move ends far beyond the
    // slider and is held at 10.
    hand.Move(middle + Vec2{82, 0});
    hand.Move(middle + Vec2{900, 0});
    hand.Release();
    CHECK(told == std::vector<float>{7, 10});
}

TEST_CASE("a tab shows its page in place of the others") {
    Hand hand(
        R"(<form name="F"><row><box id="one" tap="1" wh="200 100" page="first" on="1" alpha=".5" on.alpha="1"/><box id="two" tap="1" wh="200 100" page="second" alpha=".5" on.alpha="1"/></row>
        <box id="first"/><box id="second" hide="1"/></form>)");
    hand.Tap("two");
    CHECK(hand["second"].Active());
    CHECK_FALSE(hand["first"].Active());
    CHECK(hand["two"].Alpha() == 1);
    CHECK(hand["one"].Alpha() == 0.5f);
}

TEST_CASE("a text input takes what is typed, within its limit") {
    Hand hand(
        R"(<form name="F"><input id="name" wh="600 80" hint="who" max="5"/><box id="other" tap="1" at="ct" wh="200 200"/></form>)");
    using Key = Typing::Key;
    auto& input = hand.Get<TextInput>("name");
    // Sends all keys together and then lets one frame pass, so they are handled in the order given
    // and as one batch.
    const auto type = [&](std::vector<Typing> all) {
        for (const Typing& one : all) Input::Type(one);
        hand.Frame();
        return input.Text();
    };
    std::string done;
    input.SetDone([&](const std::string& text) { done = text; });
    CHECK(hand.Get<Label>("name").Text() == "who");
    // Nobody has tapped the line yet, so the key goes nowhere.
    CHECK(type({{Key::Text, "x"}}) == "");
    hand.Tap("name");
    // The limit counts letters and not bytes: three Chinese ones and two of "abc" make five, and
    // the last is cut off.
    CHECK(type({{Key::Text, "史莱姆\U0001F600"}, {Key::Text, "abc"}}) == "史莱姆ab");  // the font has no emoji
    // The cursor goes between a and b, a is deleted, and of "<b" only the first sign still fits
    // within five letters.
    CHECK(type({{Key::Left}, {Key::Backspace}, {Key::Text, "<b"}}) == "史莱姆<b");
    // What is typed must not act as a tag, so the label gets it as plain text.
    CHECK(hand.Get<Label>("name").Text() == Texts::Plain("史莱姆<b"));
    // The two steps to the right are made with selection, so the typed A replaces two letters. The
    // line break before it is dropped.
    CHECK(type({{Key::Home}, {Key::Right, "", true}, {Key::Right, "", true}, {Key::Text, "\nA"}}) == "A姆<b");
    // Enter ends the typing and reports the text. The sign after it comes in the same batch but
    // belongs to no line any more.
    CHECK(type({{Key::SelectAll}, {Key::Delete}, {Key::Text, "ok"}, {Key::Enter}, {Key::Text, "!"}}) == "ok");
    CHECK(done == "ok");
    hand.Tap("name");
    CHECK(type({{Key::SelectAll}, {Key::Text, "\u3000a\u00a0\u3164"}}) == " a  ");  // all blanks are alike
    // In pasted text a line break becomes one blank, and blanks at both ends go.
    Device::SetClipboardText("\ta\r\nb\n");
    CHECK(type({{Key::SelectAll}, {Key::Paste}}) == "a b");
    CHECK(type({{Key::Home}, {Key::End, "", true}, {Key::Cut}}) == "");
    CHECK(type({{Key::Copy}, {Key::Paste}}) == "a b");  // nothing is chosen: what was copied stays
    CHECK(input.Typing());
    hand.Tap("other");
    CHECK_FALSE(input.Typing());
    input.Set("ok\U0001F600");  // an older name is still the same while nobody types
    CHECK(input.Text() == "ok\U0001F600");
}

TEST_CASE("an input method's unfinished word counts once when typing ends, and Escape drops it") {
    const Window window("test", {60, 20});
    const auto send = [](SDL_EventType type, const std::string& text, SDL_Keycode key = SDLK_UNKNOWN) {
        // Zeroed, because copy writes no end sign: it stops one byte before the end of the field,
        // and the zero left there closes the text.
        SDL_Event event{};
        event.type = type;
        if (type == SDL_KEYDOWN) event.key.keysym.sym = key;
        if (type == SDL_TEXTEDITING) text.copy(event.edit.text, sizeof event.edit.text - 1);
        if (type == SDL_TEXTINPUT) text.copy(event.text.text, sizeof event.text.text - 1);
        SDL_PushEvent(&event);
    };
    for (const SDL_Keycode end : {SDLK_UNKNOWN, SDLK_RETURN, SDLK_ESCAPE}) {  // unknown: a tap beside the line
        for (const bool isLate : {false, true}) {  // the method sends its word only when the next line has begun
            CAPTURE(end);
            CAPTURE(isLate);
            Hand hand(
                R"(<form name="F"><input id="line" wh="600 80"/><box id="other" tap="1" at="ct" wh="200 200"/></form>)");
            auto& line = hand.Get<TextInput>("line");
            std::string said;
            // Empties the line and begins the next one at once, as a line for messages might. That
            // makes it possible for a late word to land in the wrong line.
            line.SetDone([&](const std::string& text) {
                said = text;
                line.Set("");
                line.Begin();
            });
            line.Begin();
            // Two syllables are typed for good, the third is still being put together when typing
            // ends.
            send(SDL_TEXTINPUT, "김철");
            send(SDL_TEXTEDITING, "수");
            hand.Frame();
            if (end == SDLK_UNKNOWN)
                hand.Tap("other");
            else
                send(SDL_KEYDOWN, "", end);
            if (isLate) {
                // The frame ends the typing before the input method has sent its word, which then
                // arrives in a line that has already begun.
                hand.Frame();
                line.Begin();
            }
            // The method finishes its word by itself. The line may have taken that word over
            // already when it ended, and must not take it twice.
            send(SDL_TEXTEDITING, "");
            send(SDL_TEXTINPUT, "수");
            hand.Frame();
            line.Begin();
            // A real key comes before this letter, so it is new and has to count in the new line.
            send(SDL_KEYDOWN, "", SDLK_a);
            send(SDL_TEXTINPUT, "a");
            hand.Frame();
            // The word may be in the finished line or in the next, depending on the order of
            // events, so both are joined. It has to be there once, and not at all after Escape.
            CHECK(said + line.Text() == (end == SDLK_ESCAPE ? "김철a" : "김철수a"));
        }
    }
    Hand hand(R"(<form name="F"><input id="line" wh="600 80"/></form>)");
    auto& line = hand.Get<TextInput>("line");
    line.Begin();
    send(SDL_TEXTEDITING, "ni hao");  // Chinese methods forget it when typing ends
    hand.Frame();
    line.End();
    line.Begin();
    // No key precedes this text, as with a late word, but it isn't the word that was unfinished.
    // So it has to be taken, while the spelling before it leaves nothing behind.
    send(SDL_TEXTINPUT, "。");  // they type this without a key
    hand.Frame();
    CHECK(line.Text() == "。");
    send(SDL_TEXTEDITING, "wo");
    hand.Frame();
    // Return comes before the chosen word in the queue. Ending the line at that point must neither
    // lose the word nor keep its spelling.
    send(SDL_KEYDOWN, "", SDLK_RETURN);  // within the same picture as the blank that chose the word
    send(SDL_TEXTINPUT, "我");
    hand.Frame();
    CHECK(line.Text() == "。我");
}

TEST_CASE("a long line can be read while it is typed") {
    Hand hand(R"(<form name="F"><input id="line" fit="shrink" size="40" wh="400 80"/></form>)");
    hand.Get<TextInput>("line").Set(std::string(100, 'a'));
    // Shrinking stops at 28, 0.7 of the size, although 100 letters are still much too long for 400
    // units. Going on until they fit would leave nothing to read.
    CHECK(hand.Get<Label>("line").Layout().Size() == 28);
}

TEST_CASE("a long line that has become short shows its start again") {
    Hand hand(R"(<form name="F"><input id="line" ta="lc" size="40" wh="400 80"/></form>)");
    const auto type = [&](const Typing& typing) {
        Input::Type(typing);
        hand.Frame();
        // The line is also drawn after each change, so it has really been shown at its end before
        // it becomes short.
        Painter(Screen::Pixels()).Draw(hand.tree);
    };
    hand.Tap("line");
    type({Typing::Key::Text, std::string(100, 'a')});
    for (int i = 0; i < 95; ++i) type({Typing::Key::Backspace});
    // Two units inside the left edge. Five letters are left, and if their start is in sight again
    // the cursor goes before the first, where the b is then put in.
    hand.Tap(hand.MiddleOf("line") - Vec2{198, 0});
    type({Typing::Key::Text, "b"});
    CHECK(hand.Get<TextInput>("line").Text() == "baaaaa");
}

TEST_CASE("a text of several lines is changed where it was touched") {
    Hand hand(R"(<form name="F"><input id="words" fit="wrap" ta="lt" size="40" at="lt" wh="240 300"/></form>)");
    hand.Tap("words");
    Input::Type({Typing::Key::Text, "one two three four five"});
    hand.Frame();
    const auto& letters = hand.Get<Label>("words").Layout().Letters();
    // The first letter that stands lower than the very first one begins the second line. Its index
    // is also its place in the string, because the text is ASCII without tags.
    const auto second =
        std::ranges::find_if(letters, [&](const auto& letter) { return letter.at.y < letters[0].at.y; });
    REQUIRE(second != letters.end());
    const auto place = static_cast<std::size_t>(second - letters.begin());
    // The places of letters are relative to the node, so its matrix is needed to get to the
    // screen. Two units into the letter is its left half, which puts the cursor before it.
    hand.Tap(hand["words"].WorldMatrix() * (second->at + Vec2{2, 10}));
    Input::Type({Typing::Key::Text, "X"});
    hand.Frame();
    CHECK(hand.Get<TextInput>("words").Text() == std::string("one two three four five").insert(place, "X"));
}

TEST_CASE("a virtual grid holds thousands of entries with the views in sight") {
    Hand hand(R"(<item name="Cell"><box wh="200 100" tap="1"><text id="number"/></box></item>
        <form name="F"><scroll id="scroll" wh="640 700"><grid id="list" item="Cell" cols="3" gap="20" at="ft"/></scroll></form>)");
    auto& list = hand["list"].Add<VirtualList>();
    auto& scroll = hand.Get<ScrollView>("scroll");
    int fills = 0;
    list.SetFill([&](Node& view, int index) {
        ++fills;
        Markup::Find(view, "number")->Get<Label>()->SetText(std::to_string(index));
    });
    // Takes a point relative to the middle of the scroll view, and gives the number on the cell
    // there. Between or below the cells the target is the view itself or nothing, and the result
    // is empty.
    const auto textAt = [&](Vec2 inScroll) {
        PointerTarget* target = hand.pointer.TargetUnder(scroll.GetNode().WorldMatrix() * inScroll);
        return target && target != &scroll ? Markup::Find(target->GetNode(), "number")->Get<Label>()->Text() : "";
    };
    list.SetCount(5000);
    // 5000 entries in three columns make 1667 rows of 100 with gaps of 20, and the last row has no
    // gap after it.
    CHECK(hand["list"].Size() == Vec2{640, 1667 * 120 - 20});
    // Six rows of 120 cover the 700 in sight, and 6 * 3 = 18. More would mean that cells out of
    // sight are filled too.
    CHECK(fills <= 18);
    CHECK(textAt({-220, 300}) == "0");
    // Second row, third column: 3 + 2 = 5.
    CHECK(textAt({220, 180}) == "5");
    CHECK(list.ViewOf(400) == nullptr);
    // Entry 3000 begins row 1000, which comes to the top of the view. The views for the first
    // entries are given up or used again.
    list.ScrollTo(3000);
    CHECK(textAt({-220, 300}) == "3000");
    CHECK(list.ViewOf(0) == nullptr);
    // 200 steps of 60 are 12000 units, or 100 rows, so the top row moves from 3000 to 3300. The
    // number of child nodes must stay small on the way, so views have to be reused.
    for (int i = 0; i < 200; ++i) {
        scroll.SetOffset(scroll.Offset() + Vec2{0, 60});
        hand.Frame();
    }
    CHECK(textAt({-220, 300}) == "3300");
    CHECK(hand["list"].Child(0).ChildCount() <= 42);
    // The list is now far shorter than its offset, which has to return to the top. Four entries
    // leave the rest of the second row empty.
    list.SetCount(4);
    hand.Wait(1);
    CHECK(scroll.Offset().y == 0);
    CHECK(textAt({-220, 180}) == "3");
    CHECK(textAt({0, 180}) == "");
}

TEST_CASE("a virtual list that was filled before its page was shown fits the page, and has its rows in their places") {
    Hand hand(R"(<item name="Row"><row at="fc" wh="0 100"><text id="text" grow="1"/></row></item>
        <form name="F"><box id="page" hide="1" at="ff" wh="100 0"><scroll at="ff"><col id="list" item="Row" at="ft"/></scroll></box></form>)");
    auto& list = hand["list"].Add<VirtualList>();
    // The page is still hidden and has no final width, so the rows must be measured again when it
    // is shown. It is then 100 narrower than the canvas, and the rows fill it.
    list.SetCount(3);
    hand["page"].SetActive(true);
    hand.Frame();
    for (int row = 0; row < 3; ++row) CHECK(list.ViewOf(row)->Size() == Vec2{Canvas::Size().x - 100, 100});
    // Longer when it comes back, it still begins at its top.
    hand["page"].SetActive(false);
    list.SetCount(5);
    hand["page"].SetActive(true);
    hand.Frame();
    // The middle of the upper edge of a row 100 high, taken from the row's own coordinates to the
    // screen and back into those of the list. It has to meet the top of the list exactly, though
    // the list grew while it was hidden.
    const Vec2 first = hand["list"].WorldMatrix().Inverse() * list.ViewOf(0)->WorldMatrix() * Vec2{0, 50};
    CHECK(first.y == hand["list"].LocalRect().Top());
}
