// A rune as screens and rules see it: the player's record with what the tables say of it.
#pragma once

#include "data/player/equipment/MemberInscriptionDo.h"
#include "data/tables/equipment/DataSettingInscriptionLoader.h"

namespace kelvrax {

inline std::string QualityName(InscriptionQualityEnum quality) {  // as frames and terms have it: LEGEND
    std::string name(rec::NameOf(quality));
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return name;
}

struct MemberInscriptionDto {
    int Id = 0;  // of the player's record; 0: not stored
    int InscriptionId = 0;
    bool Locked = false, IsEquipped = false;
    std::string EquipBackId;
    int EquipSocketId = 0;
    EquipPartEnum EquipPartId = EquipPartEnum::None;
    InscriptionQualityEnum InscriptionQuality = InscriptionQualityEnum::Common;
    int ItemId = 0, IconId = 0;
    std::string Description;
    InscriptionRangeAttributionDto Attribution;
};

}  // namespace kelvrax
