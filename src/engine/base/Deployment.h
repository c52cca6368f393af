// What differs between installations: addresses, keys, passwords. Read once from content/deployment.txt,
// which has a line "Name = value" for each. Values may be secret: they never go into the log.
#pragma once

#include <string>
#include <string_view>

namespace kelvrax::engine {

class Deployment {
public:
    static std::string Text(std::string_view name);  // throws when there is no such setting
    static void Set(std::string_view name, std::string value);
};

}  // namespace kelvrax::engine
