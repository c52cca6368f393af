// The home's page of slimes: the chosen one on its meadow, below it all of them in one list.
// It opens with the slime that led there, else with the one that fights.
#pragma once

#include "engine/ui/ScrollView.h"
#include "framework/events/NavigationEvents.h"
#include "heroes/slimes/SlimeShowItem.h"
#include "ui/Form.h"

namespace kelvrax {

class HomeSlime final : public Form<QuestGoToPagesEventArgs> {
public:
    bool SelectSlime(int towerId);    // false: it is chosen already
    void EquipSlime(int towerId);     // it fights from now on
    Task<> UnLockSlime(int towerId);  // for its shards

private:
    UI_NODE(List<SlimeOnList>, contentNode);
    UI_NODE(engine::ScrollView, scrollRect);
    UI_NODE(Label, attackText);
    UI_NODE(Label, healthText);
    UI_NODE(Button, elementBtn);
    UI_NODE(Button, btnDetail);
    UI_NODE(Button, btnGet);
    UI_NODE(Node, upgradeTip);
    UI_NODE(Node, bonusNode);
    UI_NODE(Label, allBonusText);

    void OnInit() override;
    void OnOpen() override;
    void EndGuide();
    void ShowList();
    void ShowBonus();
    void ShowSelected();
    void RefreshSelected();
    SlimeShowItem* ItemOf(int towerId) const;
    void Refresh(int towerId);
    void RefreshMarks();

    int selected_ = 0;
};

}  // namespace kelvrax
