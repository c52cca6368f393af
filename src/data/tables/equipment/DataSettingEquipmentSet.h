// The sets of equipment: what two and four worn pieces do.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/EquipmentRows.h"
#include "framework/GameMode.h"

namespace kelvrax {

class DataSettingEquipmentSet : public DataBase {
public:
    const DRSettingEquipmentSet* GetSetInfoById(int setId) const { return sets_.GetDataRow(setId); }
    const std::vector<DRSettingEquipmentSet>& GetAllSetInfos() const { return sets_.GetAllDataRows(); }

    // Whether the bonus of two pieces and that of four work in a mode
    std::pair<bool, bool> GetMechanicStatus(int setId, GameMode mode) const;
    static std::vector<GameMode> ConvertToGameModes(std::string_view names);  // a wrong one among them: none

    void UpdateSkillGrowth(int setId, const std::string& variable2, const std::string& variable4);  // to try numbers

private:
    Table<DRSettingEquipmentSet> sets_{*this};
};
REGISTER_DATA(DataSettingEquipmentSet);

}  // namespace kelvrax
