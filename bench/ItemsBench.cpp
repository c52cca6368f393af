// Showing 200 items of one kind from the pool in one frame, against switching on 200 nodes that are already there and
// filling in the same texts.
#include "Compare.h"
#include "engine/app/Stage.h"
#include "engine/scene/SceneTree.h"
#include "engine/text/Label.h"

using namespace kelvrax::engine;

namespace {

constexpr int Count = 200;
constexpr const char* Layout = R"(<ui><item name="BenchRow"><row wh="900 150" gap="20">
    <text id="txtName" wh="600 60"/><text id="txtLevel"/><box tap="1" wh="220 100"><text text="+"/></box>
</row></item></ui>)";

struct Member {
    std::string name;
    int level = 0;
};

void Fill(Label& name, Label& level, const Member& member) {
    name.SetText(member.name);
    level.SetText(std::to_string(member.level));
}

class BenchRow : public View {
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtLevel);
    void OnShow() override { Fill(txtName, txtLevel, *GetUserData().Get<Member>()); }
};

struct Switched {
    Node& node;
    Label& name;
    Label& level;
};

}  // namespace

int main() {
    Markup::Game().Read("bench", Layout);
    SceneTree tree;
    std::vector<Member> members;
    for (int i = 0; i < Count; ++i) members.push_back({"member number " + std::to_string(i), i});

    Node& list = tree.Overlay().NewChild("list");
    std::vector<Switched> there;
    for (int i = 0; i < Count; ++i) {
        Node& row = list.Add(Markup::Game().Make("BenchRow"));
        there.push_back(
            {row, *Markup::Find(row, "txtName")->Get<Label>(), *Markup::Find(row, "txtLevel")->Get<Label>()});
    }
    Stage stage("item");
    const Stage::Row table{"item/BenchRow", "View"};
    stage.AddGroup("View", {.capacity = Count});
    stage.SetTable([&](int) { return &table; });
    Node& pooled = tree.Overlay().NewChild("pooled");

    const auto showItems = [&] {
        for (const Member& member : members) stage.Show(7, ViewType::Of<BenchRow>(), pooled, member);
    };
    const auto switchOn = [&] {
        for (int i = 0; i < Count; ++i) {
            there[i].node.SetActive(true);
            Fill(there[i].name, there[i].level, members[i]);
        }
    };
    const auto hideAll = [&] {
        tree.Step({});
        stage.HideAll();
        for (const Switched& row : there) row.node.SetActive(false);
    };
    showItems();  // fills the pool
    hideAll();
    Compare("Showing 200 pooled items", 3, showItems, switchOn, hideAll);
}
