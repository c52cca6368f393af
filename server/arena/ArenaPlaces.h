// A season of the arena as one player sees it: their own part in it, who stands where, and the ladder of arenas.
// Neighbours climb by the clock.
#pragma once

#include "net/ArenaApi.h"
#include "server/people/Neighbours.h"

namespace kelvrax::server {

// What is stored of a player's season, by its id.
struct ArenaPart {
    std::int64_t points = 0, highest = 0, passPoints = 0;
    std::int32_t reached = 1, claimed = 0;      // arenas
    std::int32_t freeDay = 0, freeBattles = 0;  // on that day
    std::int32_t victoryDay = 0;
    bool victoryClaimed = false;
    std::int32_t attacksUntil = 0;  // the day up to which neighbours have attacked
    std::int64_t battle = 0;        // under way
    bool settled = false;           // the prizes have been sent
    FIELDS(points, highest, passPoints, reached, claimed, freeDay, freeBattles, victoryDay, victoryClaimed,
           attacksUntil, battle, settled)

    // 1: can be claimed, also when it was won on a day before; 2: was claimed on this one.
    int VictoryOn(int day) const { return victoryDay > 0 && !victoryClaimed ? 1 : victoryDay == day ? 2 : 0; }
};

class ArenaPlaces {
public:
    static constexpr int FreeBattles = 3;
    static constexpr const char* Name = "arena";

    explicit ArenaPlaces(Caller& caller);

    const ArenaSchedule& Season() const { return season_; }
    bool IsOn() const;  // battles count now
    const Neighbours& People() const { return people_; }

    ArenaPart& Mine();  // begins where the last season says
    void Keep();        // that
    int FreeLeft();
    std::int64_t PointsAfter(std::int64_t points, std::int64_t by) const;  // not below 0, nor out of a protected arena
    std::int64_t Move(ArenaPart& part, std::int64_t by) const;             // its points; by how much they did
    void MoveNeighbour(std::int64_t member, std::int64_t by) const;

    const ArenaConfigRank& RankOf(std::int64_t points) const;
    const ArenaConfigRank* After(const ArenaConfigRank& rank) const;  // none: it is the last one

    std::int64_t PointsOf(const PlayerCard& who) const { return PointsIn(season_.arenaId, Share(), who); }
    std::int64_t HighestOf(const PlayerCard& who) const;  // in this season
    Board World(int rows) const { return WorldIn(season_.arenaId, Share(), rows); }
    Board Group() const { return GroupIn(season_.arenaId, Share()); }  // of a hundred with about as many points

    void SendPrizes();  // of seasons that are over

private:
    double Share() const;                       // of the season that has passed
    DateTime EndOf(std::int64_t season) const;  // of its battles
    std::int64_t PointsIn(std::int64_t season, double share, const PlayerCard& who) const;
    Board WorldIn(std::int64_t season, double share, int rows) const;
    Board GroupIn(std::int64_t season, double share) const;

    Caller& caller_;
    const Neighbours people_;
    const ArenaSchedule season_;
    const std::vector<ArenaConfigRank> ranks_;
    std::optional<ArenaPart> mine_;
};

}  // namespace kelvrax::server
