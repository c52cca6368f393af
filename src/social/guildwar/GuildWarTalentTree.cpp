/*
 * Draws the guild's talents as a scrolling list of layers and opens a form for the node that is
 * tapped. RefreshTree builds layers_ anew from GuildWarDataManage, and ShowLayers turns them into
 * records, the top layer first. A layer's item hands its nodes to an inner list, whose items draw
 * them and pass a tap back through choose to SetSelectedNode. The selection marks a node and also
 * tells a later refresh where to scroll on from.
 */
#include "social/guildwar/GuildWarTalentTree.h"

#include "battle/duel/GuildWarPointUtil.h"
#include "engine/draw/Bar.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "guild/GuildControl.h"
#include "social/guildwar/GuildWarDataManage.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {

struct TalentNodeOnShow {
    GuildWarTalentLayers::Node node;
    bool isSelected = false, isOpen = false;  // open: something below it is lit
    bool isTop = false;
    std::function<void(const GuildWarTalentLayers::Node&)> choose;
};
struct TalentLayerOnShow {
    std::vector<TalentNodeOnShow> nodes;
    std::size_t above = 0;  // nodes of the next layer
};

namespace {

class GuildWarTalentNode final : public ItemView<TalentNodeOnShow> {
    UI_NODE(Node, itemLine);
    UI_NODE(Button, button);
    UI_NODE(Node, selectBgObj);
    UI_NODE(Node, lockBgObj);
    UI_NODE(Node, unlockBgObj);
    UI_NODE(Node, talentIcon);
    UI_NODE(Node, sliderObj);
    UI_NODE(engine::Bar, slider);
    UI_NODE(Label, materialCountTxt);

    void OnInit() override {
        // Data() is read at the tap, so this one handler follows whichever record the item shows
        // by then.
        Click(button, [this] { Data().choose(Data().node); });
    }
    void OnShow() override {
        const auto& [info, energy, cost] = Data().node;
        const bool isLit = Data().node.IsUnlocked();
        itemLine.SetActive(!Data().isTop);
        Markup::SetOn(itemLine, isLit);
        lockBgObj.SetActive(!isLit);
        unlockBgObj.SetActive(isLit);
        selectBgObj.SetActive(Data().isSelected);
        Markup::Set(talentIcon, "grey", isLit ? "0" : "1");
        if (const auto config = GetData<DataSettingGuildWarTalentTree>().ConfigOf(info))
            Markup::Set(talentIcon, "src", config->IconName);
        // The bar appears once a layer is open or the node has been begun, and not for a node that
        // costs nothing.
        sliderObj.SetActive(cost > 0 && (Data().isOpen || energy > 0));
        // The test for cost avoids a division by zero, and the clamp keeps an overpaid node at
        // full: 30 of 120 gives 0.25, 150 of 120 gives 1.
        slider.SetValue(cost > 0 ? std::clamp(static_cast<float>(energy) / static_cast<float>(cost), 0.f, 1.f) : 0);
        materialCountTxt.SetText(
            fmt::format("{}/{}", GuildWarPointUtil::Energy(energy), GuildWarPointUtil::Energy(cost)));
    }
};
REGISTER_ITEM(GuildWarTalentNode);

class GuildWarTalentNodeItem final : public ItemView<TalentLayerOnShow> {
    UI_NODE(Node, itemLineBar);
    UI_NODE(List<TalentNodeOnShow>, talentNodes);

    void OnShow() override {
        const auto& [nodes, above] = Data();
        // One node under two, or two under one, shows the bar; two under two don't need it, and
        // the top layer has 0 above.
        itemLineBar.SetActive(above > 0 && above != nodes.size());  // one node carries two, or two carry one
        Markup::SetOn(itemLineBar,
                      std::ranges::any_of(nodes, [](const auto& shown) { return shown.node.IsUnlocked(); }));
        talentNodes.Show(nodes);
    }
};
REGISTER_ITEM(GuildWarTalentNodeItem);

}  // namespace

