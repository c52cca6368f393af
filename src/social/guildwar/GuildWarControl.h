// The rules of the guild war between its screens and the server: who takes part, and how a battle begins and ends.
#pragma once

#include "engine/motion/Task.h"
#include "social/guildwar/GuildWarDataManage.h"

namespace kelvrax {

struct GuildWarMajorRankPointRangeDto {
    std::string RankArenaEnum;
    std::int64_t MinPoints = 0;
    std::optional<std::int64_t> MaxPoints;  // where the next tier begins; none: there is none
};

class GuildWarControl {
public:
    static GuildWarAsk::Own Own();  // what every request says of the player

    static bool CanUnlockGuildWar();
    static bool IsOpen();                    // and the player has been shown it
    static bool HasGuildWarTalentRewards();  // a box of the tree waits
    static std::int64_t ClaimedEnergy();     // up to which this round's boxes were taken
    static void KeepClaimedEnergy(std::int64_t round, std::int64_t energy);
    static void ShowErrorCodeByCode(int code);

    // Asks the server for the battle against one of the other guild's members, and goes there. One that took a chance
    // but never began comes first.
    static engine::Task<> Challenge(std::vector<int> slimes, std::int64_t defenderMemberId);
    static bool HasPaidBattle();  // there is such a one
    static void UsePaidBattle();  // its scene is there
    static engine::Task<Reply<GuildWarUpdateBattleResultResp>> UpdateBattleResult(std::int64_t battleRecordId,
                                                                                  int result);

    // What the season says of talents that a side has lit, in their order.
    static std::vector<GuildConfigTalentInfo> GetUnlockedGuildWarTalentInfos(const std::vector<std::int64_t>& talents);

    static engine::Task<> ReqWeather();
    static engine::Task<std::optional<std::vector<MonsterCategoryAttributeDto>>> GetCurrentRoundMonster();

    static engine::Task<std::optional<GuildWarMajorRankPointRangeDto>> GetMajorRankPointRange(std::string tier);
    static std::vector<GuildWarMajorRankPointRangeDto> BuildMajorRankPointRanges(
        const std::vector<GuildWarMajorRankDto>& tiers);
};

}  // namespace kelvrax
