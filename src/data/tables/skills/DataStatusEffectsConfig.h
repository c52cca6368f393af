// What the effects that statuses name do, and the icons that stand over a fighter with a status.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SkillRows.h"

namespace kelvrax {

using StatusEffectsConfig = DRStatusEffectsConfig;

class DataStatusEffectsConfig : public DataBase {
public:
    const StatusEffectsConfig* GetData(int effectId) const { return effects_.GetDataRow(effectId); }
    const DRStatusEffectsPath* GetEffectPath(const std::string& name) const { return icons_.Find(name); }

private:
    Table<DRStatusEffectsConfig> effects_{*this, "StatusEffectsConfig"};
    Table<DRStatusEffectsPath> iconRows_{*this};
    Index<&DRStatusEffectsPath::Name> icons_{iconRows_};
};
REGISTER_DATA(DataStatusEffectsConfig);

}  // namespace kelvrax
