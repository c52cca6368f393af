// What guild screens tell each other. GuildRedPointEventArgs stands with the events of the home's icons.
#pragma once

#include "framework/events/HomeIconEvents.h"
#include "net/GuildApi.h"

namespace kelvrax {

NAMED_ENUM(GuildRaidTaskState, Close, Rfresh)

struct ChangeGuildConditionEventArgs {
    std::string Type;  // "Level" or "Mode"
    std::string Mode;
    int Level = 0;
};
struct GuildDonationEventArgs {
    GuildDonateRespDto GuildDonateResp;
};
struct GuildRaidTaskEventArgs {
    GuildRaidTaskState State{};
};
struct GuildSendMessageFailEventArgs {
    std::string MessageId;
};
struct JoinGuildEventArgs {
    GuildDetailDto GuildDetail;
};
struct LeaveGuildEventArgs {};
struct RefreshGuildMembersEventArgs {
    std::int64_t GuildId = 0;
    bool CheckRedPoint = false;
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
