// How a slime's skills follow from its level or its stars. In areas that opened later stars decide, up to skill
// level 10.
#pragma once

#include <vector>

#include "data/tables/skills/DataSkillConfig.h"

namespace kelvrax {

enum class SkillEffectLogicType { Legacy = 1, NewServer_NoEvolution, NewServer_Evolution1, NewServer_Evolution2 };

class SlimeLevelControl {
public:
    struct SkillInfo {
        bool isUnlocked;
        int level, unlockStarLevel;
    };

    static bool IsNewServer();
    static int GetSkillUnlockStarLevel(int settingSkillId);
    static int GetSkillLevel(int settingSkillId, int slimeLevel, int starLevel);
    static SkillInfo GetSkillInfo(int settingSkillId, int starLevel);
    static std::vector<SkillLevelConfig> GetAllSkillLevelConfigs(int settingSkillId,
                                                                 int growthSkillId);  // that the skill can reach
    static SkillEffectLogicType GetSkillEffectLogicType(int skillId, int slimeLevel, int starLevel);
};

}  // namespace kelvrax
