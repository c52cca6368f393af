/*
 * Opens a stack of forms and closes them one after another with TapClose, which acts through a tap
 * on a button marked as exit. The result tells whether a tap was made, not whether something
 * closed, so the tests look at Shown() as well. What lies on top matters: a form may be passed
 * over, may hold the key back, or may be covered by something else that takes the tap.
 */
#include "engine/app/TapClose.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "engine/app/UIForm.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/PointerTarget.h"

using namespace kelvrax::engine;

TEST_CASE("the key that closes taps the cross of the window on top, else the scene's way out, as a finger would") {
    constexpr int Castle = 1990401, Bag = 1990402, Offer = 1990403, Choice = 1990404, Flight = 1990405, Mine = 1990406;
    // The layouts go into a store that outlasts the test, so they are read once.
    if (!Markup::Game().Has("TapCastle"))
        Markup::Game().Read("tap", R"(<ui>
            <form name="TapCastle" id="1990401" group="main"><box id="btnChat" hide="1" exit="1" wh="90 90"/></form>
            <form name="TapMine" id="1990406" group="main"><box id="btnBack" exit="1" wh="90 90"/></form>
            <form name="TapBag" id="1990402" group="window"><box id="closeBtn" exit="1" wh="90 90"/></form>
            <form name="TapOffer" id="1990403" group="Pop"><box id="btnMask" exit="1" at="ff"/><box at="cc" wh="900 900" src="panel"/></form>
            <form name="TapFlight" id="1990405" group="window"><box at="cc" wh="90 90" src="gem"/></form>
            <form name="TestTapChoice" id="1990404" group="window"><box id="btnYes" tap="1" wh="90 90"/></form></ui>)");
    const UIForm* castle = UIForms::Open(Castle);
    // The castle's exit button is hidden, and a finger couldn't reach it either.
    CHECK_FALSE(TapClose());
    const UIForm* mine = UIForms::Open(Mine);
    const UIForm* bag = UIForms::Open(Bag);
    const UIForm* offer = UIForms::Open(Offer);
    UIForms::Open(Flight);
    App::Frame(0.01f);
    // Flight has nothing to tap and is passed over. Offer's exit is a mask with a panel over its
    // middle, and it must close all the same.
    CHECK(TapClose());
    CHECK_FALSE(offer->Shown());
    CHECK(bag->Shown());

    Node& guide = App::Tree().Overlay().NewChild("guide");  // waits for another touch
    guide.SetOrder(900'000);
    guide.MakeFrame().size = Screen::Pixels() * 2;
    guide.Add<PointerEvents>();
    // The guide lies over the whole screen and takes the tap: the result is true, yet the bag
    // stays open.
    CHECK(TapClose());
    CHECK(bag->Shown());
    guide.DestroyNow();
    CHECK(TapClose());
    CHECK_FALSE(bag->Shown());

    const UIForm* choice = UIForms::Open(Choice);
    // Choice has a button but no exit, so the player has to answer it. The key must not reach
    // through to btnBack in the form beneath.
    CHECK_FALSE(TapClose());
    CHECK(choice->Shown());
    UIForms::Get(Choice)->Close();
    CHECK(mine->Shown());
    CHECK(TapClose());
    CHECK_FALSE(mine->Shown());
    // Stays, since its hidden exit gives no way out.
    CHECK(castle->Shown());
    UIForms::CloseAll();
}
