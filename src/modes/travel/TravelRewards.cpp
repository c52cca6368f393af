#include "modes/travel/TravelRewards.h"

#include "battle/results/BattleLoot.h"
#include "data/player/GameInfo.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/player/pass/BattlePass.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "store/AutoBattleCardController.h"

namespace kelvrax {
namespace {

BattleRewardItem Times(const BattleRewardItem& won, int times) {
    BattleRewardItem all;
    if (times < 1) return all;
    all.CoinNum = won.CoinNum * times;
    for (const auto& [material, count] : won.Materials) all.Materials[material] = count * times;
    for (const DRSettingEquipmentQuality* piece : won.Equips)
        all.Equips.insert(all.Equips.end(), static_cast<std::size_t>(times), piece);
    return all;
}

}  // namespace

// The first ticket pays for the run itself. With a card each ticket brings it twice; what is more than the run is
// marked as extra. Today's limits take from the run first.
AutoBattleToClaimDto SaveRealRewards(BattleRewardItem won, int worldId, int ticketCount) {
    CutToDailyLimits(won);
    const int times = ticketCount * (AutoBattleCardController::IsAutoBattleCardValid() ? 2 : 1);
    BattleRewardItem extra = Times(won, times - 1);
    extra.CoinNum += won.CoinNum * MemberDataManager::GameCoinPercent() / 100 * ticketCount;
    CutToDailyLimits(extra);

    AutoBattleToClaimDto toClaim{
        {}, RewardUtil::ToConfigStr(ToRewards(won)), RewardUtil::ToConfigStr(ToRewards(extra))};
    AutoBattleCardDataManager::AddToClaims(toClaim);
    if (!GameInfo::Get().PassRemoteFlag)
        MemberDataManager::AddPassWave(
            ticketCount * static_cast<int>(GetData<DataWorldLevel>().getWorldLevelByWorldId(worldId).size()));
    return toClaim;
}

}  // namespace kelvrax