// The order matters: the layers are shown and laid out before any scrolling, because ShowLit reads
// the height of a row and the range of the scroll.
void GuildWarTalentTree::RefreshTree(bool firstIn) {
    const GuildWarDataManage& war = GuildWarDataManage::Instance();
    // If either the tree or the season is absent, the layers stay empty and so does the list.
    layers_ = {};
    if (war.GuildTalentTreeData && war.CurrentSeasonInfo)
        layers_ = {*war.GuildTalentTreeData, war.CurrentSeasonInfo->talentInfoList};
    const auto* selected = layers_.Find(selected_);
    // Kept because the next line drops a selection that is lit or gone, while ShowNext still needs
    // to know which talent it was.
    const std::int64_t before = selected_;
    if (!selected || selected->IsUnlocked()) selected_ = 0;
    ShowLayers();
    engine::Layout::RebuildNow(GetNode());
    if (firstIn)
        ShowLit();
    else
        ShowNext(before);
}

void GuildWarTalentTree::ShowLayers() {
    std::vector<TalentLayerOnShow> shown;
    const auto& layers = layers_.All();
    // The test comes before the decrement, so three layers give 2, 1, 0 and the unsigned index
    // doesn't wrap inside the loop.
    for (std::size_t i = layers.size(); i-- > 0;) {
        const bool isOpen = i == 0 || GuildWarTalentLayers::IsAnyUnlocked(layers[i - 1]);
        const std::size_t above = i + 1 < layers.size() ? layers[i + 1].size() : 0;
        std::vector<TalentNodeOnShow> nodes;
        for (const auto& node : layers[i])
            nodes.push_back({node, node.info.talentId == selected_, isOpen, above == 0,
                             [this](const GuildWarTalentLayers::Node& chosen) { SetSelectedNode(chosen); }});
        shown.push_back({std::move(nodes), above});
    }
    treeListView.Show(shown);
}

// The highest layer that is lit whole stands at the bottom.
void GuildWarTalentTree::ShowLit() {
    auto* scroll = GetNode().Get<engine::ScrollView>();
    const std::vector<View*> rows = treeListView.Views();
    if (!scroll || rows.empty()) return;
    const auto below = static_cast<float>(std::max(layers_.Lit() - 1, 0));
    // Counts up from the bottom end: with a range of 1000, rows of 200 and layer 3 lit, the offset
    // is 1000 - 2 * 200 = 600. This relies on layers numbered from 1 without gaps and on rows as
    // high as the first. In a short tree the result can fall below zero, hence StayInRange.
    scroll->SetOffset({0, scroll->Range().y - below * rows.front()->GetNode().Size().y});
    scroll->StayInRange();
}

void GuildWarTalentTree::ShowNext(std::int64_t talentId) {
    auto* scroll = GetNode().Get<engine::ScrollView>();
    // Null for the last talent or one no longer in the tree; the scroll then stays where it is.
    const auto* next = talentId > 0 ? layers_.After(talentId) : nullptr;
    if (!scroll || !next) return;
    for (const View* row : treeListView.Views())
        if (treeListView.RecordOf(*row).nodes.front().node.info.layerNum == next->info.layerNum)
            scroll->Show(row->GetNode());
}

void GuildWarTalentTree::SetSelectedNode(const GuildWarTalentLayers::Node& node) {
    selected_ = node.info.talentId;
    OpenUIForm(EnumUIForm::GuildWarTalentActive,
               GuildWarTalentActiveOpenData{.NodeData = node,
                                            .ShowActivate = GuildControl::MemberRole() != GuildRoleEnum::member,
                                            .CanChargeNode = layers_.CanChargeNode(node),
                                            .OnPopupClosed = [tree = Ref(this)] {
                                                if (tree) tree->ClearNodeSelection();
                                            }});
    // Comes last because node belongs to the tapped item's record, which this replaces.
    ShowLayers();
}
void GuildWarTalentTree::ClearNodeSelection() {
    selected_ = 0;
    ShowLayers();
}

}  // namespace kelvrax
