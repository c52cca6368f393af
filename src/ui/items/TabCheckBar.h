// Tabs with pictures, one of which is chosen. A second bar can follow the first.
//   UI_NODE(TabCheckBar, tabCheckBar);
//   tabCheckBar.SetData(tabs, [this](const CommonIconItemData& tab) { ShowPart(tab); });
#pragma once

#include "ui/ItemView.h"

namespace kelvrax {

struct CommonIconItemData {
    int ItemId = 0;  // whose picture it shows
    bool Selected = false;
    engine::UserData Data;  // what the tab stands for: several may have the same picture
};

class TabCheckBar final : public List<CommonIconItemData> {
public:
    using Listener = std::function<void(const CommonIconItemData& tab)>;

    void SetData(std::vector<CommonIconItemData> tabs,
                 Listener onSelected);  // the first, unless just one other is marked
    void BindWith(TabCheckBar& target, std::vector<CommonIconItemData> tabs);  // in the same order; takes no taps
    void SelectByItemId(int itemId);

    int Selection() const { return selection_; }
    bool Choose(const View& tab);  // by a tap; false: it counts for nothing while the tabs change their sizes

private:
    void Select(int index);

    std::vector<CommonIconItemData> tabs_;
    Listener onSelected_;
    Ref<TabCheckBar> follower_;
    int selection_ = -1;
    bool follows_ = false;
};

class EquipTabIcon final : public ItemView<CommonIconItemData> {
public:
    void SetSelected(bool selected);

private:
    UI_NODE(Button, btnTab);

    void OnInit() override;
    void OnShow() override;
};

}  // namespace kelvrax
