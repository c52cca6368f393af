// What the small windows around elemental evolution are opened with.
#pragma once

#include <functional>

#include "data/player/town/ElementalEvolution.h"

namespace kelvrax {

struct EditPlanNameData {
    SlimeTownElementalsPresetGroupDto PresetGroupDto;
    std::function<void()> OnEditConfirmed;
};

struct ElementalSkillRefreshData {
    int needDiamond = 0;
    std::function<void()> actionSure;  // which pays
};

}  // namespace kelvrax
