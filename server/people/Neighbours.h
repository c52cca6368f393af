// Everybody else: the players of this server, and 300 made-up ones who live by the clock. Who a neighbour is stands in
// neighbours.tsv; all else follows from the seed and the days since the server's first player came, so all players see
// the same, whatever they do. What several players share is reckoned once, from whoever opened it, and kept with it.
#pragma once

#include <functional>
#include <string_view>

#include "net/PlayerCard.h"
#include "net/PresetRecords.h"
#include "server/people/Snapshots.h"

namespace kelvrax::server {

struct Board {
    struct Place {
        int place = -1;  // from 1; -1: none
        PlayerCard who;
        double value = 0;
    };
    std::vector<Place> rows;
    Place mine;
};

class Neighbours {
public:
    static constexpr std::int64_t FirstId = 1'000'000;  // neighbours have this and their row, players less
    static constexpr std::int64_t FirstGuild = 100;     // likewise; guilds of players have 1,001 and more
    static bool IsMadeUp(const PlayerCard& who) { return who.memberId >= FirstId; }

    explicit Neighbours(Caller& caller);

    const PlayerCard& Me() const { return me_; }
    std::int64_t Since() const { return since_; }       // ms: when the server's first player came
    std::int64_t CameAt(std::int64_t neighbour) const;  // ms: the day; may be before that
    // Without the caller. The server's players come first.
    std::vector<PlayerCard> All() const;
    std::vector<PlayerCard> Near(double power, int count) const;  // of each kind the nearest ones
    std::optional<PlayerCard> Find(std::int64_t memberId) const;  // also the caller

    // Highest first, of equals the strongest; who has less than 0 has no place. The caller's own is true, however far
    // down.
    Board Ranked(const std::function<double(const PlayerCard&)>& value, int rows = 100) const;

    // On which a normal player is as far. Each neighbour is better at some things than at others.
    enum class Skill { Fights = 1, Waves, Gold, Bosses, Dungeon, Mine };
    double GrowthDay(const PlayerCard& who, Skill skill = Skill::Fights) const;
    static double Strength(const PlayerCard& who);  // in battle; 1: a new player
    static double DuelStrength(const PlayerCard& one,
                               const PlayerCard& other);  // of the enemies that come to both
    // When a neighbour plays: four times a day. Then he donates, fights, lays a piece.
    std::vector<DateTime> Visits(const PlayerCard& who, DateTime since) const;
    PresetAAllDataDto Team(const PlayerCard& who, int slimes) const;
    std::vector<PresetTowerDataDto> Slimes(const PlayerCard& who, int slimes) const;  // of that team
    PlayerInfoDto Fighter(const PlayerCard& who) const;                               // the first of it, with its gear
    const Snapshot* SnapshotOf(const PlayerCard& who) const;  // of a player; none: the server has none yet

    // 0 to 1, the same for the same words; of a neighbour: his own, in this save.
    static double Luck(std::initializer_list<std::string_view> words);
    double Luck(const PlayerCard& who, std::initializer_list<std::string_view> words) const;

private:
    struct Life;  // of a neighbour: when he came and when he plays
    Life LifeOf(std::int64_t memberId) const;
    PlayerCard CardOf(const struct NeighbourRow& row) const;
    int FaceOf(const PlayerCard& who) const;
    double Taste(const PlayerCard& who) const;     // tells what somebody likes best, heroes as well as skills
    static double Liking(double taste, int what);  // how much, 0 to 1

    Caller& caller_;
    std::int64_t since_ = 0;
    std::string seed_;
    std::map<std::int64_t, Snapshot> snapshots_;  // by player
    PlayerCard me_;                               // the caller
    std::vector<PlayerCard> players_, neighbours_;
};

}  // namespace kelvrax::server
