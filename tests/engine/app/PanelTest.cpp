/*
 * Shows a view that holds a panel within a panel, and reads the order of their hooks from one
 * shared string. The hooks append words and Story() takes them out, so a check sees just what
 * happened since the last call. The first showing ends by Hide, the second by destroying the node,
 * and the hide words come in a different order for each.
 */
#include "engine/app/Panel.h"

#include <doctest/doctest.h>

#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/motion/Completion.h"
#include "engine/scene/SceneTree.h"

using namespace kelvrax::engine;

namespace {

struct Told {};
std::string story;

class Inner final : public Panel {
    void OnInit() override { story += "inner-init "; }
    void OnShow() override {
        story += "inner-show ";
        // Thrown in the innermost panel, whose OnShow runs first. Strip and the view must still
        // get their own OnShow, and the text must reach the log.
        throw std::runtime_error("broken");
    }
    void OnHide() override { story += "inner-hide "; }
};

class Strip final : public Panel {
public:
    UI_NODE(Button, btnBuy);
    UI_NODE(Inner, inner);
    Completion<> paid;
    int bought = 0;

private:
    void OnInit() override {
        story += "init ";
        Click(btnBuy, &Strip::Buy);
    }
    Task<> Buy() {
        ++bought;
        // Holds the task open until the test sets paid, so that the second click meets a busy
        // button and bought stays at 1.
        co_await paid;
        story += "paid ";
    }
    void OnShow() override {
        story += "show ";
        On<Told>([](const Told&) { story += "heard "; });
    }
    void OnHide() override { story += "hide "; }
};

class PanelTestView final : public View {
public:
    UI_NODE(Strip, strip);

private:
    void OnInit() override { story += "VIEW-INIT "; }
    void OnShow() override { story += "VIEW-SHOW "; }
    void OnHide() override { story += "VIEW-HIDE "; }
};

std::string Story() {
    return std::exchange(story, {});
}

}  // namespace

TEST_CASE("a panel lives through each showing of its view, and one that fails doesn't take the others along") {
    Markup::Game().Read("test", R"(<ui><item name="PanelTestView">
        <box id="strip"><box id="btnBuy" tap="1"/><box id="inner"/></box></item></ui>)");
    std::string errors;
    const Log::Listening listening{[&](LogLevel, std::string_view line) { errors += line; }};
    SceneTree tree;
    Stage stage{"item"};
    const Stage::Row row{"item/PanelTestView", "View"};
    const auto show = [&] {
        return static_cast<PanelTestView*>(stage.Show(row, ViewType::Of<PanelTestView>(), tree.Overlay()));
    };
    Story();

    PanelTestView* view = show();
    CHECK(Story() == "inner-init init VIEW-INIT inner-show show VIEW-SHOW ");
    CHECK(errors.find("broken") != std::string::npos);
    // Belongs to this showing: Hide empties it, although the Strip object itself lives on in the
    // view and is used again below.
    const Ref<Strip> strip = view->strip;
    FireNow(Told{});
    view->strip.btnBuy.Click();
    view->strip.btnBuy.Click();  // still busy with the first
    CHECK(view->strip.bought == 1);
    CHECK(Story() == "heard ");

    view->Hide();
    CHECK(Story() == "VIEW-HIDE hide inner-hide ");
    CHECK_FALSE(strip);
    // The waiting Buy ended with the showing, so no "paid " follows. The subscription from OnShow
    // is gone as well.
    view->strip.paid.Set();
    FireNow(Told{});
    CHECK(Story().empty());

    // Makes the hidden view ready for use again: the next show gives the same object, and no init
    // words appear.
    stage.Recycle();
    CHECK(show() == view);
    CHECK(Story() == "inner-show show VIEW-SHOW ");
    view->GetNode().DestroyNow();
    CHECK(Story() == "inner-hide hide VIEW-HIDE ");
}
