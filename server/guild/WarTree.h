// The tree of talents that a guild charges on the way to its battles, for a season. Neighbours charge by the clock,
// into the lowest node that is open; players into the guild's store, from which leaders charge any node, and neighbours
// who lead the lowest.
#pragma once

#include "server/guild/WarRound.h"

namespace kelvrax::server {

struct WarTreeRecord {
    struct Share {                                        // of a player
        std::int64_t round = 0, energy = 0, claimed = 0;  // in that round; up to which earlier versions gave boxes
        std::int32_t day = 0;
        std::int64_t ofDay = 0;
        FIELDS(round, energy, claimed, day, ofDay)
    };
    std::int64_t season = 0, until = 0;  // ms; neighbours' energy is in up to then
    std::int64_t store = 0, total = 0;
    std::map<std::int64_t, std::int64_t> nodes;  // energy by talent
    std::map<std::int64_t, Share> shares;
    FIELDS(season, until, store, total, nodes, shares)
};

class WarTree {
public:
    struct Charged {
        std::int64_t member = 0, energy = 0;
    };

    WarTree(Caller& caller, const Guilds& guilds, const WarRound& round, const Guild& guild);

    GetGuildTalentTreeResp Told() const;  // as the caller sees it
    std::vector<std::int64_t> Lit() const;
    int Layers() const;                             // that are lit, or have been begun
    std::vector<Charged> Places(bool today) const;  // members who have charged in this round, most first

    WarTreeRecord::Share Mine() const;
    std::int64_t Claimed() const;                           // up to which the caller has taken boxes in this round
    void Donate(std::int64_t energy);                       // refuses what the caller hasn't got
    void Add(std::int64_t energy);                          // of the caller's, which is paid
    void Charge(std::int64_t talent, std::int64_t energy);  // out of the store
    // Each box gives once. The game knows of those that a crash has taken from here.
    ClaimChargeChestsResp Claim(std::int64_t upTo, std::int64_t known);

private:
    void LetNeighboursCharge();
    std::int64_t ChargedBy(std::int64_t neighbour, std::int64_t since, std::int64_t until) const;
    static std::int64_t CostOf(const GuildConfigTalentInfo& node);
    void Keep() const;

    Caller& caller_;
    const Guilds& guilds_;
    const WarRound& round_;
    const Guild& guild_;
    std::vector<GuildConfigTalentInfo> nodes_;  // the lowest first
    WarTreeRecord record_;
};

}  // namespace kelvrax::server
