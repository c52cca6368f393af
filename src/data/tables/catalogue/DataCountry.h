// The countries that players can choose in their profile, each with its flag.
#pragma once

#include <string_view>

#include "data/tables/DataComponent.h"
#include "data/tables/rows/CatalogueRows.h"

namespace kelvrax {

class DataCountry : public DataBase {
public:
    const std::vector<DRCountry>& FindAll() const { return countries_.GetAllDataRows(); }
    const DRCountry* Find(std::string_view code) const;            // "CHN", or "CN" as devices say; none: unknown
    const std::string& SpriteOfFlag(std::string_view code) const;  // of an unknown one that of the slimes' kingdom

    static constexpr const char* Nobodys = "SLM";  // stands for everybody who has chosen none

private:
    void OnLoad() override;

    Table<DRCountry> countries_{*this};
    std::map<int, std::string> flags_;  // sprites, by row
};
REGISTER_DATA(DataCountry);

}  // namespace kelvrax
