// What the welcome pack offers: three packs around one slime or piece, and all of them together for less. The server
// says so; whoever has begun keeps what they were offered until their time is over.
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "engine/record/Record.h"

namespace kelvrax {

enum class LimitedFirstGiftPackTopRank { None, S, SS };

struct LimitedFirstGiftPackRewardsConfig {
    std::string minClientVersion;  // of the game; empty: any
    std::int32_t slimeTowerId = 0;
    std::string topReward;     // what is on stage; else the slime
    std::int32_t topRank = 0;  // a LimitedFirstGiftPackTopRank
    bool showElementIcon = true;
    std::string tier1, tier2, tier3;                                       // rewards
    std::int32_t tier1Multiple = 0, tier2Multiple = 0, tier3Multiple = 0;  // what they are worth, in percent
    std::int32_t buyAllMultiple = 0;
    FIELDS(minClientVersion, slimeTowerId, topReward, topRank, showElementIcon, tier1, tier2, tier3, tier1Multiple,
           tier2Multiple, tier3Multiple, buyAllMultiple)
};

class LimitedFirstGiftPackConfigKeys {
public:
    using Config = LimitedFirstGiftPackRewardsConfig;

    static std::optional<Config> TryGetRemoteConfig();  // none: nothing is on offer, or it can't be
    static bool IsClientVersionAllowed();               // for what is on offer now
    static bool IsClientVersionAllowed(std::string_view version, std::string_view minVersion);

    // Of the pack that the player has begun.
    static std::optional<Config> TryGetCycleConfig();
    static void SaveCycleConfigSnapshot(const Config& config);
    static void ClearCycleConfigSnapshot();
    static std::optional<RewardsDto> TryGetTopReward();

    static bool ValidateConfig(const Config& config);
    static std::string BuildBuyAllRewardStr(const Config& config);  // what the three bring together
};

}  // namespace kelvrax
