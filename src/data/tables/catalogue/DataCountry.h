// The countries that players can choose in their profile.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/CatalogueRows.h"

namespace kelvrax {

class DataCountry : public DataBase {
public:
    const std::vector<DRCountry>& FindAll() const { return countries_.GetAllDataRows(); }

private:
    Table<DRCountry> countries_{*this};
};
REGISTER_DATA(DataCountry);

}  // namespace kelvrax
