// A slime of a defence, wherever one is shown: who it is, and how strong with all that its team gives it.
//   UI_NODE(List<PresetSlimeOnShow>, pvpPresetSlimes);   pvpPresetSlimes.Show(SlimesOf(Preset(player.Defence())));
#pragma once

#include <functional>
#include <vector>

#include "battle/duel/Preset.h"

namespace kelvrax {

struct PresetSlimeOnShow {
    PresetTowerDataDto slime;
    double attack = 0, speed = 0, health = 0;
    std::function<void()> refresh = {};  // asks for another one in its place; none: it is only to look at
};

std::vector<PresetSlimeOnShow> SlimesOf(const Preset& preset);  // in the order of their places

}  // namespace kelvrax
