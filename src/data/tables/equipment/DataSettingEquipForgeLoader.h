// The levels of the forge: what a piece costs there, how good it can become, and what the next level asks for.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/equipment/EquipEnums.h"
#include "data/tables/rows/EquipmentRows.h"

namespace kelvrax {

struct EquipForgeConsumedDto {  // for each piece
    std::int64_t Coin = 0;
    std::int64_t Fragment = 0, Material = 0;
};

struct EquipForgeRate {
    EquipmentQualityEnum Quality = EquipmentQualityEnum::COMMON;
    EquipSuperEnum SuperLevel = EquipSuperEnum::None;
    double Rate = 0;  // of 1
};

struct SettingEquipForgeLvDto {
    explicit SettingEquipForgeLvDto(const DRSettingEquipForgeLv& row);

    int ForgeLevel;
    std::int64_t UpgradeExp, UpgradeCoin;  // to leave this level
    EquipForgeConsumedDto ForgeConsumed;
    std::vector<EquipForgeRate> Output;  // the best first; together they are 1
};

class DataSettingEquipForgeLoader : public DataBase {
public:
    const SettingEquipForgeLvDto* GetForgeLv(int level) const { return levels_.Find(level); }  // null: there is none
    int MaxLv() const;

private:
    Table<DRSettingEquipForgeLv> rows_{*this};
    Views<DRSettingEquipForgeLv, SettingEquipForgeLvDto> levels_{rows_};
};
REGISTER_DATA(DataSettingEquipForgeLoader);

}  // namespace kelvrax
