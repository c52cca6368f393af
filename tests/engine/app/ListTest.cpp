/*
 * Shows guests in a form through List and ViewAreaLoadGrid and checks which views exist, what they
 * show and when they are given back. Open reads the markup once and opens the form; a case then
 * fills the lists, and closing the form ends their views. The form and the count of shown items
 * are shared between cases, so each case closes the form before it ends.
 */
#include "engine/app/List.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "engine/app/Stage.h"
#include "engine/app/UIForm.h"
#include "engine/app/ViewAreaLoadGrid.h"
#include "engine/motion/Completion.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"

using namespace kelvrax::engine;

namespace {

// The names and ids must match the classes and UI_NODE fields below. A row takes 100 and a gap of
// 20, so the window of 600 shows five rows of two guests.
constexpr const char* Layouts = R"(<ui>
    <item name="TestGuest"><box wh="400 100"><text id="txtName"/><box id="btnGreet" tap="1"/></box></item>
    <form name="TestParty" id="1990101" group="window">
        <col id="guests" gap="10"/>
        <scroll id="window" wh="1000 600"><grid id="crowd" item="TestGuest" cols="2" at="ft" wh="0 0" gap="20"/></scroll>
    </form>
</ui>)";
// Must equal the id of the form in the markup.
constexpr int Party = 1990101;

struct Guest {
    int id = 0;
    std::string name;
    friend bool operator==(const Guest&, const Guest&) = default;
};

// What Greet waits for. A test sets it to decide when the waiting taps go on.
Completion<> answer;
std::string greeted;

class TestGuest : public View {
    UI_NODE(Label, txtName);
    UI_NODE(Button, btnGreet);
    void OnInit() override { Click(btnGreet, &TestGuest::Greet); }
    // Views are used again for other records, so the name is set at each showing and not in
    // OnInit.
    void OnShow() override { txtName.SetText(GetUserData().Get<Guest>()->name); }
    Task<> Greet() {
        // The record is read only after the wait, so the view has to keep it until then, even when
        // its list has moved on.
        co_await answer;
        greeted += GetUserData().Get<Guest>()->name + " ";
    }
};
REGISTER_ITEM(TestGuest);

class TestParty : public UIForm {
public:
    UI_NODE(List<Guest>, guests);
    UI_NODE(ViewAreaLoadGrid<Guest>, crowd);
    UI_NODE(ScrollView, window);
};
REGISTER_FORM(TestParty);

TestParty& Open() {
    if (!Markup::Game().Has("TestParty")) Markup::Game().Read("test", Layouts);
    App::Frame(0.01f);  // takes back what has been closed
    auto& party = static_cast<TestParty&>(*UIForms::Open(Party));
    App::Frame(0.01f);
    return party;
}

const std::string& NameOf(const View* view) {
    return Markup::Find(view->GetNode(), "txtName")->Get<Label>()->Text();
}

// Counts the item views of both lists together, including those that have left their list but are
// still waiting.
std::size_t ShownItems() {
    return Stage::Items().Shown().size();
}

}  // namespace

TEST_CASE("a list shows a view for each record, and they end with the form") {
    TestParty& party = Open();
    party.guests.Show("TestGuest", std::vector<Guest>{{1, "Ada"}, {2, "Bo"}, {3, "Cy"}});
    party.guests.Remove(&Guest::id, 2);
    REQUIRE(party.guests.Count() == 2);
    CHECK(NameOf(party.guests.Views()[1]) == "Cy");
    party.Close();
    // The form is closed but its object is still there, so the empty list can be asked.
    CHECK(party.guests.Count() == 0);
    CHECK(ShownItems() == 0);
}

TEST_CASE("what a tap has begun goes on when its list is shown anew, and ends with the form") {
    const std::vector<Guest> guests{{1, "Ada"}, {2, "Bo"}};
    TestParty& party = Open();
    const auto greet = [](const View* view) { Markup::Find(view->GetNode(), "btnGreet")->Get<Button>()->Click(); };
    party.guests.Show("TestGuest", guests);
    party.crowd.SetData(guests);
    greet(party.guests.Views()[0]);
    greet(party.crowd.ViewOf(1));
    party.guests.Show(std::vector<Guest>{{3, "Cy"}});
    party.crowd.ReleaseAll();
    CHECK(party.guests.Count() == 1);
    // Cy, and the views of Ada and Bo, which left their lists but are kept while their taps wait.
    CHECK(ShownItems() == 3);
    answer.Set();
    CHECK(greeted == "Ada Bo ");
    // The two taps are done, and this frame takes their views back; only Cy's is left.
    App::Frame(0.01f);
    CHECK(ShownItems() == 1);

    // The old one is already set and would hold nobody up, so the next taps need a new one.
    answer = {};
    party.guests.Add({4, "Di"});
    for (const View* guest : party.guests.Views()) greet(guest);
    party.guests.Clear(1);
    CHECK(party.guests.Count() == 1);
    party.guests.Clear();
    party.Close();
    CHECK(ShownItems() == 0);
    // The form is closed, so the taps of Cy and Di have ended with it and the answer adds no
    // names.
    answer.Set();
    CHECK(greeted == "Ada Bo ");
}

