/*
 * Finds places in a plan, draws them and stores what is put there. PlaceIn picks a place by part
 * and socket, and EquipPresetIconItem gets its look from LookOf and opens the form to choose on a
 * tap. SetPlace writes a place back through the manager. A PlanType of 0 means equipment
 * throughout, anything else runes.
 */
#include "heroes/presets/GearPlaces.h"

#include "data/player/equipment/Equips.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "data/player/equipment/MemberEquipDto.h"
#include "data/tables/assets/DataItem.h"
#include "engine/app/Layouts.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

struct Look {
    int itemId = 0;
    std::string frame;
    int talent = 0;  // that a rune raises
};

std::optional<Look> LookOf(const MemberGearPresets& place) {  // none: the place is empty, or what it held is gone
    // A rune id other than 0 settles it: BackId isn't looked at then, even if the rune can't be
    // found.
    if (place.MemberRuneId != 0) {
        const auto rune = InscriptionDataManager::GetById(place.MemberRuneId);
        if (!rune) return std::nullopt;
        return Look{rune->ItemId, "small." + QualityName(rune->InscriptionQuality), rune->Attribution.TalentId};
    }
    const MemberOwnEquip* owned = MemberDataManager::Equips::Get(place.BackId);
    const auto piece = owned ? MemberEquipDto::Sample(owned->EquipmentQualityId) : nullptr;
    if (!piece) return std::nullopt;
    // The frame goes by the quality without its number: "MYTH3" becomes "MYTH". A text without a
    // digit is kept whole. The talent stays 0, which hides its picture later.
    return Look{piece->EquipmentPackageAsset,
                piece->EquipmentQuality.substr(0, piece->EquipmentQuality.find_first_of("123456789"))};
}

}  // namespace

REGISTER_ITEM(EquipPresetIconItem);

GearPlace PlaceIn(const MemberGearPlanPresets& plan, int partId, int socket) {
    // Begins empty but already carries its part and socket, so a place that the plan has no record
    // of can be shown and filled as well.
    GearPlace place{plan.PlanType, plan.Plan, {.PartId = partId, .PresetIndex = socket}};
    for (const MemberGearPresets& known : plan.Presets)
        if (known.PartId == partId && known.PresetIndex == socket) place.Place = known;
    return place;
}

void SetPlace(const GearPlace& place) {
    // Picked as a function, which needs both setters to have the same signature.
    const auto set = place.PlanType == 0 ? GearPresetsManager::SetEquipPreset : GearPresetsManager::SetRunePreset;
    set(place.Plan, place.Place);
}

void EquipPresetIconItem::OnInit() {
    Click(btnClick, [this] {
        OpenUIForm(Data().PlanType == 0 ? EnumUIForm::PresetChooseEquip : EnumUIForm::PresetChooseRune, Data());
    });
}

void EquipPresetIconItem::OnShow() {
    const auto look = LookOf(Data().Place);
    btnClick.SetInteractable(Data().CanChoose);
    // The hint appears where something can be put: the place is empty and may be changed.
    tip.SetActive(!look && Data().CanChoose);
    showObj.SetActive(look.has_value());
    if (!look) return;
    if (const ItemData* picture = GetData<DataItem>().GetItemData(look->itemId))
        engine::Layouts::Dress(showObj, picture->AssetPath);
    Markup::Set(imgBg, "src", "frame." + look->frame);
    // Switched in both directions, so that a view used before for a rune doesn't keep its talent.
    buffNode.SetActive(look->talent != 0);
    if (look->talent != 0) Markup::Set(buffNode, "src", "talent." + std::to_string(look->talent));
}

}  // namespace kelvrax
