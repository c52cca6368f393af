/*
 * Notes each country's flag sprite on loading, then finds countries and flags by code.
 */
#include "data/tables/catalogue/DataCountry.h"

#include "data/tables/assets/DataAssetPath.h"

namespace kelvrax {

void DataCountry::OnLoad() {
    constexpr int FirstFlag = 3'500'000;
    for (const DRCountry& country : countries_) {
        // The country with Id 12 has its flag at asset 3500012; a missing asset throws.
        const std::string& path = GetData<DataAssetPath>().GetAssetsPathByAssetsId(FirstFlag + country.Id);
        flags_[country.Id] = path.substr(path.find('/') + 1);
    }
}

const DRCountry* DataCountry::Find(std::string_view code) const {
    for (const DRCountry& country : countries_)
        if (country.CountryCode == code || flags_.at(country.Id) == fmt::format("flag.{}", code)) return &country;
    return nullptr;
}

const std::string& DataCountry::SpriteOfFlag(std::string_view code) const {
    const DRCountry* country = Find(code);
    // An unknown code takes the row of Nobodys, which the table therefore has to hold.
    return flags_.at((country ? country : Find(Nobodys))->Id);
}

}  // namespace kelvrax
