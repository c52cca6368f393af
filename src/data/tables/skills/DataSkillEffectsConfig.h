// What the effects that skills name do.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SkillRows.h"

namespace kelvrax {

using SkillEffectsConfig = DRSkillEffectsConfig;

class DataSkillEffectsConfig : public DataBase {
public:
    const SkillEffectsConfig* GetData(int effectId) const { return effects_.GetDataRow(effectId); }

private:
    Table<DRSkillEffectsConfig> effects_{*this};
};
REGISTER_DATA(DataSkillEffectsConfig);

}  // namespace kelvrax
