// Merges equipment: what the player has chosen below, and what becomes of it. Everything that is plain enough merges
// with one tap.
#pragma once

#include "heroes/equipment/MergePack.h"
#include "ui/Form.h"

namespace kelvrax {

struct EquipMergeNextDetail;

class MergeEquip final : public Form<> {
    UI_NODE(MergePack, mergePack);
    UI_NODE(List<EquipMentItemData>, NewEquipment);
    UI_NODE(Node, ContentText);
    UI_NODE(Node, ContentText01);
    UI_NODE(Label, NewEquipName);
    UI_NODE(Label, AttributeName);
    UI_NODE(Label, AttributeNum1);
    UI_NODE(Label, AttributeNum);
    UI_NODE(Label, MaxLevelAgo);
    UI_NODE(Label, CurrentLevel);
    UI_NODE(Label, MaxLevel);
    UI_NODE(Label, CiTiao);
    Button& Merge = *Markup::Find(Bind<Node>("MergeTransform"), "Merge")->Get<Button>();  // named like its form
    UI_NODE(Button, MergeAll);
    UI_NODE(Node, MergeDis);
    UI_NODE(Node, CanMergeAllType);
    UI_NODE(Node, mergeNoPriceNode);
    UI_NODE(Node, mergeWithPriceNode);
    UI_NODE(Label, mergePriceText);

    void OnInit() override;
    void OnOpen() override;
    void Refresh();
    void ShowPlace(std::size_t index);
    void ShowNextEquipMent();
    void RefreshCosts();
    bool IsCovered() const;
    Task<> OnMerge();
    void OnMergeAll();
    void TellOfMerges(std::int64_t count, std::function<void()> report);

    std::shared_ptr<const EquipMergeNextDetail> next_;  // of the main piece
};

}  // namespace kelvrax
