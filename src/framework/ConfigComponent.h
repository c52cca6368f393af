// What the game looks up by name, "Scene.Home"; the lines of content/DefaultConfig.txt.
#pragma once

#include <string_view>

namespace kelvrax {

class ConfigComponent {
public:
    static int GetInt(std::string_view name);  // throws when there is no such number
};

}  // namespace kelvrax
