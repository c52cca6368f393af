#include "ui/items/ItemWithTitle.h"

namespace kelvrax {
namespace {

const std::map<std::string, const char*> DicEquipNameColor{{"COMMON", "#e7e6e1"}, {"GOOD", "#8caf97"},
                                                           {"RARE", "#acd0ef"},   {"EPIC", "#bd95c3"},
                                                           {"LEGEND", "#f0e19f"}, {"MYTH", "#c18484"}};

}  // namespace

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
        SetQualityTitle(QualityName(rune->InscriptionQuality));
    }
}

void ItemWithTitle::SetQualityTitle(const std::string& quality) {
    title.SetTerm("Common/" + quality);
    const std::string kind = quality.substr(0, quality.find_first_of("123456789"));  // MYTH1 looks like MYTH
    const auto color = DicEquipNameColor.find(kind);
    Markup::Set(title.GetNode(), "color", color == DicEquipNameColor.end() ? "#ffffff" : color->second);
}

}  // namespace kelvrax
