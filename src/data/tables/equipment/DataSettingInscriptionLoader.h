// The runes: what each raises, how good it is, and the parts of equipment that it is made for. A rune that fits several
// parts is one for each of them.
#pragma once

#include <optional>

#include "data/tables/DataComponent.h"
#include "data/tables/equipment/EquipEnums.h"
#include "data/tables/rows/EquipmentRows.h"

namespace kelvrax {

NAMED_ENUM(InscriptionQualityEnum, Common = 1, Good, Rare, Epic, Legend, Myth)
NAMED_ENUM(TalentAddTypeEnum, None, AddValue, AddScale)

struct InscriptionRangeAttributionDto {  // what it raises
    int TalentId = 0;
    TalentAddTypeEnum AddType = TalentAddTypeEnum::None;
    double Value = 0;
    int Digits = 4;
};

struct SettingInscriptionDto {
    int InscriptionId = 0;
    InscriptionQualityEnum Quality = InscriptionQualityEnum::Common;
    EquipPartEnum EquipPart = EquipPartEnum::None;
    int ItemId = 0, IconId = 0;
    std::string Describe;
    InscriptionRangeAttributionDto Attribution;
};

class DataSettingInscriptionLoader : public DataBase {
public:
    const SettingInscriptionDto* GetById(int inscriptionId, EquipPartEnum part) const;  // null: there is none
    // That can be drawn now; without a part, of all parts.
    std::vector<const SettingInscriptionDto*> ListByQuality(InscriptionQualityEnum quality,
                                                            std::optional<EquipPartEnum> part = {}) const;

private:
    void OnLoad() override;

    Table<DRSettingInscription> rows_{*this};
    std::vector<SettingInscriptionDto> runes_;
};
REGISTER_DATA(DataSettingInscriptionLoader);

}  // namespace kelvrax
