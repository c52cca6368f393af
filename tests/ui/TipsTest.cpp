/*
 * Opens tips and the server wait in the way the game does, lets time pass by running whole frames,
 * and reads the result back from the open forms and their label nodes. Forms, clock speed and game
 * tables are shared by the whole program, so a case that leaves forms open or the clock stopped
 * would change the next one. That is why the cases close what doesn't end by itself.
 */
#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/EnumMaterial.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Layout.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"

using namespace kelvrax;

namespace {

// Steps of 0.1 are summed as floats, so a long run may take one frame more or less than seconds *
// 10. Keep the checks a clear distance from the moment they test.
void Run(float seconds) {
    for (float t = 0; t < seconds; t += 0.1f) engine::App::Frame(0.1f);
}

}  // namespace

TEST_CASE("a tip stays for its time, also while the game stands still, and several show at once") {
    // The speed is global. It goes back to 1 at the end, or later cases would run with a stopped
    // clock.
    engine::Clock::SetSpeed(0);
    ShowTip("Login failed, please retry.");
    const auto second = OpenUIForm(EnumUIForm::UITip, UITipPro{"Confirm", -1});
    // The tip from ShowTip has to go between 1.9 and 2.2 seconds. The other one, opened with -1,
    // outlasts both runs and is closed by hand.
    Run(1.9f);
    CHECK(engine::UIForms::All().size() == 2);
    Run(0.3f);
    CHECK(engine::UIForms::All().size() == 1);
    second->Close();
    engine::Clock::SetSpeed(1);
}

TEST_CASE("a new tip moves the earlier ones out of its way, and takes the place of one that says the same") {
    const auto shown = [] { return engine::UIForms::All(); };
    const auto height = [](engine::UIForm* tip) { return Markup::Find(tip->GetNode(), "_textTip")->WorldPosition().y; };
    ShowTip("Success");
    ShowTip("Failed");
    Run(0.3f);
    REQUIRE(shown().size() == 2);
    // World positions are in pixels, so the 60 units are scaled before they are compared. The
    // check then holds for whatever size the test screen has.
    CHECK(height(shown()[0]) - height(shown()[1]) > 60 * engine::Screen::PixelsPerUnit());
    // "Success" is still up, so the count stays at 2 instead of growing to 3.
    ShowTip("Success");
    CHECK(shown().size() == 2);
    engine::UIForms::CloseAll();
}

TEST_CASE("a long tip stays on the screen, and until it is read") {
    const std::string text =
        "This Slime is on its way. Wait until it is back, or let another one join the team. Which?";
    for (const auto id : {EnumUIForm::UITip, EnumUIForm::UITipsLong}) {
        const auto tip = OpenUIForm(id, UITipPro{.Content = text, .IsText = true});
        // The size is read before a frame has run, so the layout is worked out here at once.
        engine::Layout::RebuildNow(tip->GetNode());
        CHECK(Markup::Find(tip->GetNode(), "_textTip")->Parent()->Size().x <= 1000);
        Run(5);
        CHECK(HasUIForm(id));
        Run(10);
        CHECK_FALSE(HasUIForm(id));
    }
}

TEST_CASE("what is missing is named, with the places where it comes from") {
    LoadGameTables();
    TellMissing(EnumMaterial::ChristmasBell);
    const std::string& said = Markup::Find(GetUIForm(EnumUIForm::UITip)->GetNode(), "_textTip")->Get<Label>()->Text();
    for (const char* part : {"Home/ChristmasBell", "Common/Event Quests", "Common/Event Packs"})
        CHECK(said.find(Texts::Get(part)) != said.npos);
    engine::UIForms::CloseAll();
}

TEST_CASE("who lacks gold is told to exchange gems once there is a shop that does it") {
    const PlayerFile file;
    LoadGameTables();
    const auto sells = [] {
        TellMissing(EnumMaterial::gold);
        // This must be a copy: CloseAll comes before the comparison, and a reference into the
        // label might not survive it.
        const std::string said =
            Markup::Find(GetUIForm(EnumUIForm::UITip)->GetNode(), "_textTip")->Get<Label>()->Text();
        engine::UIForms::CloseAll();
        return said == Texts::Get("Not Enough Gold. You can use Gems to exchange.");
    };
    CHECK_FALSE(sells());
    constexpr const char* Shop = "2";
    // The same question is asked before and after this record, so the record alone accounts for
    // the other wording.
    MemberDataManager::AddMemberUnlockModelRecord(Shop);
    CHECK(sells());
}

TEST_CASE("the wait for the server covers the screen until the last answer, and shows itself only after its delay") {
    // At 0.3 seconds the slow wait, due at 0.5, shows nothing yet. The quick one joins, and at 0.4
    // the nodes are visible, so the shortest delay decides.
    auto slow = std::make_unique<NetWait>(0.5f);
    const auto form = Ref(GetUIForm(EnumUIForm::NetLoading));
    Node& shown = *Markup::Find(form->GetNode(), "visibleNodes");
    Run(0.3f);
    CHECK_FALSE(shown.Active());
    auto quick = std::make_unique<NetWait>();
    Run(0.1f);
    CHECK(shown.Active());
    slow.reset();
    CHECK(form);
    quick.reset();
    CHECK_FALSE(form);

    // This wait is still alive when the forms are closed. The next one must open the form again,
    // and its end must close it, without counting the one left over.
    const NetWait neverAnswered;  // a logout came in between
    engine::UIForms::CloseAll();
    quick = std::make_unique<NetWait>();
    CHECK(HasUIForm(EnumUIForm::NetLoading));
    quick.reset();
    CHECK_FALSE(HasUIForm(EnumUIForm::NetLoading));
}
