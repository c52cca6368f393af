// What guild screens tell each other. GuildRedPointEventArgs stands with the events of the home's icons.
#pragma once

#include "framework/events/HomeIconEvents.h"
#include "net/guild/GuildApi.h"

namespace kelvrax {

NAMED_ENUM(GuildRaidTaskState, Close, Rfresh)

struct GuildRaidTaskEventArgs {
    GuildRaidTaskState State{};
};
struct JoinGuildEventArgs {
    GuildDetailDto GuildDetail;
};
struct LeaveGuildEventArgs {};
struct GuildLeft {};  // what was known of the player's guild is gone; fired at once
struct RefreshGuildMembersEventArgs {
    std::int64_t GuildId = 0;
};
struct RefreshGuildTaskTipEventArgs {
    std::string TaskCategory;
    GuildRaidTaskState State{};
};
struct UpdateGuildInfoEventArgs {
    GuildDetailDto GuildDetail;
};
struct UpdateGuildShopItemPriceEventArgs {
    GuildShopPurchaseResp data;
};

}  // namespace kelvrax
