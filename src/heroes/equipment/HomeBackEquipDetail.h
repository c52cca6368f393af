// Shows a piece of equipment that the player doesn't manage here: a reward, or something out of a chest. Of several
// pieces the tabs below choose one.
#pragma once

#include "data/player/equipment/MemberInscriptionDo.h"
#include "heroes/equipment/EquipSkillInfo.h"
#include "ui/Form.h"
#include "ui/items/EquipMentItem.h"
#include "ui/items/TabCheckBar.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {

class HomeBackEquipDetail final : public Form<EquipDetailOpenParam> {
    UI_NODE(Label, EquipName);
    UI_NODE(Label, QualityName);
    UI_NODE(Label, EquipDesr);
    UI_NODE(Label, EquipLevel);
    UI_NODE(Label, AttributeNum);
    UI_NODE(Node, AttributeIcon);
    UI_NODE(Node, AttributeIcon1);
    UI_NODE(List<EquipMentItemData>, EquipIcon);
    UI_NODE(EquipSkillInfo, scrollContent);
    UI_NODE(TabCheckBar, tabCheckBar);
    UI_NODE(Node, tabCheckBarBg);

    void OnOpen() override;
    void ShowTabs();
    void ShowEquip(const std::shared_ptr<MemberEquipDto>& piece);
    void OnInitTopBg(const std::string& quality);
    void ShowLevel(const MemberEquipDto& piece);
};

}  // namespace kelvrax
