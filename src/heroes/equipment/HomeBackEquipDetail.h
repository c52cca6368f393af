// Shows a piece of equipment that the player doesn't manage here: a reward, or something out of a chest. Of several
// pieces the tabs below choose one.
#pragma once

#include "data/player/equipment/MemberInscriptionDo.h"
#include "heroes/equipment/EquipSkillInfo.h"
#include "ui/Form.h"
#include "ui/items/TabCheckBar.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {

class HomeBackEquipDetail final : public Form<EquipDetailOpenParam> {
    UI_NODE(EquipSkillInfo, scrollContent);
    UI_NODE(TabCheckBar, tabCheckBar);
    UI_NODE(Node, tabCheckBarBg);

    void OnOpen() override;
    void ShowTabs();
    void ShowEquip(const std::shared_ptr<MemberEquipDto>& piece);
};

}  // namespace kelvrax
