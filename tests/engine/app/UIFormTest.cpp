/*
 * Opens forms by their number and checks their depth, pooling, pausing and taps. The layouts come
 * from a string of markup, while classes registered under the same name add the behaviour that
 * some of them need. Screen gathers the log and closes every form at the end of a test; the form
 * objects may still come back from the pool, so counters are compared with an earlier reading.
 */
#include "engine/app/UIForm.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/motion/Completion.h"

using namespace kelvrax::engine;

namespace {

constexpr const char* Layouts = R"(<ui>
    <form name="TestHome" id="1990001" group="main"/>
    <form name="TestShop" id="1990002" group="window"><box id="closeBtn" exit="1"/><box id="btnBuy" tap="1"/><box id="btnMore" tap="1"/></form>
    <form name="TestReward" id="1990003" group="Pop" multi="1"/>
    <form name="TestLeave" id="1990004" group="window" pause="1"/>
    <form name="TestDetail" id="1990005" group="window"/>
    <form name="TestPoor" id="1990006" group="window"/>
</ui>)";
constexpr int Home = 1990001, Shop = 1990002, Reward = 1990003, Leave = 1990004, Detail = 1990005, Poor = 1990006;

class TestShop : public UIForm {
public:
    int opened = 0, updates = 0, bought = 0;
    Completion<> paid;
    UI_NODE(Button, btnBuy);
    UI_NODE(Button, btnMore);
    UI_NODE(Button, closeBtn);
    bool hasMore = false;
    void OnUpdate(FrameTime) override { ++updates; }

protected:
    void OnInit() override {
        // Buy is a task, so the view counts as busy from the tap until paid is set.
        Click(btnBuy, &TestShop::Buy);
        // The function tells by its result whether the tap had an effect; 7 is the sound made if
        // it had.
        Click(
            btnMore, [this] { return hasMore; }, 7);
    }
    void OnOpen() override { ++opened; }
    Task<> Buy() {
        co_await paid;
        ++bought;
    }
};
REGISTER_FORM(TestShop);

struct TestDetail : UIForm {
    // Accepts nothing but an int, so a string or no data at all keeps the form from opening.
    bool Takes(const UserData& data) const override { return data.Get<int>() != nullptr; }
};
REGISTER_FORM(TestDetail);

struct TestPoor : UIForm {
    // Has no counterpart in the layout. Binding a click to it must neither throw nor keep the form
    // from opening.
    UI_NODE(Button, btnMissing);
    void OnInit() override {
        Click(btnMissing, [] {});
    }
};
REGISTER_FORM(TestPoor);

struct Screen {
    std::string errors;
    // Writes to errors and is therefore declared after it.
    Log::Listening listening{[this](LogLevel, std::string_view line) { errors += line; }};

    Screen() {
        if (!Markup::Game().Has("TestHome")) Markup::Game().Read("test", Layouts);
    }
    // Forms are kept in a place common to all tests, so one left open would count in the next.
    ~Screen() { UIForms::CloseAll(); }
};

}  // namespace

TEST_CASE("forms lie in the order opened within their depth, and only some open twice") {
    const Screen screen;
    // Opened before Home on purpose: the group decides the depth, so Home still lies at 0 and the
    // shop at 1000.
    UIForm* shop = UIForms::Open(Shop);
    UIForm* home = UIForms::Open(Home);
    UIForm* reward = UIForms::Open(Reward);
    UIForm* second = UIForms::Open(Reward);
    // Without multi in its layout, a form that is already open can't be opened again.
    CHECK(UIForms::Open(Shop) == nullptr);
    CHECK(home->Depth() == 0);
    CHECK(shop->Depth() == 1000);
    CHECK(reward->Depth() == 1100);
    // Of two open at once, Get gives the one opened later.
    CHECK(UIForms::Get(Reward) == second);
    reward->Close();
    // The gap closes: second takes over the depth that reward had.
    CHECK(second->Depth() == 1100);
    shop->Close();
    CHECK(UIForms::Get(Shop) == nullptr);
    CHECK(UIForms::Open(Shop) != nullptr);  // at once, though the old one isn't back in its pool
}

TEST_CASE("a closed form opens again from its pool; one that pauses stops those below it") {
    const Screen screen;
    auto* shop = static_cast<TestShop*>(UIForms::Open(Shop));
    const int before = shop->opened;  // the pool may hold it since an earlier test
    shop->Close();
    // A frame has to pass before the closed form is back in its pool and can be given out again.
    App::Frame(0.01f);
    CHECK(UIForms::Open(Shop) == shop);
    CHECK(shop->opened == before + 1);
    UIForm* leave = UIForms::Open(Leave);
    const int updates = shop->updates;
    App::Frame(0.01f);
    // Leave has pause in its layout and lies above the shop, so the frame passes without an update
    // for it. Once Leave is closed, the next frame counts one again.
    CHECK(shop->updates == updates);
    leave->Close();
    App::Frame(0.01f);
    CHECK(shop->updates == updates + 1);
}

TEST_CASE("a button does nothing while its view still works on a tap, nor once its form is closed") {
    const Screen screen;
    auto* shop = static_cast<TestShop*>(UIForms::Open(Shop));
    shop->btnBuy.Click();
    shop->btnBuy.Click();
    // Another button of the same view, yet it does nothing either: the whole view waits for Buy to
    // finish.
    shop->closeBtn.Click();
    CHECK(shop->Shown());
    // Lets Buy run to its end. The second tap was dropped and not kept for later, so bought is 1.
    shop->paid.Set();
    CHECK(shop->bought == 1);
    shop->closeBtn.Click();
    CHECK_FALSE(shop->Shown());
    shop->btnBuy.Click();
    CHECK(shop->bought == 1);
}

TEST_CASE("a tap makes its sound, unless it had no effect") {
    const Screen screen;
    // Static, because the lambda given to SetTapSound captures nothing.
    static std::vector<int> heard;
    heard.clear();
    View::SetTapSound([](int sound) { heard.push_back(sound); });
    auto* shop = static_cast<TestShop*>(UIForms::Open(Shop));
    // hasMore is still false, so the tap has no effect and makes no sound; the same button is
    // heard with 7 after the change.
    shop->btnMore.Click();
    shop->hasMore = true;
    shop->btnMore.Click();
    shop->btnBuy.Click();
    CHECK(heard == std::vector<int>{7, View::UsualSound});
    // Takes the listener away, so that taps in other tests don't add to the list.
    View::SetTapSound(nullptr);
}

TEST_CASE("a form that is unknown or lacks its parameter doesn't open; one that lacks a part of its layout does") {
    Screen screen;
    CHECK(UIForms::Open(99) == nullptr);
    CHECK(screen.errors == "Can not load UI form '99' from data table.");
    CHECK(UIForms::Open(Detail, std::string("five")) == nullptr);
    CHECK(UIForms::All().empty());
    CHECK(UIForms::Open(Detail, 5) != nullptr);
    CHECK(UIForms::Open(Poor) != nullptr);
    CHECK(screen.errors.find("'btnMissing'") != std::string::npos);
}
