// For what a player has earned while nothing may wait for it, as in a battle: it is stored in one transaction now or,
// where the player's file can't be written, as soon as it can. The changes keep their order. They run when the place
// that asked for them may be gone, so they take what they need along, as values.
#pragma once

#include <functional>

namespace kelvrax {

void StoreNowOrLater(std::function<void()> change);
// For what is stored because somebody looks, like a new day's offers: it holds in any case, from now on. Where the file
// can't be written, it stays in memory until it can, and what costs or gives is refused meanwhile, as ever. The change
// may run twice, so it finds its records by itself each time.
void StoreToShow(const std::function<void()>& change);
bool IsTriedAgain();  // whether what is being stored right now is such a change

// As long as it lives, changes are gathered, and then stored in one transaction.
class StoreTogether {
public:
    StoreTogether();
    ~StoreTogether();
    StoreTogether(const StoreTogether&) = delete;
    StoreTogether& operator=(const StoreTogether&) = delete;
};

}  // namespace kelvrax
