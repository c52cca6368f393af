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

std::unique_ptr<Node> MakeRow() {
    auto row = std::make_unique<Node>("Row");
    row->NewChild("plate").NewChild("txtName").Add<Label>();
    row->NewChild("txtLevel").Add<Label>();
    row->NewChild("btnTake").NewChild("icon");
    return row;
}

void Fill(Node& row, const Member& member) {
    row.Child(0).Child(0).Get<Label>()->SetText(member.name);
    row.Child(1).Get<Label>()->SetText(std::to_string(member.level));
}

class MemberRow : public View {
    void OnShow() override { Fill(GetNode(), *GetUserData().Get<Member>()); }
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
    SceneTree tree;
    std::vector<Member> members;
    for (int i = 0; i < Count; ++i) members.push_back({"member number " + std::to_string(i), i});

    Node& list = tree.Overlay().NewChild("list");
    for (int i = 0; i < Count; ++i) list.Add(MakeRow());
    const double bare = Milliseconds(
        [&] {
            for (int i = 0; i < Count; ++i) {
                list.Child(i).SetActive(true);
                Fill(list.Child(i), members[i]);
            }
        },
        [&] {
            for (int i = 0; i < Count; ++i) list.Child(i).SetActive(false);
        });

    Stage stage("item");
    const Stage::Row row{"item/Row", "View"};
    stage.AddGroup("View", {.capacity = Count});
    stage.SetTable([&](int) { return &row; });
    stage.SetMaker([](const std::string&) { return MakeRow(); });
    Node& pooled = tree.Overlay().NewChild("pooled");
    Scope owner;
    const double ours = Milliseconds(
        [&] {
            for (const Member& member : members) stage.Show(7, ViewType::Of<MemberRow>(), pooled, member, &owner);
        },
        [&] { stage.HideAll(); });
    std::printf("nodes %.3f ms, items %.3f ms, ratio %.2f (at most 3)\n", bare, ours, ours / bare);
}
