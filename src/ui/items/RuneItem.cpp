/*
 * Draws a rune from its picture, the frame of its quality, the icon of its talent and its lock. A
 * tap runs the callback first and then opens the form, if the data has them.
 */
#include "ui/items/RuneItem.h"

#include "data/tables/assets/DataItem.h"
#include "engine/app/Layouts.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {

REGISTER_ITEM(RuneItem);

void RuneItem::OnShow() {
    const RuneItemData& data = Data();
    if (!data.Rune) return Hide();
    const MemberInscriptionDto& rune = *data.Rune;
    if (const ItemData* picture = GetData<DataItem>().GetItemData(rune.ItemId))
        engine::Layouts::Dress(GetNode(), picture->AssetPath);
    Markup::Set(imgBg, "src", "frame." + QualityName(rune.InscriptionQuality));
    Markup::Set(buffNode, "src", "talent." + std::to_string(rune.Attribution.TalentId));
    suo.SetActive(rune.Locked);
    // With neither a callback nor a form, the button takes no taps.
    btnRune.SetInteractable(data.OnClick || data.ClickPopup != 0);
    SetSelected(data.Selected);
}

void RuneItem::Tap() {
    // A copy, because the callback may show this item with other data before the form's id and the
    // rune are read.
    const RuneItemData data = Data();
    if (data.OnClick) data.OnClick();
    if (data.ClickPopup != 0) OpenUIForm(data.ClickPopup, data.Rune);
}

}  // namespace kelvrax
