/*
 * Keeps one chosen index in step with the looks of the tabs, a following bar and a listener; each
 * new choice goes through Select. A tap goes from the icon to the bar above it, where Choose may
 * refuse it. SetData starts a bar afresh, and BindWith does so too before it ties the bar to its
 * target.
 */
#include "ui/items/TabCheckBar.h"

#include "data/tables/assets/DataItem.h"
#include "engine/app/Layouts.h"

namespace kelvrax {

REGISTER_ITEM(EquipTabIcon);

void TabCheckBar::SetData(std::vector<CommonIconItemData> tabs, Listener onSelected) {
    tabs_ = std::move(tabs);
    onSelected_ = std::move(onSelected);
    follows_ = false;
    // Without this, Select could take the first tab for the one already chosen and do nothing.
    selection_ = -1;
    Show(tabs_);
    if (tabs_.empty()) return;
    const auto marked = std::ranges::find(tabs_, true, &CommonIconItemData::Selected);
    // Several marks count as none: with tabs 1 and 3 marked, tab 0 is chosen; with only tab 2
    // marked, it is tab 2.
    const bool one = std::ranges::count(tabs_, true, &CommonIconItemData::Selected) == 1;
    // The listener is called from here, before SetData returns, so what it uses has to be ready by
    // then.
    Select(one ? static_cast<int>(marked - tabs_.begin()) : 0);
}

void TabCheckBar::BindWith(TabCheckBar& target, std::vector<CommonIconItemData> tabs) {
    SetData(std::move(tabs), {});
    // Only after SetData, which clears it.
    follows_ = true;
    target.follower_ = this;
    // Takes over the target's choice. If the target has none, its -1 is ignored and this bar keeps
    // its own.
    Select(target.selection_);
}

void TabCheckBar::SelectByItemId(int itemId) {
    const auto tab = std::ranges::find(tabs_, itemId, &CommonIconItemData::ItemId);
    // Of several tabs with the same id, the first is chosen.
    if (itemId >= 1 && tab != tabs_.end()) Select(static_cast<int>(tab - tabs_.begin()));
}

bool TabCheckBar::Choose(const View& tab) {
    const auto views = Views();
    const bool resizing = std::ranges::any_of(views, [](View* view) { return !view->Tweens().Empty(); });
    if (follows_ || resizing) return false;
    Select(static_cast<int>(std::ranges::find(views, &tab) - views.begin()));
    return true;
}

void TabCheckBar::Select(int index) {
    // Choosing the same tab again doesn't call the listener a second time.
    if (index == selection_ || index < 0 || index >= static_cast<int>(tabs_.size())) return;
    selection_ = index;
    const auto views = Views();
    for (std::size_t i = 0; i < views.size(); ++i)
        static_cast<EquipTabIcon*>(views[i])->SetSelected(static_cast<int>(i) == index);
    // The follower changes first, so both bars agree by the time the listener runs.
    if (follower_) follower_->Select(index);
    // Called through a copy, since a listener that calls SetData replaces onSelected_ while it is
    // still running.
    const Listener listener = onSelected_;
    if (listener) listener(tabs_[static_cast<std::size_t>(index)]);
}

void EquipTabIcon::OnInit() {
    Click(btnTab, [this] {
        auto* bar = GetNode().Parent()->GetInParents<TabCheckBar>();
        return bar && bar->Choose(*this);
    });
}

void EquipTabIcon::OnShow() {
    if (const ItemData* picture = GetData<DataItem>().GetItemData(Data().ItemId))
        engine::Layouts::Dress(GetNode(), picture->AssetPath);
    // Each tab starts out unchosen; SetData selects one once all of them are there.
    SetSelected(false);
}

void EquipTabIcon::SetSelected(bool selected) {
    Markup::SetOn(btnTab.GetNode(), selected);
    // The tween lasts 0.1 seconds, and while a tab has one, Choose turns taps down.
    Tweens().Register(
        engine::Tween::Scale(GetNode(), selected ? 1.1f : 0.9f, 0.1f).SetEase(engine::Ease::OutBack).SetRealTime());
}

}  // namespace kelvrax
