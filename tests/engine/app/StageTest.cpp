/*
 * Shows, hides and recycles views on a stage and checks their pooling, ownership and drawing
 * order. Theatre sets up a tree, a stage and a log listener for a test, and Row writes its hooks
 * with the text it was shown with into a shared string. Views are held by Ref, which empties when
 * a showing ends, while the object may wait in a pool and be shown again.
 */
#include "engine/app/Stage.h"

#include <doctest/doctest.h>

#include "engine/base/Log.h"
#include "engine/motion/Sequence.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/ScrollView.h"

using namespace kelvrax::engine;

namespace {

std::string story;
int made = 0;

struct Told {};

class Row : public View {
public:
    // A view shown without data gives "-", so the hooks can write a word in either case.
    std::string Word() const { return GetUserData().Get<std::string>() ? *GetUserData().Get<std::string>() : "-"; }

protected:
    void OnInit() override {
        story += "init ";
        ++made;
    }
    void OnShow() override {
        story += "show:" + Word() + " ";
        if (Word() == "bad") throw std::runtime_error("no text");
        // Hides itself while Show is still at work, so the caller gets no view back.
        if (Word() == "shy") Hide();
        On<Told>([this](const Told&) { story += "heard:" + Word() + " "; });
    }
    void OnHide() override { story += "hide:" + Word() + " "; }
    void OnRecycle() override { story += "recycle "; }
    // Takes no data or a string; for anything else, such as the number 42 below, the view isn't
    // shown.
    bool Takes(const UserData& data) const override { return !data || data.Get<std::string>(); }
};

struct Theatre {
    SceneTree tree;
    Stage::Row row{"item/StageTestRow", "View"};
    Stage stage{"item"};
    std::string errors;
    // Declared after errors, which it writes to, and therefore destroyed before it.
    Log::Listening listening{[this](LogLevel, std::string_view line) { errors += line; }};

    Theatre() {
        Markup::Game().Read("test", "<ui><item name='StageTestRow'><box xy='10 20' wh='30 40'/></item></ui>");
        errors.clear();  // an earlier test may have read it already
        story.clear();
        made = 0;
        // Knows the id 7 and no other, so that any other id stands for a missing row of the table.
        stage.SetTable([this](int id) { return id == 7 ? &row : nullptr; });
    }
    View* Show(UserData data = {}, Scope* owner = nullptr) {
        return stage.Show(7, ViewType::Of<Row>(), tree.Overlay(), std::move(data), owner);
    }
};

}  // namespace

TEST_CASE("a view that was hidden is shown again as if it were new, without a second OnInit") {
    Theatre theatre;
    Ref<View> first = theatre.Show(std::string("a"));
    REQUIRE(first);
    CHECK(first->GetNode().ActiveInTree());
    // A plain pointer, since first goes empty at Hide; it serves to tell whether the pool gives
    // the same object back.
    View* const instance = first.Get();
    const int firstId = first->Id();
    const Vec3 place = first->GetNode().Position();
    first->GetNode().SetPosition(place + Vec3{50, 60});
    auto& list = first->GetNode().NewChild().Add<ScrollView>();
    list.SetOffset({0, 70});
    Node& icon = first->GetNode().NewChild();
    // Leaves the icon at scale 1.5, alpha 0 and angle 30, with tweens still at work on all three
    // and one of them endless. The next showing must begin at 1, 1 and 0.
    icon.SetScale(1.5f);
    icon.SetAlpha(0);
    icon.SetAngle(30);
    Tween::Scale(icon, 1, 1);
    Tween::To([] { return 0.0f; }, [&icon](float angle) { icon.SetAngle(angle); }, 90, 1).SetTarget(icon).SetLoops(-1);
    Sequence::New().Append(Tween::Fade(icon, 0.5f, 1)).Append(Tween::Fade(icon, 1, 1));
    first->Hide();
    CHECK_FALSE(first);
    CHECK(theatre.tree.Overlay().ChildCount() == 0);
    // Sent after the hide, so "heard:a" must be missing from the story at the end.
    FireNow(Told{});
    theatre.stage.Recycle();

    View* again = theatre.Show(std::string("b"));
    CHECK(again == instance);
    CHECK(again->Id() > firstId);
    CHECK(again->GetNode().Position() == place);
    CHECK(list.Offset() == Vec2{});
    CHECK(icon.Scale() == Vec3{1, 1, 1});
    CHECK(icon.Angle() == 0);
    CHECK(icon.Alpha() == 1);
    // The object is shown again, yet the old handle stays empty: it stood for the earlier showing,
    // and the new one has a higher Id.
    CHECK_FALSE(first);
    FireNow(Told{});
    CHECK(made == 1);
    CHECK(story == "init show:a hide:a recycle show:b heard:b ");
}

