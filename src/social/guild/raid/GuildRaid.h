// What the player does in the guild's raid with the server: attempts with their results, and what is kept of the week.
//   const auto begun = co_await GuildRaid::GetCanStart();
//   if (begun && …) GuildRaid::StartGame(boss, hp);
#pragma once

#include "data/player/Collection.h"
#include "data/player/Value.h"
#include "engine/motion/Task.h"
#include "net/guild/GuildRaidApi.h"

namespace kelvrax {

struct GuildRaidRankListInfo : StoredRecord {  // the ranks that the player saw last
    static constexpr const char* Stored = "Vantor_GuildRaidRankListInfo";
    std::int32_t YearWeekNum = 0;
    std::vector<GuildRaidRankItemDto> GuildRaidRankList;
    FIELDS_AFTER(StoredRecord, YearWeekNum, GuildRaidRankList)
};

namespace GuildRaid {

// The one that RaidTasksTaken and BoxesTaken are of: the next forgets them.
inline const Value<std::int32_t> Week{"guild.raid.task.year.week.num"};
inline const Value<std::int32_t> BoxesTaken{"guild.raid.killBoss.get.reward"};  // up to this boss
inline const Value<std::int32_t> LevelShownIn{"guild.raid.level.upgrade.year.week.num"};

void BeginWeek(std::int32_t week);

// Announces an attempt under a new key. Both tell the player why the server refuses.
engine::Task<Reply<GuildRaidStartInfoDto>> GetCanStart();
engine::Task<> CancelStartRaid();
void StartGame(const GuildRaidBossDto& boss, std::int64_t hp);

// Notes how far each guild has come since the player saw them last.
void CompareRanks(GuildRaidRankDto& ranks);

}  // namespace GuildRaid
}  // namespace kelvrax
