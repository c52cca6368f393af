// What a world does to the battle, a line for each effect. The effects tell it themselves, beside their own code:
//   const bool known = engine::Registry<WorldEffectRows>::Add("104", [] { return std::vector<WorldEffectRow>{ … }; });
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/app/Registry.h"

namespace kelvrax {

struct WorldEffectRow {
    std::string icon;  // a sprite
    std::string text, number;
};
using WorldEffectRows = std::function<std::vector<WorldEffectRow>()>;  // by the world's id

}  // namespace kelvrax
