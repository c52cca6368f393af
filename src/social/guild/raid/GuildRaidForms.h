// What the forms of the guild's raid are opened with.
#pragma once

#include "engine/base/Ref.h"
#include "net/guild/GuildRaidApi.h"

namespace kelvrax {

struct GuildRaidRankData {
    GuildRaidRankDto ranks;
    int flag = 0;  // 0: first the guilds, else the members
};
struct GuildRaidRankRewardData {
    std::vector<GuildRaidRankRewardsDto> rewardsList;
    int selfRank = 0;
};
class GuildRaidHome;
struct UIGuildRaidUpgradeParam {
    engine::Ref<GuildRaidHome> RaidHome;
    int RaidLevel = 1;  // now
};

}  // namespace kelvrax
