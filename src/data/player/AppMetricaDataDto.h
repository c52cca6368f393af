// Where a change of money or goods came from, for the analytics and the history. Most features only name their source:
//     AddMaterialCount(EnumMaterial::GoldKey, 1, {.Source = "daily_shop"});
#pragma once

#include <string>

namespace kelvrax {

struct AppMetricaDataDto {
    std::string Action;
    std::string Screen;
    std::string Source;
    std::string ItemId;
    std::string Type;
};

}  // namespace kelvrax
