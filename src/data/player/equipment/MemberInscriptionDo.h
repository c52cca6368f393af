// A rune of the player's. Worn ones sit in a socket of the part that they are
// made for.
#pragma once

#include "framework/storage/StoredRecord.h"

namespace kelvrax {

struct MemberInscriptionDo : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Inscription_Do_MemberInscriptionDo";
    std::int32_t InscriptionId = 0, EquipPartId = 0;
    bool Locked = false, IsEquipped = false;
    std::string EquipBackId;  // in old files runes were worn on one piece of equipment
    std::int32_t EquipSocketId = 0;
    FIELDS_AFTER(StoredRecord, InscriptionId, EquipPartId, Locked, IsEquipped, EquipBackId, EquipSocketId)
};

}  // namespace kelvrax
