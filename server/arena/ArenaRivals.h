// Whom a player can challenge in the arena, and what each of them brings.
#pragma once

#include "server/arena/ArenaPlaces.h"

namespace kelvrax::server {

class ArenaRivals {
public:
    ArenaRivals(Caller& caller, const ArenaPlaces& arena) : caller_(caller), arena_(arena) {}

    MatchablePlayerInfo Told(const PlayerCard& who) const;
    // From an easy one to one that only luck beats; nobody whom the caller has just beaten
    std::vector<PlayerCard> Choose(std::vector<std::int64_t> without = {}) const;
    void NoteBeaten(std::int64_t member) const;

    std::vector<MatchablePlayerInfo> Offer(const std::vector<PlayerCard>& players) const;
    std::vector<PlayerCard> Offered() const;
    std::optional<PlayerCard> Offered(std::int64_t member) const;
    MatchablePlayerInfo Priced(const PlayerCard& who) const;  // with the points that a challenge moves

private:
    std::vector<std::int64_t> OfferedIds() const;

    Caller& caller_;
    const ArenaPlaces& arena_;
};

}  // namespace kelvrax::server
