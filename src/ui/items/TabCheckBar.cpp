#include "ui/items/TabCheckBar.h"

#include "data/tables/assets/DataItem.h"
#include "engine/app/Layouts.h"

namespace kelvrax {

REGISTER_ITEM(EquipTabIcon);

void TabCheckBar::SetData(std::vector<CommonIconItemData> tabs, Listener onSelected) {
    tabs_ = std::move(tabs);
    onSelected_ = std::move(onSelected);
    follows_ = false;
    selection_ = -1;
    Show(tabs_);
    if (tabs_.empty()) return;
    const auto marked = std::ranges::find(tabs_, true, &CommonIconItemData::Selected);
    const bool one = std::ranges::count(tabs_, true, &CommonIconItemData::Selected) == 1;
    Select(one ? static_cast<int>(marked - tabs_.begin()) : 0);
}

void TabCheckBar::BindWith(TabCheckBar& target, std::vector<CommonIconItemData> tabs) {
    SetData(std::move(tabs), {});
    follows_ = true;
    target.follower_ = this;
    Select(target.selection_);
}

void TabCheckBar::SelectByItemId(int itemId) {
    const auto tab = std::ranges::find(tabs_, itemId, &CommonIconItemData::ItemId);
    if (itemId >= 1 && tab != tabs_.end()) Select(static_cast<int>(tab - tabs_.begin()));
}

void TabCheckBar::Choose(const View& tab) {
    const auto views = Views();
    if (!follows_) Select(static_cast<int>(std::ranges::find(views, &tab) - views.begin()));
}

void TabCheckBar::Select(int index) {
    if (index == selection_ || index < 0 || index >= static_cast<int>(tabs_.size())) return;
    selection_ = index;
    const auto views = Views();
    for (std::size_t i = 0; i < views.size(); ++i)
        static_cast<EquipTabIcon*>(views[i])->SetSelected(static_cast<int>(i) == index);
    if (follower_) follower_->Select(index);
    const Listener listener = onSelected_;
    if (listener) listener(tabs_[static_cast<std::size_t>(index)]);
}

void EquipTabIcon::OnInit() {
    Click(btnTab, [this] {
        if (auto* bar = GetNode().Parent()->GetInParents<TabCheckBar>()) bar->Choose(*this);
    });
}

void EquipTabIcon::OnShow() {
    if (const ItemData* picture = GetData<DataItem>().GetItemData(Data().ItemId))
        engine::Layouts::Dress(GetNode(), picture->AssetPath);
    SetSelected(false);
}

void EquipTabIcon::SetSelected(bool selected) {
    Markup::SetOn(btnTab.GetNode(), selected);
    Tweens().DoScale(GetNode(), selected ? engine::Vec3{1.1f, 1.1f, 1} : engine::Vec3{0.9f, 0.9f, 1}, 0.15f,
                     engine::Ease::OutBack);
}

}  // namespace kelvrax
