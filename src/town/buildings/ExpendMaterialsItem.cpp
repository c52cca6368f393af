/*
 * Fills one line of a building form with picture, name and value; a second value appears only
 * where the layout has tmp_info2.
 */
#include "town/buildings/ExpendMaterialsItem.h"

namespace kelvrax {

void ExpendMaterialsItem::OnShow() {
    ShowItem(Data().materialItemId, materialParent);
    tmp_name.SetTerm("SlimeTown/" + Data().name);
    if (Data().isTerm)
        tmp_info.SetTerm("SlimeTown/" + Data().info);
    else
        tmp_info.SetText(Data().info);
    if (Label* after = Find<Label>("tmp_info2")) after->SetText(Data().info2);
}
REGISTER_ITEM(ExpendMaterialsItem);

}  // namespace kelvrax
