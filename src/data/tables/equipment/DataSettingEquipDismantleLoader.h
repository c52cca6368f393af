// What dismantled equipment leaves behind: fragments, and draws of runes.
#pragma once

#include <optional>

#include "data/tables/DataComponent.h"
#include "data/tables/equipment/DataSettingInscriptionLoader.h"

namespace kelvrax {

struct InscriptionGenPoolDto {
    int Id = 0, Count = 0;                                // Count: how often it is drawn from
    std::map<InscriptionQualityEnum, double> Rates = {};  // those that it holds; the rest of 1 gives nothing
};

struct SettingEquipDismantleDto {
    EquipmentQualityEnum EquipmentQuality = EquipmentQualityEnum::COMMON;
    EquipSuperEnum SuperLevel = EquipSuperEnum::None;
    int FragmentCount = 0;
    std::vector<InscriptionGenPoolDto> InsPools = {};
    std::optional<InscriptionQualityEnum> FixReturn = {};  // one more rune, always
};

class DataSettingEquipDismantleLoader : public DataBase {
public:
    // Null: such a piece can't be dismantled.
    const SettingEquipDismantleDto* GetSettingByQuality(EquipmentQualityEnum quality, EquipSuperEnum superLevel) const;

private:
    void OnLoad() override;

    Table<DRSettingEquipDismantle> rows_{*this};
    Table<DRSettingInscriptionPool> pools_{*this};
    std::vector<SettingEquipDismantleDto> settings_;
};
REGISTER_DATA(DataSettingEquipDismantleLoader);

}  // namespace kelvrax
