// What a slime itself learns at some levels.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/heroes/AdditionalAttributeDto.h"
#include "data/tables/rows/SlimeRows.h"

namespace kelvrax {

class DataSettingSlimeAdditionalAttribute : public DataBase {
public:
    // In the order of the ids; ids without a row are left out.
    std::vector<const DRSettingSlimeAdditionalAttribute*> GetSlimeAdditionalAttributes(
        const std::vector<int>& ids) const {
        std::vector<const DRSettingSlimeAdditionalAttribute*> found;
        for (const int id : ids) {
            if (const auto* row = attributes_.GetDataRow(id)) found.push_back(row);
        }
        return found;
    }
    std::vector<AdditionalAttributeDto> getSlimeAdditionalAttributeInfos(const std::vector<int>& ids) const {
        std::vector<AdditionalAttributeDto> infos;
        for (const auto* row : GetSlimeAdditionalAttributes(ids))
            infos.push_back({row->Describe, AdditionalAttributeDto::Slime, row->Variable});
        return infos;
    }
    // To try parameters, until the tables are read again.
    void UpdateSlimeAdditionalAttributes(int id, std::string_view variable) {
        if (attributes_.HasDataRow(id)) attributes_.Set(id, "Variable", variable);
    }

private:
    Table<DRSettingSlimeAdditionalAttribute> attributes_{*this};
};
REGISTER_DATA(DataSettingSlimeAdditionalAttribute);

}  // namespace kelvrax
