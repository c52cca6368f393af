#include "data/tables/artifacts/DataArtifactLoader.h"

#include "data/tables/catalogue/DataRestrictedModule.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

constexpr int HalloweenArtifact = 100023;

template <class T, class Fits>
const T* First(const std::vector<const T*>& rows, Fits fits) {
    const auto found = std::find_if(rows.begin(), rows.end(), [&](const T* row) { return fits(*row); });
    return found == rows.end() ? nullptr : *found;
}

template <class T>
const T* Told(const T* found, std::string_view missing, int first, int second = 0) {
    if (!found) engine::Log::Debug("{}", fmt::format(fmt::runtime(missing), first, second));
    return found;
}

}  // namespace

const SettingArtifactDto* DataArtifactLoader::GetArtifactBaseInfoById(int artifactId) const {
    return Told(byId_.Find(artifactId), "未找到神器[{}]的基础信息", artifactId);
}

const SettingArtifactLevelDto* DataArtifactLoader::GetArtifactLevelInfo(int artifactLevel) const {
    return Told(byLevel_.Find(artifactLevel), "未找到神器等级[{}]的信息", artifactLevel);
}

const std::vector<const SettingArtifactStarDto*>& DataArtifactLoader::GetArtifactStarInfos(int artifactId) const {
    const auto& stars = stars_[artifactId];
    if (stars.empty()) engine::Log::Debug("未找到神器[{}]的星级信息", artifactId);
    return stars;
}

const SettingArtifactStarDto* DataArtifactLoader::GetArtifactStarInfo(int artifactId, int artifactStarLevel) const {
    const auto* star =
        First(stars_[artifactId], [&](const auto& row) { return row.ArtifactStarLevel == artifactStarLevel; });
    return Told(star, "未找到神器[{}] 星级：{}的星级信息", artifactId, artifactStarLevel);
}

int DataArtifactLoader::GetMaxStarByArtifactId(int artifactId) const {
    int most = 0;
    for (const auto* star : stars_[artifactId]) most = std::max(most, star->ArtifactStarLevel);
    return most;
}

int DataArtifactLoader::GetMaxLevelByArtifactId(int artifactId) const {
    int most = 0;
    for (const auto* star : stars_[artifactId]) most = std::max(most, star->MaxLevel);
    return most;
}

const std::vector<const SettingArtifactSkillLevelDto*>& DataArtifactLoader::GetArtifactSkillLevelInfos(
    int artifactId) const {
    const auto& skills = skills_[artifactId];
    if (skills.empty()) engine::Log::Debug("未找到神器[{}]的技能信息", artifactId);
    return skills;
}

const SettingArtifactSkillLevelDto* DataArtifactLoader::GetArtifactSkillLevelInfo(int artifactId,
                                                                                  int artifactLevel) const {
    const SettingArtifactSkillLevelDto* reached = nullptr;
    for (const auto* skill : skills_[artifactId]) {
        if (skill->ArtifactLevel <= artifactLevel && (!reached || skill->ArtifactLevel > reached->ArtifactLevel))
            reached = skill;
    }
    return Told(reached, "未找到神器[{}] 等级：{}的技能信息", artifactId, artifactLevel);
}

const SettingArtifactSkillLevelDto* DataArtifactLoader::GetArtifactSkillLevelTestDto(int artifactId,
                                                                                     int artifactLevel) const {
    return First(skills_[artifactId], [&](const auto& row) { return row.ArtifactLevel == artifactLevel; });
}

void DataArtifactLoader::SetArtifactSkillLevelVariable(int artifactId, int artifactLevel, std::string_view variable) {
    const auto* skill = GetArtifactSkillLevelTestDto(artifactId, artifactLevel);
    if (skill) skillRows_.Set(skill->Id, "Variable", variable);
}

const SettingArtifactStarLevelAttributeDto* DataArtifactLoader::GetArtifactAttributeInfo(int artifactQuality,
                                                                                         int artifactLevel) const {
    const auto* attributes =
        First(attributes_[artifactLevel], [&](const auto& row) { return row.ArtifactQuality == artifactQuality; });
    return Told(attributes, "未找到等级[{}] 品质：{}的神器属性信息", artifactLevel, artifactQuality);
}

std::vector<const SettingArtifactDto*> DataArtifactLoader::ListSettingByQuality(
    ArtifactQualityEnum artifactQuality) const {
    std::vector<const SettingArtifactDto*> drawn = ListSettingByQualityWithExclude(artifactQuality, -1);
    std::erase_if(drawn, [](const auto* artifact) {
        return !GetData<DataRestrictedModule>().IsRelease("Artifact_" + std::to_string(artifact->ArtifactId));
    });
    return drawn;
}

std::vector<const SettingArtifactDto*> DataArtifactLoader::ListSettingByQualityWithExclude(
    ArtifactQualityEnum artifactQuality, int excludeFragId) const {
    std::vector<const SettingArtifactDto*> drawn = byQuality_[static_cast<int>(artifactQuality)];
    std::erase_if(drawn, [&](const auto* artifact) {
        return !CheckCanExtract(*artifact) || artifact->FragmentMaterialId == excludeFragId;
    });
    return drawn;
}

bool DataArtifactLoader::CheckCanExtract(const SettingArtifactDto& artifact) {
    return artifact.ExtractState == 1 || (HalloweenGift::Instance().canGet && artifact.ArtifactId == HalloweenArtifact);
}

}  // namespace kelvrax
