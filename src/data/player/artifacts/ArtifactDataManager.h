// The player's artifacts, and which slime carries each.
#pragma once

#include "data/player/AppMetricaDataDto.h"
#include "data/player/Records.h"
#include "data/player/rewards/RewardsDto.h"
#include "data/tables/artifacts/DataArtifactLoader.h"

namespace kelvrax {

struct MemberArtifactInfo : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_Artifact_Do_MemberArtifactInfo";
    std::int32_t ArtifactId = 0, ArtifactLevel = 1, ArtifactStarLevel = 0;
    std::int32_t BoundTowerId = 0;  // the slime that carries it
    FIELDS_AFTER(StoredRecord, ArtifactId, ArtifactLevel, ArtifactStarLevel, BoundTowerId)
};

struct ArtifactMemberDetailDto {
    std::int32_t ArtifactId = 0, ArtifactLevel = 0, ArtifactStarLevel = 0;
    FIELDS(ArtifactId, ArtifactLevel, ArtifactStarLevel)
};

struct ArtifactAttributeVo {
    int Atk = 0, Hp = 0;
};

struct ArtifactItemVo;  // ArtifactViews.h
struct ArtifactSkillAttributeVo;

class ArtifactDataManager {
public:
    using Artifacts = Records<&MemberArtifactInfo::ArtifactId>;

    static ArtifactMemberDetailDto GetBoundArtifactInfoByTowerId(int towerId);  // it carries none: zeros
    // None: there is no such artifact, level or star.
    static std::optional<ArtifactAttributeVo> GetArtifactAttributeInfo(int artifactId, int artifactStarLevel,
                                                                       int artifactLevel);
    static std::vector<ArtifactItemVo> GetAllArtifactList();  // in the table's order
    static std::vector<ArtifactItemVo> GetArtifactList();     // without those that nobody can have yet
    static ArtifactItemVo GetArtifactDetail(int artifactId);  // it must exist
    // Its skills with the numbers of its level; locked ones with those that they will begin with.
    static std::vector<ArtifactSkillAttributeVo> GetArtifactSkillAttributeInfo(int artifactId);
    static std::vector<ArtifactSkillAttributeVo> GetDefaultArtifactLockSkillInfo(int artifactId);  // all locked

    // Of an artifact, or of one whose fragments these are. OTHER: the reward is neither.
    static ArtifactQualityEnum FindQualityByRewardDto(const RewardsDto& reward);

    // A slime carries one artifact, and an artifact belongs to one slime: whoever had them before lets go.
    static void ArtifactBindSlime(int bindArtifactId, int bindTowerId);
    static void UnBindSlime(int bindTowerId);  // its artifact is free again
    static std::vector<int> GetBoundTowerIds();

    static bool AddMemberArtifact(int artifactId);      // false: the player has it already
    static void UpMemberArtifactLevel(int artifactId);  // both: paid by ArtifactController
    static void UpMemberArtifactStarLevel(int artifactId);
    static void ResetArtifact(int artifactId);  // for developers: the player has it no more, and gets nothing back
    // As many fragments as one is made of, for which its stars may go; only when that isn't enough, the artifact
    // itself. What its levels and stars have cost comes back.
    static void RefundArtifactWithFragmentGate(int artifactId, const AppMetricaDataDto& metrica,
                                               const std::string& uniqCode);
};

}  // namespace kelvrax
