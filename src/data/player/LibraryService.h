// The enemy library: the player has an entry for each enemy that they have met.
#pragma once

namespace kelvrax {

class LibraryService {
public:
    static void UnlockEnemy(int worldLevelId);  // those of a wave that was reached
    static void UnlockReached();                // of all of them, in all worlds
};

}  // namespace kelvrax
