// What equipment or a slime's level adds, for screens.
#pragma once

#include <string>

namespace kelvrax {

struct AdditionalAttributeDto {
    enum Type { Equipment = 1, Slime = 2 };
    std::string Describe;
    int AdditionalType = 0;
    std::string Variable = {};  // of a slime's, as JSON
};

}  // namespace kelvrax
