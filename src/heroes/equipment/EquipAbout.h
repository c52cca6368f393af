// The head of every form about one piece of equipment: the layout's <gearAbout> in a <qualityWindow>.
//   ShowEquipOn(*this, {.Equip = piece, .Level = true, .CanClick = false}, EquipController::FindOneEquip(*piece));
#pragma once

#include "ui/items/EquipMentItem.h"

namespace kelvrax {

void ShowEquipOn(View& form, const EquipMentItemData& icon, const MemberEquipDetailDto& detail);

}  // namespace kelvrax
