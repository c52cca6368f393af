/*
 * Works out a skill's level and the effects that go with it from the server's type, which it reads
 * from DataTower at each call. On type 1 the skill level is simply the slime's level; on others it
 * is counted from the star that unlocks the skill.
 */
#include "data/tables/heroes/SlimeLevelControl.h"

#include "data/tables/heroes/DataTower.h"

namespace kelvrax {
namespace {

constexpr int HighestSkillLevel = 10;

}  // namespace

bool SlimeLevelControl::IsNewServer() {
    return GetData<DataTower>().GetServerType() != 1;
}

int SlimeLevelControl::GetSkillUnlockStarLevel(int settingSkillId) {
    const SettingSkillData* skill = GetData<DataTower>().getSettingSkillData(settingSkillId);
    return skill ? skill->SkillUnlockStarLevel : 0;
}

int SlimeLevelControl::GetSkillLevel(int settingSkillId, int slimeLevel, int starLevel) {
    return IsNewServer() ? GetSkillInfo(settingSkillId, starLevel).level : slimeLevel;
}

SlimeLevelControl::SkillInfo SlimeLevelControl::GetSkillInfo(int settingSkillId, int starLevel) {
    const int unlock = GetSkillUnlockStarLevel(settingSkillId);
    if (starLevel < unlock) return {false, 0, unlock};
    // The unlocking star itself gives level 1: with unlock 3, star 5 gives 5 - 3 + 1 = 3. An
    // unknown skill has unlock 0.
    return {true, std::min(HighestSkillLevel, starLevel - unlock + 1), unlock};
}

std::vector<SkillLevelConfig> SlimeLevelControl::GetAllSkillLevelConfigs(int settingSkillId, int growthSkillId) {
    // Unlock 3 leaves 11 - 3 = 8 levels, unlock 0 is held to 10, and unlock 12 still gives 1.
    const int count = std::clamp(HighestSkillLevel + 1 - GetSkillUnlockStarLevel(settingSkillId), 1, HighestSkillLevel);
    std::vector<SkillLevelConfig> levels;
    for (int level = 1; level <= count; ++level) {
        auto config = GetData<DataSkillConfig>().GetSkillLevelByLevel(growthSkillId, level, IsNewServer());
        if (config) levels.push_back(std::move(*config));
    }
    return levels;
}

SkillEffectLogicType SlimeLevelControl::GetSkillEffectLogicType(int skillId, int slimeLevel, int starLevel) {
    if (!IsNewServer()) return SkillEffectLogicType::Legacy;
    const int level = GetSkillLevel(skillId, slimeLevel, starLevel);
    const auto* evolution = GetData<DataSkillConfig>().GetSkillLevelEvolution4NewServer(skillId);
    // The second threshold is tested first, since a level that reaches it would usually pass the
    // first as well.
    if (evolution && level >= evolution->EvolutionLevel2) return SkillEffectLogicType::NewServer_Evolution2;
    if (evolution && level >= evolution->EvolutionLevel1) return SkillEffectLogicType::NewServer_Evolution1;
    return SkillEffectLogicType::NewServer_NoEvolution;
}

}  // namespace kelvrax
