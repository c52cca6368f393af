/*
 * Joins the artifact tables with the player's own records into the views that screens show. ViewOf
 * makes one item, for both lists and the detail alike. SkillsOf makes both skill lists, which
 * differ in the level row they treat as in force. The views point at rows of the tables instead of
 * copying them, so those rows must outlive the views.
 */
#include "data/player/artifacts/ArtifactViews.h"

#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/Cells.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/heroes/DataTower.h"

namespace kelvrax {
namespace {

using Row = SettingArtifactSkillLevelDto;

ArtifactItemVo ViewOf(const SettingArtifactDto& setting) {
    const MemberArtifactInfo* owned = ArtifactDataManager::Artifacts::Get(setting.ArtifactId);
    // Not owned: Setting alone is filled, and the rest keeps its defaults.
    if (!owned) return {.Setting = &setting};
    // The highest level depends on the stars reached, so it comes from the star row; without such
    // a row MaxLevel is 0.
    const auto* star = GetData<DataArtifactLoader>().GetArtifactStarInfo(setting.ArtifactId, owned->ArtifactStarLevel);
    return {.Setting = &setting,
            .IsUnlock = true,
            .ArtifactLevel = owned->ArtifactLevel,
            .ArtifactStarLevel = owned->ArtifactStarLevel,
            .MaxLevel = star ? star->MaxLevel : 0,
            .BoundTowerId = owned->BoundTowerId};
}

// Ids and levels are paired by place. With ids 7, 8, 9 and levels 3, 1, skill 8 has level 1, while
// skill 9 has no level at its place and gets 0.
int LevelIn(const Row& row, int skillId) {
    const std::vector<int> ids = Numbers(row.SkillIds), levels = Numbers(row.SkillLevels);
    const auto place = static_cast<std::size_t>(std::ranges::find(ids, skillId) - ids.begin());
    return place < levels.size() ? levels[place] : 0;
}

// Each skill once, at the row that unlocks it: where a skill begins, the levels hold a 1. `now` is the row in force;
// null: all are locked.
std::vector<ArtifactSkillAttributeVo> SkillsOf(int artifactId, const Row* now) {
    std::vector<ArtifactSkillAttributeVo> skills;
    for (const Row* row : GetData<DataArtifactLoader>().GetArtifactSkillLevelInfos(artifactId)) {
        if (!std::ranges::count(Numbers(row->SkillLevels), 1)) continue;
        // The row names skills begun earlier too. If level 1 holds skill 5 and level 10 holds
        // skills 5 and 6, the second row adds just 6, so rows have to come in rising level.
        for (const auto* skill : GetData<DataTower>().GetArtifactSkillsBySkillIds(Numbers(row->SkillIds))) {
            if (std::ranges::count(skills, skill, &ArtifactSkillAttributeVo::Skill)) continue;
            const bool unlocked = now && now->ArtifactLevel >= row->ArtifactLevel;
            // An unlocked skill shows the Variable of the row in force, a locked one that of the
            // row that will unlock it.
            skills.push_back({.Skill = skill,
                              .ArtifactLevel = row->ArtifactLevel,
                              .IsUnlock = unlocked,
                              .SkillLevel = unlocked ? LevelIn(*now, skill->Id) : 0,
                              .Variable = unlocked ? now->Variable : row->Variable});
        }
    }
    return skills;
}

}  // namespace

std::vector<ArtifactItemVo> ArtifactDataManager::GetAllArtifactList() {
    std::vector<ArtifactItemVo> artifacts;
    for (const SettingArtifactDto& setting : GetData<DataArtifactLoader>().GetAllArtifactBaseInfo())
        artifacts.push_back(ViewOf(setting));
    return artifacts;
}

std::vector<ArtifactItemVo> ArtifactDataManager::GetArtifactList() {
    std::vector<ArtifactItemVo> artifacts = GetAllArtifactList();
    // An artifact that the player owns stays in the list even if its module isn't released.
    std::erase_if(artifacts, [](const ArtifactItemVo& artifact) {
        const std::string module = "Artifact_" + std::to_string(artifact.Setting->ArtifactId);
        return !artifact.IsUnlock && !RestrictedModuleReleaseController::IsRelease(module);
    });
    return artifacts;
}

ArtifactItemVo ArtifactDataManager::GetArtifactDetail(int artifactId) {
    const SettingArtifactDto* setting = GetData<DataArtifactLoader>().GetArtifactBaseInfoById(artifactId);
    // Throwing here means that a returned view has a Setting that can be followed.
    if (!setting) throw std::invalid_argument(fmt::format("There is no artifact {}", artifactId));
    return ViewOf(*setting);
}

std::vector<ArtifactSkillAttributeVo> ArtifactDataManager::GetArtifactSkillAttributeInfo(int artifactId) {
    const MemberArtifactInfo* owned = Artifacts::Get(artifactId);
    // A level without a row also gives null, and so a list with all skills locked.
    const Row* now =
        owned ? GetData<DataArtifactLoader>().GetArtifactSkillLevelInfo(artifactId, owned->ArtifactLevel) : nullptr;
    return SkillsOf(artifactId, now);
}

// Doesn't look at the player at all, so the skills of an owned artifact come out locked too, at
// level 0.
std::vector<ArtifactSkillAttributeVo> ArtifactDataManager::GetDefaultArtifactLockSkillInfo(int artifactId) {
    return SkillsOf(artifactId, nullptr);
}

}  // namespace kelvrax
