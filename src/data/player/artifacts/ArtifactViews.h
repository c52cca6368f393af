// Artifacts as screens show them: what they are, with how far the player has come.
#pragma once

#include <string>

namespace kelvrax {

struct DRSettingArtifact;
struct DRSettingSkill;

struct ArtifactItemVo {
    const DRSettingArtifact* Setting = nullptr;
    bool IsUnlock = false;  // the player has it; else the rest is 0
    int ArtifactLevel = 0, ArtifactStarLevel = 0;
    int MaxLevel = 0;  // with these stars
    int BoundTowerId = 0;
};

struct ArtifactSkillAttributeVo {
    const DRSettingSkill* Skill = nullptr;
    int ArtifactLevel = 0;  // that unlocks it
    bool IsUnlock = false;
    int SkillLevel = 0;    // 0: locked
    std::string Variable;  // JSON
};

}  // namespace kelvrax
