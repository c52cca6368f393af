// Opening a form against making and laying out the same nodes; opening it again against the first time; and a long grid
// that scrolls against one that rests.
#include "Compare.h"
#include "engine/app/App.h"
#include "engine/app/Stage.h"
#include "engine/app/UIForm.h"
#include "engine/app/ViewAreaLoadGrid.h"
#include "engine/draw/Painter.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

using namespace kelvrax::engine;

namespace {

// Measures forms in three ways: opening one against building its bare nodes, opening it again
// against the first time, and scrolling a long grid against letting it rest. The layout made by
// Layouts has to be read before the first opening, and the classes registered below are tied to it
// by name. Between the measurements the forms are either just closed or also released, and that
// difference decides whether an opening counts as repeated or first.
constexpr int BenchForm = 1990201;

std::string Layouts() {
    std::string cells;
    for (int i = 0; i < 30; ++i) cells += "<box tap='1' wh='180 180'><text text='x12' at='rb'/><box wh='90 90'/></box>";
    return "<ui><item name='BenchCell'><box wh='200 200'><text id='txtName'/><box wh='90 90' at='ct'/></box></item>"
           "<form name='BenchForm' id='1990201' group='window'><grid cols='5' gap='10'>" +
           cells +
           "</grid>"
           "<scroll id='scroll' at='cb' wh='1000 900'><grid id='bag' item='BenchCell' cols='4' gap='10' "
           "at='ft'/></scroll></form></ui>";
}

// The field's name is the id in the layout. Each cell is shown with a pointer to an int as its
// user data, which is read without a check.
class BenchCell : public View {
    UI_NODE(Label, txtName);
    void OnShow() override { txtName.SetText(std::to_string(*GetUserData().Get<int>())); }
};
REGISTER_ITEM(BenchCell);

// Registered under the layout's name, "BenchForm", since that word is already the constant for the
// id here.
class BenchScreen : public UIForm {
public:
    UI_NODE(ViewAreaLoadGrid<int>, bag);
    UI_NODE(ScrollView, scroll);
};
REGISTER_FORM(BenchScreen, "BenchForm");

// Lays the form out at once, so that this work falls into the measured time and not into a later
// frame.
void OpenForm() {
    Layout::RebuildNow(UIForms::Open(BenchForm)->GetNode());
}

}  // namespace

int main() {
    Markup::Game().Read("bench", Layouts());
    // Opened and closed once before any timing, so that costs of the very first use don't count.
    OpenForm();
    UIForms::CloseAll();

    Node& screen = Canvas::Of(App::Tree());
    // The same markup without UIForms: nodes are made, added and laid out, but no form is opened.
    const auto bare = [&] { Layout::RebuildNow(screen.Add(Markup::Game().Make("BenchForm"))); };
    // Takes down closed forms and bare nodes alike and then releases what is kept idle, so the
    // next opening has to build everything anew.
    const auto forgetAll = [&] {
        UIForms::CloseAll();
        while (screen.ChildCount() > 0) screen.Child(0).DestroyNow();
        App::Frame(0.01f);
        Stage::Forms().ReleaseIdle();
    };
    forgetAll();
    Compare("Opening a form of 100 nodes", 3, OpenForm, bare, forgetAll);

    const auto close = [] {
        UIForms::CloseAll();
        App::Frame(0.01f);
    };
    OpenForm();
    close();
    double again = 1e9;
    // Closing in the loop's step isn't timed. The form is closed but not released, so the next
    // turn opens one that was kept.
    for (int turn = 0; turn < 15; ++turn, close()) again = std::min(again, Milliseconds(OpenForm));
    forgetAll();
    double first = 1e9;
    for (int turn = 0; turn < 15; ++turn, forgetAll()) first = std::min(first, Milliseconds(OpenForm));
    fmt::print("Opening it again: {:.3f} ms, the first time {:.3f} ms, ratio {:.2f} (at most 0.3)\n", again, first,
               again / first);

    OpenForm();
    auto& form = static_cast<BenchScreen&>(*UIForms::Get(BenchForm));
    std::vector<int> numbers(5000);
    for (int i = 0; i < 5000; ++i) numbers[static_cast<std::size_t>(i)] = i;
    form.bag.SetData(numbers);
    // At 12 units a frame a turn scrolls 2,400, so 15 turns come to 36,000. The 1,250 rows of 200
    // with gaps of 10 are over 262,000 high, and the end isn't reached.
    const auto frames = [&](float speed) {
        for (int i = 0; i < 200; ++i) {
            form.scroll.SetOffset(form.scroll.Offset() + Vec2{0, speed});
            App::Frame(0.016f);
            Painter painter({562, 1218});
            painter.Draw(App::Tree().Overlay(), {});
            App::FrameEnd();
        }
    };
    Compare(
        "Scrolling a grid of 5,000", 1.2, [&] { frames(12); }, [&] { frames(0); });
}
