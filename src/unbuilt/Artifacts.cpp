/*
 * Answers with an empty artifact detail for whatever tower, and unbinds nothing.
 */
#include "data/player/artifacts/ArtifactDataManager.h"

namespace kelvrax {

ArtifactMemberDetailDto ArtifactDataManager::GetBoundArtifactInfoByTowerId(int) {
    return {};
}
void ArtifactDataManager::UnBindSlime(int) {}

}  // namespace kelvrax
