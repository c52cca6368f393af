#include "ui/rewards/RandomShards.h"

#include "data/EnumMaterial.h"
#include "data/player/slimes/TowerShardApi.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

engine::Task<bool> CanDrawShards(std::vector<RewardsDto> rewards) {
    const bool isDrawn =
        std::ranges::find(rewards, EnumMaterial::RandomSlimeSSFragment, &RewardsDto::Id) != rewards.end();
    if (!isDrawn) co_return true;
    const NetWait wait;
    const bool areKnown = co_await TowerShardApi::CheckHasRemoteSsTowerShard();
    if (!areKnown) ShowTip("Failed to claim rewards. Please try again.");
    co_return areKnown;
}

}  // namespace kelvrax
