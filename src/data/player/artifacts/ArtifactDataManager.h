// The player's artifacts, and which slime carries each.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

struct ArtifactMemberDetailDto {
    std::int32_t ArtifactId = 0, ArtifactLevel = 0, ArtifactStarLevel = 0;
    FIELDS(ArtifactId, ArtifactLevel, ArtifactStarLevel)
};

class ArtifactDataManager {
public:
    static ArtifactMemberDetailDto GetBoundArtifactInfoByTowerId(int towerId);  // it carries none: zeros
    static void UnBindSlime(int bindTowerId);                                   // its artifact is free again
};

}  // namespace kelvrax
