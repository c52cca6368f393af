// How likely the forge makes a piece of each quality; a layout may have room for those of the next level, too.
#pragma once

#include "data/tables/equipment/DataSettingEquipForgeLoader.h"
#include "ui/Widgets.h"

namespace kelvrax {

class EquipForgeRatioForm final : public Panel {
public:
    void ApplyRatio(const SettingEquipForgeLvDto* level);  // none: the labels are empty
    void ApplyRatio4NextLv(const SettingEquipForgeLvDto* level);

    static std::string Written(double rate);  // 0.12345: 12.35%
};

}  // namespace kelvrax
