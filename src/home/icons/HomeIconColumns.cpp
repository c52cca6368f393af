/*
 * Spreads icons row by row over the columns and lays them out again when the height changes. Show
 * is the one place that fills the lists; it keeps its own sorted copy of the icons, from which Add
 * and OnUpdate build the next layout. Each Show clears the lists, so button pointers must not be
 * kept across it.
 */
#include "home/icons/HomeIconColumns.h"

#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

namespace kelvrax {
namespace {

using engine::ScrollView;

constexpr float IconHeight = 170, IconGap = 6, RowHeight = IconHeight + IconGap;

}  // namespace

// The first one lies at the edge of the screen; the layout numbers them.
std::vector<List<HomeIconData>*> HomeIconColumns::Columns() const {
    // Without a scroll view the node is itself the only list.
    if (!GetNode().Get<ScrollView>()) return {&GetNode().GetOrAdd<List<HomeIconData>>()};
    Node& grid = GetNode().Child(0);
    std::vector<Node*> nodes;
    for (std::size_t i = 0; i < grid.ChildCount(); ++i) nodes.push_back(&grid.Child(i));
    std::ranges::sort(nodes, {}, &Node::Name);
    std::vector<List<HomeIconData>*> columns;
    for (Node* node : nodes) columns.push_back(&node->GetOrAdd<List<HomeIconData>>());
    return columns;
}

std::size_t HomeIconColumns::PerColumn() const {
    if (!GetNode().Get<ScrollView>()) return 1;
    // The last icon needs no gap below, hence the extra one: a height of 698 gives 704 / 176 = 4.
    // The parent is measured because Show sets this node's own height. The minimum of 1 keeps Show
    // from dividing by zero.
    return static_cast<std::size_t>(std::max((GetNode().Parent()->Size().y + IconGap) / RowHeight, 1.0f));
}

void HomeIconColumns::Show(std::vector<HomeIconData> icons) {
    // Icons with the same index stay in the order they came in.
    std::ranges::stable_sort(icons, {}, &HomeIconData::index);
    icons_ = std::move(icons);
    const std::vector<List<HomeIconData>*> columns = Columns();
    // Sizes must be up to date before PerColumn measures.
    engine::Layout::RebuildNow(GetNode());
    perColumn_ = PerColumn();
    // Rounded up: 9 icons at 4 a column take (9 + 3) / 4 = 3 columns. The layout must have at
    // least one column.
    const std::size_t used = std::clamp<std::size_t>((icons_.size() + perColumn_ - 1) / perColumn_, 1, columns.size());
    for (List<HomeIconData>* column : columns) column->Clear();
    // With three columns in use, icons 0 to 2 form the top row and icon 3 begins the second.
    for (std::size_t i = 0; i < icons_.size(); ++i) columns[i % used]->Add(icons_[i]);
    auto* scroll = GetNode().Get<ScrollView>();
    if (!scroll) return;
    // No strip of a further row looks out below.
    GetNode().SetSize({GetNode().Size().x, static_cast<float>(perColumn_) * RowHeight - IconGap});
    scroll->StayInRange();
}

HomeIconButton* HomeIconColumns::Add(const HomeIconData& icon) {
    // An icon already there is only scrolled to, not added twice.
    if (!Find(icon)) {
        std::vector<HomeIconData> icons = icons_;
        icons.push_back(icon);
        Show(std::move(icons));
    }
    // Looked up again, since Show has refilled the lists.
    HomeIconButton* button = Find(icon);
    auto* scroll = GetNode().Get<ScrollView>();
    if (scroll && button) scroll->Show(button->GetNode());
    return button;
}

void HomeIconColumns::ShowFirst() {
    auto* scroll = GetNode().Get<ScrollView>();
    if (scroll && !icons_.empty()) scroll->Show(Find(icons_.front())->GetNode());
}

// Type and bizId make an icon the same one; its index doesn't count.
HomeIconButton* HomeIconColumns::Find(const HomeIconData& icon) const {
    for (HomeIconButton* button : Buttons())
        if (button->Data().type == icon.type && button->Data().bizId == icon.bizId) return button;
    return nullptr;
}

void HomeIconColumns::SetMore(engine::Button& more) {
    more_ = more;
    // One click scrolls by one row.
    more.AddClick([this] { GetNode().Get<ScrollView>()->OnWheel({0, -RowHeight / ScrollView::Notch}); });
}

void HomeIconColumns::OnUpdate(engine::FrameTime) {
    // Show stores the new number, so this happens once per change and not in each frame.
    if (PerColumn() != perColumn_) Show(icons_);  // the window has another shape
    const auto* scroll = more_ ? GetNode().Get<ScrollView>() : nullptr;
    // Hidden once half an icon or less is left to scroll: with a range of 176 it goes at an offset
    // of 91.
    if (scroll) more_->GetNode().SetActive(scroll->Offset().y + IconHeight / 2 < scroll->Range().y);
}

// Goes column by column, so the order isn't that of the icons' indexes.
std::vector<HomeIconButton*> HomeIconColumns::Buttons() const {
    std::vector<HomeIconButton*> buttons;
    for (const List<HomeIconData>* column : Columns())
        for (View* view : column->Views()) buttons.push_back(static_cast<HomeIconButton*>(view));
    return buttons;
}

}  // namespace kelvrax