TEST_CASE("what a view shows goes with it, whatever the order in which views hide each other") {
    Theatre theatre;
    View* owner = theatre.Show(std::string("owner"));
    const Ref<View> one = theatre.Show(std::string("1"), owner), two = theatre.Show(std::string("2"), owner);
    const Ref<View> nested = theatre.Show(std::string("3"), one.Get());
    // Puts the second view inside the first one's node while the owner stays the same, so that
    // node order and ownership disagree.
    two->GetNode().SetParent(one->GetNode(), false);
    owner->Hide();
    CHECK_FALSE(one);
    CHECK_FALSE(two);
    CHECK_FALSE(nested);
    CHECK(theatre.stage.Shown().empty());
    // The order goes by ownership, depth first: the owner, then 1 with its own view 3, then 2,
    // though 2 now lies in 1's node.
    CHECK(story.ends_with("hide:owner hide:1 hide:3 hide:2 "));
}

TEST_CASE("a view whose node is destroyed around it ends its showing") {
    Theatre theatre;
    Node& page = theatre.tree.Overlay().NewChild("page");
    const Ref<View> view = theatre.stage.Show(7, ViewType::Of<Row>(), page);
    // Lies in the overlay and not on the page, so it can end just because its owner does.
    const Ref<View> child = theatre.Show({}, view.Get());
    const Ref<View> neighbour = theatre.stage.Show(7, ViewType::Of<Row>(), page, {}, view.Get());
    const Ref<View> other = theatre.stage.Show(7, ViewType::Of<Row>(), page, {}, neighbour.Get());
    // Takes away three of the views directly while they also own one another. Each showing has to
    // end, in whatever order the two ways reach it.
    page.DestroyNow();
    CHECK_FALSE(view);
    CHECK_FALSE(child);
    CHECK_FALSE(neighbour);
    CHECK_FALSE(other);
    CHECK(theatre.stage.Shown().empty());
}

TEST_CASE("what others have shown inside a view doesn't come back with its next showing") {
    Theatre theatre;
    Ref<View> host = theatre.Show(std::string("host"));
    // Placed in the host's node but given no owner; it must still be gone before the host is used
    // again.
    const Ref<View> guest = theatre.stage.Show(7, ViewType::Of<Row>(), host->GetNode(), std::string("guest"));
    host->Hide();
    theatre.stage.Recycle();
    CHECK_FALSE(guest);
    host = theatre.Show(std::string("next"));
    // The one view found is the host itself.
    CHECK(host->GetNode().GetAllInChildren<View>().size() == 1);

    Stage& field = Stage::Entities();
    field.SetRoot(theatre.tree.World());
    const Stage::Row fighter{"entity/StageTestGuest", "View"};
    Markup::Game().Read("test", "<ui><entity name='StageTestGuest'/></ui>");
    View* carrier = field.Show(fighter, ViewType::Of<Row>(), field.Root());
    carrier->GetNode().SetPosition({3, 0});
    // Also without an owner, but on the stage for entities. There a carried view outlives its
    // carrier and keeps its place in the world, (3, 0).
    const Ref<View> carried = field.Show(fighter, ViewType::Of<Row>(), carrier->GetNode());
    carrier->Hide();
    REQUIRE(carried);
    CHECK(carried->GetNode().ActiveInTree());
    CHECK(carried->GetNode().WorldPosition() == Vec3{3, 0});
    // This stage is reached through a static call and outlasts the test, so its views are hidden
    // while the tree still stands.
    field.HideAll();
}