TEST_CASE("a long list has views only in sight, follows its records, and fills itself anew when its form opens again") {
    std::vector<Guest> all;
    for (int i = 0; i < 5000; ++i) all.push_back({i, std::to_string(i)});
    TestParty& party = Open();
    party.crowd.SetData(all);
    const std::size_t inSight = ShownItems();
    // Ten guests fit the window; up to three more rows may be kept ready, but not 5000 views.
    CHECK(inSight >= 10);
    CHECK(inSight <= 16);
    CHECK(NameOf(party.crowd.ViewOf(0)) == "0");
    party.crowd.ScrollTo(4000);
    App::Frame(0.01f);
    CHECK(party.crowd.ViewOf(0) == nullptr);
    CHECK(NameOf(party.crowd.ViewOf(4000)) == "4000");
    party.crowd.RemoveItems([](const Guest& guest) { return guest.id == 4000; });
    CHECK(party.crowd.Count() == 4999);
    // The record behind the removed one moves up, and its view is there without another frame.
    CHECK(NameOf(party.crowd.ViewOf(4000)) == "4001");

    party.Close();
    CHECK(ShownItems() == 0);
    App::Frame(0.01f);
    TestParty& again = Open();
    // The same form object comes back, so leftovers of the long list would show in the count
    // below.
    CHECK(&again == &party);
    again.guests.Show("TestGuest", std::vector<Guest>{{1, "Ada"}});  // takes a view that was in the long list
    again.crowd.SetData({{7, "seven"}});
    CHECK(again.guests.Count() == 1);
    CHECK(ShownItems() == 2);
    again.Close();
}

TEST_CASE("a long list changes in place: who stays keeps its view") {
    TestParty& party = Open();
    auto& crowd = party.crowd;
    const auto names = [&] {
        std::string all;
        for (int i = 0; i < crowd.Count(); ++i) all += NameOf(crowd.ViewOf(i));
        return all;
    };
    const auto place = [&](int index) { return crowd.ViewOf(index)->GetNode().WorldPosition(); };
    const std::vector<Guest> abc{{1, "a"}, {2, "b"}, {3, "c"}};
    crowd.SetData(abc);
    const View* a = crowd.ViewOf(0);
    const View* c = crowd.ViewOf(2);
    const Vec3 second = place(1);
    crowd.SetData(abc);  // nothing new
    CHECK(crowd.ViewOf(0) == a);
    // Position 9 lies beyond the end, so e goes last; d goes to position 1, which makes "adbce" of
    // "abc".
    crowd.InsertAllAt({{9, {5, "e"}}, {1, {4, "d"}}});
    CHECK(names() == "adbce");
    // d stands where b stood before.
    CHECK(place(1) == second);
    crowd.RemoveItems([](const Guest& guest) { return guest.id == 2 || guest.id == 4; });
    CHECK(names() == "ace");
    CHECK(place(1) == second);
    // The target 9 is beyond the end again, so a goes last. The views move with their records and
    // aren't made anew.
    crowd.MoveItem(0, 9);
    CHECK(names() == "cea");
    CHECK(crowd.ViewOf(2) == a);
    CHECK(crowd.ViewOf(0) == c);
    // The true scrolls to the end: of 103 records the last, at 102, has a view, and a at 2 has
    // lost its own.
    crowd.AppendToEnd(std::vector<Guest>(100, {6, "f"}), true);
    CHECK(NameOf(crowd.ViewOf(102)) == "f");
    CHECK(crowd.ViewOf(2) == nullptr);
    CHECK(ShownItems() <= 14);
    // The list shrinks from 103 records to three while it stands at its end, and all three must be
    // in sight.
    crowd.SetData(abc, true);
    CHECK(names() == "abc");
    crowd.ReleaseAll();
    CHECK(ShownItems() == 0);
    party.Close();
}

TEST_CASE("a view that comes back with the same content is as large as before") {
    // From the second opening on, views come back with the text they already had; an unchanged
    // text must not cost them the 400 by 100 of the markup.
    for (int opening = 0; opening < 3; ++opening) {
        TestParty& party = Open();
        party.crowd.SetData({{1, "Ada"}, {2, "Ada"}});
        for (const int i : {0, 1}) CHECK(party.crowd.ViewOf(i)->GetNode().Size() == Vec2{400, 100});
        party.Close();
        App::Frame(0.01f);
    }
}
