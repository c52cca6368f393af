/*
 * Turns materials that stand for a span of income into gold. The base coin count is taken as one
 * hour's income, and each id has its own factor for it. GetHourCoin rewrites a whole reward with
 * that amount, while the two checks tell callers which ids count as gold and which are paid out at
 * once.
 */
#include "data/player/rewards/HourCoinController.h"

#include <cmath>

#include "data/EnumMaterial.h"
#include "data/player/BaseCoinCount.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/base/Log.h"

namespace kelvrax {

using namespace EnumMaterial;

// Ids of 1, 12 and 30 minutes round for each unit before multiplying, 6 minutes divides the total
// and drops the rest. With an income of 1234, three of 12 minutes give 3 * 247 = 741, three of 6
// minutes give 3702 / 10 = 370.
std::int64_t HourCoinController::getHourCoinCountByItemId(int itemId, std::int64_t count) {
    const std::int64_t hour = MemberDataManager::getBaseCoinCount();
    switch (itemId) {
        case HourCoin1m:
            return count * std::llrint(hour * 0.013);
        case HourCoin6m:
            return count * hour / 10;
        case HourCoin12m:
            return count * std::llrint(hour / 5.0);
        case HourCoin30m:
            return count * std::llrint(hour / 2.0);
        case HourCoin1h:
            return count * hour;
        case HourCoin2h:
            return count * hour * 2;
        case HourCoin3h:
            return count * hour * 3;
        case HourCoin10h:
            return count * hour * 10;
        case HourCoin30h:
            return count * hour * 30;
        case HourCoin100h:
            return count * hour * 100;
        default:
            engine::Log::Warning("未找到相应的小时金币itemId ：{}", itemId);
            return 0;
    }
}

RewardsDto HourCoinController::GetHourCoin(RewardsDto reward) {
    const int material = reward.Id();
    // The range compares enum values, so a new id is only converted if its number lies between
    // these two.
    if (reward.PropCategory != "Material" || material < HourCoin12m || material > HourCoin2h) return reward;
    reward.SetCount(getHourCoinCountByItemId(material, reward.GetCount()));
    reward.PropCode = std::to_string(gold);
    if (const MaterialsData* coin = GetData<DataMaterials>().GetMaterial(gold)) {
        reward.Resources = coin->TaskItemAssesId;
        reward.SequenceNumber = coin->SequenceNumber;
    }
    return reward;
}

bool HourCoinController::CheckIsHourCoin(int material) {
    return material >= HourCoin12m && material <= HourCoin30h;
}

bool HourCoinController::IsPaidOut(const RewardsDto& reward) {
    // HourCoin2h is asked for by itself, so the answer doesn't depend on its number lying in the
    // range.
    return CheckIsHourCoin(reward.Id()) || reward.Id() == HourCoin2h;
}

}  // namespace kelvrax
