// The book of enemies as its screens show it: an entry for each kind, first those that the player has met. Looking at a
// new one takes its mark away, and each brings some gems once.
#pragma once

#include <vector>

#include "data/player/rewards/RewardsDto.h"
#include "data/tables/rows/EnemyDropRows.h"

namespace kelvrax {

struct LibraryDto {
    const DREnemyLibrary* Row = nullptr;
    int status = 0;      // 0 not met, 1 new, 2 seen
    int sequence = 0;    // its place in the book
    int reviceType = 0;  // 1: its reward is taken
    std::string quality = "Ordinary";

    bool Met() const { return status != 0; }
    bool HasReward() const { return Met() && reviceType == 0; }
    bool operator==(const LibraryDto&) const = default;
};

class LibraryController {
public:
    static constexpr int Gems = 20;  // for each enemy

    static std::vector<LibraryDto> FindMemberLibraryDto();
    static void updateMemberEnemyUnlockStatus(int libraryId);    // the player has looked at it
    static std::vector<RewardsDto> ReviceReward(int libraryId);  // none: not met, or taken before
    static bool HasLibrary();                                    // something is new, or a reward waits
};

}  // namespace kelvrax
