/*
 * Shows a piece of equipment or a rune through the item made for its kind, and titles it with the
 * name and colour of its quality. If both are set, the equipment wins; with neither, no item is
 * placed and the title stays as it was.
 */
#include "ui/items/ItemWithTitle.h"

#include "ui/rewards/RewardQuality.h"

namespace kelvrax {
REGISTER_ITEM(ItemWithTitle);

void ItemWithTitle::OnShow() {
    GetNode().SetTouchable(false);
    const auto& [equip, rune] = Data();
    if (equip) {
        ShowItem<EquipMentItem>(
            equip->EquipmentPackageAsset, itemPosition,
            EquipMentItemData{.Equip = equip, .SenceType = EquipSenceType::EquipMerge, .CanClick = false});
        SetQualityTitle(equip->EquipmentQuality);
    } else if (rune) {
        ShowItem<RuneItem>(rune->ItemId, itemPosition, RuneItemData{.Rune = rune});
        // A rune's quality has to be turned into its name first; equipment hands its quality over
        // as it is.
        SetQualityTitle(QualityName(rune->InscriptionQuality));
    }
}

void ItemWithTitle::SetQualityTitle(const std::string& quality) {
    title.SetTerm("Common/" + quality);
    Markup::Set(title.GetNode(), "color", ColorOf(quality));
}

}  // namespace kelvrax
