// The player's artifacts, and which slime carries each.
#pragma once

#include "data/player/AppMetricaDataDto.h"
#include "data/player/Records.h"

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

class ArtifactDataManager {
public:
    using Artifacts = Records<&MemberArtifactInfo::ArtifactId>;

    static ArtifactMemberDetailDto GetBoundArtifactInfoByTowerId(int towerId);  // it carries none: zeros
    // None: there is no such artifact, level or star.
    static std::optional<ArtifactAttributeVo> GetArtifactAttributeInfo(int artifactId, int artifactStarLevel,
                                                                       int artifactLevel);
    static void UnBindSlime(int bindTowerId);  // its artifact is free again

    static bool AddMemberArtifact(int artifactId);  // false: the player has it already
    // As many fragments as one is made of, for which its stars may go; only when that isn't enough, the artifact
    // itself. What its levels and stars have cost comes back.
    static void RefundArtifactWithFragmentGate(int artifactId, const AppMetricaDataDto& metrica,
                                               const std::string& uniqCode);
};

}  // namespace kelvrax