TEST_CASE("a view that can't be shown is none and logged; a view's own exception stays its own") {
    Theatre theatre;
    CHECK(theatre.stage.Show(8, ViewType::Of<Row>(), theatre.tree.Overlay()) == nullptr);
    CHECK(theatre.errors == "Can not load item id '8' from data table.");
    theatre.errors.clear();
    CHECK(theatre.Show(42) == nullptr);
    CHECK(theatre.errors.find("Row can't be shown with the data") != std::string::npos);
    CHECK(theatre.Show(std::string("shy")) == nullptr);
    theatre.errors.clear();
    // An exception from OnShow is logged, but the view still counts as shown, unlike the cases
    // above.
    CHECK(theatre.Show(std::string("bad")) != nullptr);
    CHECK(theatre.errors.find("OnShow with exception 'no text'") != std::string::npos);
}

TEST_CASE("a pool keeps as many idle views as it may, for as long as it may") {
    Theatre theatre;
    theatre.stage.AddGroup("View", {.releaseInterval = 10, .capacity = 2, .expireTime = 15});
    // The name is taken, so the first settings stay. With room for 100, all five views below would
    // be kept and made would stay at 5.
    CHECK_FALSE(theatre.stage.AddGroup("View", {.capacity = 100}));
    for (int i = 0; i < 5; ++i) theatre.Show();
    theatre.stage.HideAll();
    for (int i = 0; i < 3; ++i) theatre.Show();
    // Five were made and two kept, so showing three more needs one new view: 5 + 1 = 6.
    CHECK(made == 6);
    theatre.stage.HideAll();
    theatre.stage.Update(11);
    // After 11 seconds nothing has reached the 15 that expire it. Showing and hiding one view
    // starts its idle time afresh, while the other's runs on.
    theatre.Show()->Hide();
    theatre.stage.Recycle();
    CHECK(made == 6);
    theatre.stage.Update(10);  // one of the two has been idle for 21 seconds, the other for 10
    theatre.Show();
    theatre.Show();
    // The view idle for 21 seconds is past 15 and gone, the one idle for 10 is used again, so the
    // second Show makes the seventh.
    CHECK(made == 7);
}

TEST_CASE("layers lie one above the other, in each of them the lower view is nearer, and what is carried goes along") {
    Theatre theatre;
    Stage& stage = theatre.stage;
    stage.SetLayers({"Fighters", "Numbers"});
    stage.SetRoot(theatre.tree.Overlay());
    Markup::Game().Read("test", "<ui><entity name='StageTestFighter'/><entity name='StageTestNumber'/></ui>");
    const auto show = [&](const char* asset, const char* group, float y) -> Node& {
        const Stage::Row row{asset, group};
        Node& node = stage.Show(row, ViewType::Of<Row>(), stage.Root())->GetNode();
        node.SetPosition({0, y});
        return node;
    };
    // Shown first, so that its place on top can't come from having been shown last.
    Node& number = show("entity/StageTestNumber", "Numbers", 9);
    Node& near = show("entity/StageTestFighter", "Fighters", -2);
    Node& far = show("entity/StageTestFighter", "Fighters", 3);
    stage.Update(0);
    // A higher order is nearer to the viewer: y = -2 lies in front of y = 3.
    CHECK(*far.Order() < *near.Order());
    CHECK(*near.Order() < *number.Order());
    far.SetPosition({0, -5});
    // Now carried by a fighter, the number gives up its own order and goes along with its new
    // parent.
    number.SetParent(near, true);
    stage.Update(0);
    // At y = -5 the view named far is the lower one and has come to the front.
    CHECK(*far.Order() > *near.Order());
    CHECK_FALSE(number.Order());
}
