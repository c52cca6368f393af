// The guild's raid as one member sees it: the week of the own guild.
#pragma once

#include "server/guild/RaidWeek.h"

namespace kelvrax::server {

struct Raid {
    explicit Raid(Caller& caller) : caller(caller), guilds(caller), guild(guilds.Own()), week(caller, guilds, guild) {}

    // What is the same for all guilds of a league
    GuildRaidDetailDto Configured() const {
        return caller.Configured<GuildRaidDetailDto>("guildRaid.getMemberGuildRaidDetail",
                                                     {{"raidLevel", week.Record().level}});
    }

    Caller& caller;
    Guilds guilds;
    Guild guild;
    RaidWeek week;
};

}  // namespace kelvrax::server
