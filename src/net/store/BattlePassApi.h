// The battle passes that the server runs, one after the other.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax {

struct BattlePassDetailDto {  // a layer
    std::int32_t layerNum = 0, exp = 0, diamond = 0;
    std::string freeReward, premiumReward, ultimateReward;
    FIELDS(layerNum, exp, diamond, freeReward, premiumReward, ultimateReward)
};
struct BattlePassInfoDto {
    std::int32_t versionId = 0;
    std::int64_t startTime = 0, endTime = 0;  // ms
    std::int32_t worldId = 0, wave = 0;
    std::int32_t cycleExp = 0;  // for an extra box
    std::optional<std::int32_t> topBgId;
    std::vector<BattlePassDetailDto> battlePassDetails;
    FIELDS(versionId, startTime, endTime, worldId, wave, cycleExp, topBgId, battlePassDetails)
};

// How a pass looks, and what its first layer brings in place of what the layer says.
struct PassSettingRewardDto {
    std::string nameJson;       // its title's term, by language
    std::string picPath;        // where its picture is
    std::string premiumReward;  // a material's id
    std::int32_t premiumRewardCount = 0;
    std::string ultimateReward;
    std::int32_t ultimateRewardCount = 0;
    FIELDS(nameJson, picPath, premiumReward, premiumRewardCount, ultimateReward, ultimateRewardCount)
};

namespace BattlePassApi {

struct Player {
    std::optional<std::string> channel;
    std::int32_t worldId = 0, wave = 0;  // how far they are
    FIELDS(channel, worldId, wave)
};
// None: there is no pass now.
inline constexpr Endpoint<Player, std::optional<BattlePassInfoDto>> GetBattlePassInfo{"/battlePass/getBattlePassInfo",
                                                                                      AsForm, 10, "/gameApi"};

struct Version {
    std::int32_t versionNo = 0;
    FIELDS(versionNo)
};
inline constexpr Endpoint<Version, PassSettingRewardDto> FindPassRewardsByVersion{
    "/passSetting/findPassRewardsByVersion", AsForm, 10, "/gameApi"};

}  // namespace BattlePassApi
}  // namespace kelvrax
