/*
 * Checks the small language that plays the game by itself: how a script is read, how it touches
 * nodes over several frames, and how options turn into one. A script advances frame by frame and
 * feeds the input, which a Pointer then delivers to the tree, so it acts through the same way as a
 * real touch. Most waiting is therefore counted in frames here. Bad words are refused when the
 * script is made, while a target that can't be found fails as it runs.
 */
#include "app/Script.h"

#include <doctest/doctest.h>

#include "app/Options.h"
#include "engine/app/App.h"
#include "engine/app/UIForm.h"
#include "engine/base/Clock.h"
#include "engine/device/Input.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Markup.h"

using namespace kelvrax;
using namespace kelvrax::engine;

namespace {

// A bare screen whose nodes note their name when clicked. The pointer refers to the tree, so the
// tree must be declared first.
struct Play {
    SceneTree tree;
    Pointer pointer{tree};
    std::string touched;

    Node& Add(const char* name, Vec2 at) {
        Node& node = Canvas::Of(tree).NewChild(name);
        Frame& frame = node.MakeFrame();
        frame.anchored = at;
        frame.size = {100, 100};
        node.Add<PointerEvents>().click = [this, &node](const PointerEvent&) { touched += node.Name() + " "; };
        return node;
    }
    // The order makes up one frame: the script sets its input, NextFrame makes it current, the
    // pointer delivers it, and the tree moves on. It ends early when the script is over.
    void Run(Script& script, int frames = 200) {
        for (int i = 0; i < frames && !script.Over(); ++i) {
            script.Advance(tree, pointer, 0.1f);
            Input::NextFrame();
            pointer.Update(Input::Touches());
            tree.Step({0.1f, 0.1f});
        }
    }
};

}  // namespace

TEST_CASE("A script touches what shows, and waits for what doesn't yet") {
    Input::Reset();
    Play screen;
    screen.Add("first", {0, 200});
    Node& second = screen.Add("second", {0, 0});
    second.SetActive(false);
    int pictures = 0;
    Script script("tap first; # nothing\n wait 0.5\n tap second; shot a.png");
    script.takePicture = [&](const std::string& file) { pictures += file == "a.png"; };
    // Fifty frames of 0.1 are five seconds, far more than the wait of 0.5, so what still holds the
    // script up is the inactive second node.
    screen.Run(script, 50);
    CHECK(screen.touched == "first ");
    CHECK_FALSE(script.Over());
    second.SetActive(true);
    screen.Run(script);
    CHECK(screen.touched == "first second ");
    CHECK(pictures == 1);

    Script lost("tap nowhere");
    // Waiting has a limit: within these 1000 frames, 100 seconds, a target that doesn't exist has
    // to end in an error.
    CHECK_THROWS_AS(screen.Run(lost, 1000), std::runtime_error);
    // In turn: an unknown command, no target, a distance with one number missing, and one target
    // too many.
    for (const char* wrong : {"jump first", "tap", "drag first 5", "tap first second"})
        CHECK_THROWS_AS(Script{wrong}, std::invalid_argument);
}

TEST_CASE("a script holds what its last tap has brought, once a press counts there") {
    Input::Reset();
    Play screen;
    // Both lie at the same place, so the press can reach the second only after the first tap has
    // made it active.
    Node &first = screen.Add("first", {0, 0}), &second = screen.Add("second", {0, 0});
    second.SetActive(false);
    first.Get<PointerEvents>()->click = [&](const PointerEvent&) { second.SetActive(true); };
    second.Get<PointerEvents>()->down = [&](const PointerEvent&) { screen.touched += "held "; };
    Script script("tap first; hold second 0.5");
    for (int frame = 0; frame < 50 && !script.Over(); ++frame) {
        // Run doesn't move the engine's clock, so frames are run singly and the clock is advanced
        // with each.
        Clock::Advance(0.1f);
        screen.Run(script, 1);
    }
    CHECK(screen.touched.starts_with("held "));
}

TEST_CASE("a script closes the offer that has opened over what it touches, but no window that it works in") {
    constexpr int Home = 1990201, Offer = 1990202, Panel = 1990203;
    // The game's markup is shared and outlives the case, so the forms are read once. Their ids
    // must match the constants above.
    if (!Markup::Game().Has("TestScriptHome"))
        Markup::Game().Read("script", R"(<ui>
            <form name="TestScriptHome" id="1990201" group="main"><box id="btnFight" at="cc" tap="1" wh="200 200"/>
                <box id="btnBack" exit="1" at="lt" wh="90 90"/></form>
            <form name="TestScriptPanel" id="1990203" group="main"><box at="cc" tap="1" wh="300 300"/></form>
            <form name="TestScriptOffer" id="1990202" group="Pop"><box id="btnMask" exit="1" at="ff"/>
                <box at="cc" wh="900 900" src="panel"><box id="price" at="cc" wh="90 90"/></box></form></ui>)");
    Input::Reset();
    UIForms::Open(Home);
    const UIForm* offer = UIForms::Open(Offer);
    const Pointer pointer(App::Tree());
    const auto run = [&](Script script) {
        for (int i = 0; i < 300 && !script.Over(); ++i) {
            script.Advance(App::Tree(), pointer, 0.02f);
            App::Frame(0.02f);
            App::FrameEnd();
        }
        return script.Over();
    };
    // The price lies in the offer and doesn't react to taps. The script keeps waiting through all
    // 300 frames, but must not close the window that holds its own target.
    CHECK_FALSE(run(Script("tap price")));
    CHECK(offer->Shown());
    // The button lies under the offer, which covers the screen, so the script has to close the
    // offer by its exit first.
    CHECK(run(Script("tap btnFight")));
    CHECK(UIForms::Get(Offer) == nullptr);
    UIForms::Open(Panel);
    App::Frame(0.02f);
    // The panel covers the button as well, 300 by 300 over 200 by 200, but belongs to the main
    // group and isn't an offer. The script must wait, and not use the exit of the home below
    // either.
    CHECK_FALSE(run(Script("tap btnFight")));
    CHECK(UIForms::Get(Home));  // it doesn't leave the scene
    UIForms::CloseAll();
}

TEST_CASE("Options that make no sense are refused") {
    const auto read = [](std::vector<const char*> arguments) {
        arguments.insert(arguments.begin(), "game");
        return Options::Read(static_cast<int>(arguments.size()), arguments.data());
    };
    const Options options = read({"--size", "300x650", "--frames", "5", "--shot", "a.png", "--do", "tap x"});
    CHECK(options.size == Vec2{300, 650});
    // The frames and the picture go behind the given script, one command a line, although --do
    // came last among the arguments.
    CHECK(options.script == "tap x\nframes 5\nshot a.png\n");
    // In turn: a size that isn't one, a negative seed, a missing value, an unknown option and a
    // stray word.
    for (const auto& wrong : std::vector<std::vector<const char*>>{
             {"--size", "big"}, {"--seed", "-1"}, {"--speed"}, {"--fly", "1"}, {"x"}}) {
        CHECK_THROWS_AS(read(wrong), std::invalid_argument);
    }
}

TEST_CASE("a script changes the player's data only in a development build") {
    Play screen;
    // The command itself is valid, so making the script succeeds; it is refused when it is run.
    Script give("give 4003&50");
    CHECK_THROWS_WITH(screen.Run(give), "'give' needs --dev");
}
