// Showing 200 items of one kind from the pool in one frame, against switching 200 nodes on that are already there and
// filling in the same texts.
#include <chrono>
#include <cstdio>

#include "engine/app/Stage.h"
#include "engine/scene/SceneTree.h"
#include "engine/text/Label.h"

using namespace kelvrax::engine;

namespace {

constexpr int Count = 200;

struct Member {
    std::string name;
    int level = 0;
};

constexpr const char* Layout = R"(<ui><item name="BenchRow"><row wh="900 150" src="inset" gap="20">
    <text id="txtName" wh="600 60"/><text id="txtLevel"/><box tap="1" src="btn.blue" wh="220 100"><text text="+"/></box>
</row></item></ui>)";

void Fill(Label& name, Label& level, const Member& member) {
    name.SetText(member.name);
    level.SetText(std::to_string(member.level));
}

class BenchRow : public View {
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtLevel);
    void OnShow() override { Fill(txtName, txtLevel, *GetUserData().Get<Member>()); }
};

template <class F, class G>
double Milliseconds(F work, G undo) {
    double best = 1e9;
    for (int run = 0; run < 200; ++run) {
        const auto start = std::chrono::steady_clock::now();
        work();
        best = std::min(best, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
        undo();
    }
    return best;
}

}  // namespace

int main() {
    Markup::Game().Read("bench", Layout);
    SceneTree tree;
    std::vector<Member> members;
    for (int i = 0; i < Count; ++i) members.push_back({"member number " + std::to_string(i), i});

    Node& list = tree.Overlay().NewChild("list");
    std::vector<std::pair<Label*, Label*>> labels;
    for (int i = 0; i < Count; ++i) {
        Node& row = list.Add(Markup::Game().Make("BenchRow"));
        labels.emplace_back(Markup::Find(row, "txtName")->Get<Label>(), Markup::Find(row, "txtLevel")->Get<Label>());
    }
    const double bare = Milliseconds(
        [&] {
            for (int i = 0; i < Count; ++i) {
                list.Child(i).SetActive(true);
                Fill(*labels[i].first, *labels[i].second, members[i]);
            }
        },
        [&] {
            tree.Step({});
            for (int i = 0; i < Count; ++i) list.Child(i).SetActive(false);
        });

    Stage stage("item");
    const Stage::Row row{"item/BenchRow", "View"};
    stage.AddGroup("View", {.capacity = Count});
    stage.SetTable([&](int) { return &row; });
    Node& pooled = tree.Overlay().NewChild("pooled");
    Scope owner;
    const double ours = Milliseconds(
        [&] {
            for (const Member& member : members) stage.Show(7, ViewType::Of<BenchRow>(), pooled, member, &owner);
        },
        [&] {
            tree.Step({});
            stage.HideAll();
        });
    std::printf("nodes %.3f ms, items %.3f ms, ratio %.2f (at most 3)\n", bare, ours, ours / bare);
}
