// The pack on the equipment page: all pieces that aren't worn, in the order that the player likes.
#pragma once

#include "ui/ItemView.h"
#include "ui/items/EquipMentItem.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {

enum class EquipSortType { Quality = 1, Slot = 2, Set = 4 };

// What their levels are paid with.
class HomePackDesign final : public Panel {
public:
    void ReloadItems();

private:
    UI_NODE(List<RewardsDto>, viewAreaLoadGrid);
    UI_NODE(Node, noItemText);

    void OnShow() override { ReloadItems(); }
};

class HomePack final : public Panel {
public:
    void SortAllEquips(EquipSortType order);
    EquipSortType Order() const { return order_; }
    void Refresh();
    void RefreshEquip(const std::string& backEquipId);  // where it is in sight
    Task<> ShowGuide();                                 // a hand points at the first piece

private:
    UI_NODE(ViewAreaLoadGrid<EquipMentItemData>, equipmentList);
    UI_NODE(Node, objNo);
    UI_NODE(Node, guideHand);

    void OnShow() override;

    EquipSortType order_ = EquipSortType::Quality;
};

}  // namespace kelvrax
