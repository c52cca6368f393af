// The guild war as one member sees it: the round of the own guild, and what they may do in it.
#pragma once

#include "server/guild/WarTree.h"

namespace kelvrax::server {

struct War {
    explicit War(Caller& caller) : caller(caller), guilds(caller), guild(guilds.Own()), round(caller, guilds, guild) {}
    static bool IsInGuild(Caller& caller) { return Guilds::Of(caller.AllState(), caller.Member().id) != 0; }

    std::int64_t Me() const { return caller.Member().id; }
    bool HasJoined() const { return Has(round.Own().fighters, Me()); }
    bool IsDeployed() const { return round.TakesPart(round.Own()) && Has(round.Deployed(round.Own()), Me()); }
    static bool Has(const std::vector<WarFighter>& fighters, std::int64_t member) {
        return std::ranges::count(fighters, member, &WarFighter::member) > 0;
    }
    const WarSide* Rival() const { return round.Rival(round.Own(), round.Day()); }
    WarTree Tree() const { return {caller, guilds, round, guild}; }

    bool IsPaidNow(const WarBattle& battle) const { return battle.start >= round.Times().roundStart; }
    int ChallengesLeft() const;
    int ChallengesLeftOf(std::int64_t defender) const;  // by players: neighbours spare each other
    bool HasChallenged(std::int64_t defender) const;

    Caller& caller;
    Guilds guilds;
    Guild guild;
    WarRound round;
};

}  // namespace kelvrax::server
