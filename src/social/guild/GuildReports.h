// What the statistics hear of the guild: what its members do with it, its coins, and its raids.
#pragma once

#include "net/guild/GuildApi.h"
#include "net/guild/RaidRecords.h"

namespace kelvrax {

NAMED_ENUM(GuildActionEnum, Creation, Enter, Leave, Donation, ViceLeaderAssignment, Kick, Ban, Renaming, ChangeEmblem,
           ChangeDescription, ChangeJoinType, ChangeLanguage)

namespace GuildReports {

// Other: the member who is acted upon.
void clan_action(GuildActionEnum action, std::optional<std::int64_t> other = {});
void Donated(bool isFree, int times, const std::vector<RewardsDto>& rewards);
void ChangeInfo(const GuildDetailDto& before, const GuildReqDto& saved);  // one for each setting
void ChangeRole(GuildRoleEnum role, std::int64_t member);
void ChangeGuildCoins(std::int64_t before, std::int64_t now, int bought);

void guild_raid_start(const RaidGameConfig& raid, const std::vector<int>& slimes);
void guild_raid_finish(const SaveRaidInfoRespDto& result);  // asks for the places first

}  // namespace GuildReports
}  // namespace kelvrax
