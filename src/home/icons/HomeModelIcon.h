// The castle's page: an icon for each feature that the player has reached, the ways to the arena and the slime town,
// and the slime that fights.
#pragma once

#include "data/tables/rows/UnlockRows.h"
#include "home/icons/HomeClocks.h"
#include "home/icons/HomeIconColumns.h"
#include "ui/Form.h"
#include "ui/home/DotView.h"
#include "ui/items/HomeSlimeItem.h"

namespace kelvrax {

class HomeModelIcon final : public Form<> {
public:
    static constexpr int Guild = 51;

    static HomeModelIcon* Instance();                   // none: the player isn't at home
    static void AlterHomeIcons(bool show, bool force);  // force: it must be there

    HomeIconButton* FindUnlockModuleButton(int unlockId) const;
    HomeIconButton* FindIcon(const HomeIconData& icon) const;           // none: it doesn't show now
    HomeIconButton* UnlockAndShow(const DRSettingUnlockModel& module);  // none: it has no icon
    HomeIconButton* UnlockAndShow(const HomeIconData& icon);            // that no module stands for
    void ShowFirst() {                                                  // once all new ones were seen
        for (HomeIconColumns* columns : All()) columns->ShowFirst();
    }
    void ReFreshBattlePassIcon(const DRSettingUnlockModel* module);
    void OpenGuildForm();
    void ToArtifactAltar();
    engine::Vec3 GetIconPosition(const DRSettingUnlockModel& module) const;  // in the world, where it is or will be
    void AddSlime(int towerId);                                              // 0: the one that fights
    void ReFreshEntrances();                                                 // to the arena and the town
    void AlterTips4Unlock(int unlockId, bool due);
    Button& ArenaButton() const { return arenaBtn; }

private:
    UI_NODE(HomeIconColumns, leftIcons);
    UI_NODE(HomeIconColumns, rightIcons);
    UI_NODE(HomeIconColumns, centerIcons);
    UI_NODE(Button, moreIcons);
    UI_NODE(Node, addrObj);
    UI_NODE(Node, buttonLeftNode);
    UI_NODE(Node, buttonRightNode);
    UI_NODE(Node, arenaObj);
    UI_NODE(Node, arenaGreyObj);
    UI_NODE(Node, slimeTownObj);
    UI_NODE(Node, slimeTownGreyObj);
    UI_NODE(Button, arenaBtn);
    UI_NODE(Button, arenaGreyBtn);
    UI_NODE(Button, slimeTownBtn);
    UI_NODE(Button, slimeTownGreyBtn);
    UI_NODE(DotView, arenaBtnTip);
    UI_NODE(DotView, slimeTownBtnTip);
    UI_NODE(Node, slimeParent);

    void OnInit() override;
    void OnOpen() override;
    void OnUpdate(FrameTime) override;
    void ShowIcons();
    void RefreshActivityIcons(const RefreshHomeModelIconsEventArg& which);
    void RefreshIcons();
    HomeIconColumns* ColumnsFor(const DRSettingUnlockModel& module) const;
    std::array<HomeIconColumns*, 3> All() const { return {&leftIcons, &rightIcons, &centerIcons}; }

    HomeClocks clocks_{*this};
    Ref<HomeSlimeItem> slime_;
    float aside_ = 0;  // how far right of the middle it strolls
};

}  // namespace kelvrax
