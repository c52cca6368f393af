/*
 * Grants rewards at once, then keeps the caller waiting for as long as the material
 * synchronisation runs.
 */
#include "ui/rewards/GrantWithLoading.h"

#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/motion/Waits.h"
#include "ui/dialogs/NetLoading.h"

namespace kelvrax {

engine::Task<std::vector<RewardsDto>> ChangeMaterialWithLoading(std::vector<RewardsDto> rewards,
                                                                AppMetricaDataDto metrica) {
    const auto shown =
        RewardUtil::ReviceReward(std::move(rewards), metrica, RewardUtil::GetUniqCode("gem.ChristmasTask"));
    // Without a running synchronisation the result is returned directly and no cover appears.
    if (!MaterialSync::Instance().IsSynchronizing()) co_return shown;
    // Lives until the coroutine returns, so the cover spans the whole wait.
    const NetWait cover;
    const auto answered = [] { return !MaterialSync::Instance().IsSynchronizing(); };
    co_await engine::Until(answered);
    co_return shown;
}

}  // namespace kelvrax
