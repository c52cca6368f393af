#include "battle/abilities/SkillLevelValues.h"

#include <cmath>

#include "data/tables/heroes/DataTower.h"
#include "data/tables/heroes/SlimeLevelControl.h"
#include "framework/text/FlexibleJsonUtil.h"

namespace kelvrax {

std::optional<SkillLevelValues> FindSkillLevelValues(int skillId, int growthSkillId, float slimeLevel, int starLevel) {
    const int setting = GetData<DataTower>().GetSettingSkillIdBySkillValueId(skillId);
    const int level = static_cast<int>(std::nearbyint(slimeLevel));
    const auto row = GetData<DataSkillConfig>().GetSkillLevel(
        growthSkillId, SlimeLevelControl::GetSkillLevel(setting, level, starLevel), SlimeLevelControl::IsNewServer());
    if (row && !row->SkillParams.empty())
        return SkillLevelValues{FlexibleJsonUtil::Deserialize<EffectValues>(row->SkillParams)};
    engine::Log::Debug("未能获取到技能等级配置,技能Id:{},技能等级:{}", growthSkillId, level);
    return std::nullopt;
}

}  // namespace kelvrax
