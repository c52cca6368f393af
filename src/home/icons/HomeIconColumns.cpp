#include "home/icons/HomeIconColumns.h"

#include "engine/ui/Layout.h"

namespace kelvrax {
namespace {

constexpr float IconHeight = 158, IconGap = 8;

}  // namespace

// The first one lies at the edge of the screen; the layout numbers them.
std::vector<List<HomeIconData>*> HomeIconColumns::Columns() const {
    if (!Markup::ItemOf(GetNode()).empty()) return {&GetNode().GetOrAdd<List<HomeIconData>>()};
    std::vector<Node*> nodes;
    for (std::size_t i = 0; i < GetNode().ChildCount(); ++i) nodes.push_back(&GetNode().Child(i));
    std::ranges::sort(nodes, {}, &Node::Name);
    std::vector<List<HomeIconData>*> columns;
    for (Node* node : nodes) columns.push_back(&node->GetOrAdd<List<HomeIconData>>());
    return columns;
}

std::size_t HomeIconColumns::PerColumn() const {
    engine::Layout::RebuildNow(GetNode());
    return static_cast<std::size_t>(std::max((GetNode().Size().y + IconGap) / (IconHeight + IconGap), 1.0f));
}

// So that as many lie above each other; what is smaller stays in its corner of the screen.
void HomeIconColumns::Shrink(std::size_t rows) {
    Node& node = GetNode();
    const float needed = static_cast<float>(rows) * (IconHeight + IconGap) - IconGap;
    const float scale = std::min(node.Size().y / needed, 1.0f);
    const float side = &Columns().front()->GetNode() == &node.Child(0) ? -1 : 1;
    node.SetScale(scale);
    node.MakeFrame().anchored = {side * node.Size().x * (1 - scale) / 2, node.Size().y * (1 - scale) / 2};
}

void HomeIconColumns::Show(std::vector<HomeIconData> icons) {
    std::ranges::stable_sort(icons, {}, &HomeIconData::index);
    icons_ = std::move(icons);
    const std::vector<List<HomeIconData>*> columns = Columns();
    std::size_t room = icons_.size() + 1;
    if (columns.size() > 1) {
        room = std::max(PerColumn(), (icons_.size() + columns.size() - 1) / columns.size());
        Shrink(room);
    }
    for (List<HomeIconData>* column : columns) column->Clear();
    for (std::size_t i = 0; i < icons_.size(); ++i) columns[i / room]->Add(icons_[i]);
}

HomeIconButton* HomeIconColumns::Add(const HomeIconData& icon) {
    if (!Find(icon)) {
        std::vector<HomeIconData> icons = icons_;
        icons.push_back(icon);
        Show(std::move(icons));
    }
    return Find(icon);
}

HomeIconButton* HomeIconColumns::Find(const HomeIconData& icon) const {
    for (HomeIconButton* button : Buttons())
        if (button->Data().type == icon.type && button->Data().bizId == icon.bizId) return button;
    return nullptr;
}

std::vector<HomeIconButton*> HomeIconColumns::Buttons() const {
    std::vector<HomeIconButton*> buttons;
    for (const List<HomeIconData>* column : Columns())
        for (View* view : column->Views()) buttons.push_back(static_cast<HomeIconButton*>(view));
    return buttons;
}

}  // namespace kelvrax
