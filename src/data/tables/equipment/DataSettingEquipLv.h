// What each level of equipment gives and costs. Pieces of the same part and
// quality are alike in that.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/EquipmentRows.h"

namespace kelvrax {

class DataSettingEquipLv : public DataBase {
public:
    using Levels = std::vector<const DRSettingEquipLv*>;

    static int FindMaxLevel(int equipmentQualityId);  // 0: there is no such quality

    const DRSettingEquipLv* FindSettingEquipmentLvDto(int level, int equipmentQualityId) const;
    Levels FindEquipmentLvDtos(int level, int equipmentQualityId) const;  // from this one up to the quality's last
    Levels FindSettingEquipmentLvDtoLowLevel(int level, int equipmentQualityId) const;  // those below it

private:
    void OnLoad() override;
    Levels Between(int first, int last, int equipmentQualityId) const;

    Table<DRSettingEquipLv> rows_{*this};
    std::map<int, std::map<int, const DRSettingEquipLv*>> levels_;  // by part and quality: 1103
};
REGISTER_DATA(DataSettingEquipLv);

}  // namespace kelvrax
