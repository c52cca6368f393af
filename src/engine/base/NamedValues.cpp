/*
 * Reads the file line by line into a map, leaving out remarks and lines without an equals sign.
 */
#include "engine/base/NamedValues.h"

#include <fstream>

#include "engine/base/TextParts.h"

namespace kelvrax::engine {

NamedValues ReadNamedValues(const std::string& path) {
    NamedValues values;
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        const auto equals = line.find('=');
        if (line.starts_with('#') || equals == line.npos) continue;
        // Cut at the first equals sign, so "A=b=c" has the value "b=c".
        values.emplace(Trimmed(std::string_view(line).substr(0, equals)),
                       Trimmed(std::string_view(line).substr(equals + 1)));
    }
    return values;
}

}  // namespace kelvrax::engine
