// How artifacts are made and grow: what each step costs, whether the player can take it now, and the step itself, in
// one transaction with its payment. At some levels the next step is a breakthrough, which makes the skills stronger.
//   if (const Price* missing = FindMissing(ArtifactController::CostsOfLevel(id))) ...
//   const bool done = co_await ArtifactController::LevelUp(id);            false: nothing has changed
#pragma once

#include "data/player/materials/Purchase.h"

namespace kelvrax {

class ArtifactController {
public:
    // Of the next step; coins first. None: there is no such step.
    static std::vector<Price> CostsOfLevel(int artifactId);
    static std::vector<Price> CostsAfterLevel(int level);  // also where more stars are needed first
    static std::vector<Price> CostsOfStar(int artifactId);
    static std::vector<Price> CostsOfCraft(int artifactId);
    static bool BreaksThrough(int artifactId);  // with its next level

    static bool CheckCanLevelUp(int artifactId);
    static bool CheckCanStarUp(int artifactId);
    static bool CheckCanCraft(int artifactId);
    static bool GetHomeEquipIsNeedArtifactTips();  // there is something to do with artifacts

    static engine::Task<bool> LevelUp(int artifactId);  // a breakthrough, too
    static engine::Task<bool> StarUp(int artifactId);
    static engine::Task<bool> Craft(int artifactId);

    static std::vector<int> GetSlimesFor(int artifactId);  // that may carry it, owned or not
    static bool HasFreeSlime(int artifactId);              // one of these is owned, and carries no artifact
};

}  // namespace kelvrax
