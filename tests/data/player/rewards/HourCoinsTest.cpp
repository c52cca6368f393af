/*
 * Checks that items worth some time of income turn into coins at the player's current hourly rate,
 * and that this rate grows with progress in the worlds. The item is what is shown and refunded,
 * while the purse receives the coins.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/BaseCoinCount.h"
#include "data/player/MemberCoins.h"
#include "data/player/Worlds.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/HourCoinController.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/GameTables.h"
#include "data/tables/worlds/DataWorldLevel.h"

using namespace kelvrax;
using namespace kelvrax::EnumMaterial;

TEST_CASE("hours of income are paid out as coins, and a refund takes the same amount") {
    const Player file;
    // A new player earns 3000 an hour, so 12 minutes are worth 600 and 30 hours 90000.
    const std::pair<int, int> hours[] = {{HourCoin12m, 600},  {HourCoin30m, 1500}, {HourCoin1h, 3000},
                                         {HourCoin2h, 6000},  {HourCoin3h, 9000},  {HourCoin10h, 30000},
                                         {HourCoin30h, 90000}};
    for (const auto& [material, coins] : hours) {
        CAPTURE(material);
        const std::string text = fmt::format("{}&2&Material", material);
        const auto shown = RewardUtil::ReviceReward(text, {});
        CHECK(RewardUtil::ToConfigStr(shown) == text);
        CHECK(HourCoinController::GetHourCoin(shown.at(0)).GetCount() == 2 * coins);
        CHECK(MemberDataManager::GetMemberCoin() == 2 * coins);
        CHECK(MaterialDataManager::GetMaterialCount(material) == 0);
        // The refund gets the items as shown and has to work out their coins again. The purse must
        // be back at 0, or the exact check in the next round fails.
        RewardUtil::ReduceReward(shown, {});
        CHECK(MemberDataManager::GetMemberCoin() == 0);
    }
    // One minute is worth 39 and not 3000 / 60 = 50, so its value can't be worked out from the
    // hourly rate.
    CHECK(HourCoinController::getHourCoinCountByItemId(HourCoin1m) == 39);
    CHECK(HourCoinController::getHourCoinCountByItemId(GoldKey) == 0);
    // 2,000,000 * 3000 = 6,000,000,000, which no longer fits into 32 bits.
    RewardUtil::ReviceReward("1007&2000000", {});
    CHECK(MemberDataManager::GetMemberCoin() == 6000000000);
    RewardUtil::ReviceReward("1011&2", {});  // these are kept
    CHECK(MaterialDataManager::GetMaterialCount(HourCoin100h) == 2);
    CHECK(MemberDataManager::GetMemberCoin() == 6000000000);
}

TEST_CASE("income grows with the waves, and moving on to the next world costs none of it") {
    const Player file;
    CHECK(MemberDataManager::getBaseCoinCount() == 3000);
    const int last = GetData<DataWorldLevel>().GetMaxWave(12);
    MemberDataManager::UnLockWorld(12);
    MemberDataManager::SetMaxMave(12, last / 2);
    const int half = MemberDataManager::getBaseCoinCount();
    MemberDataManager::SetMaxMave(12, last);
    const int whole = MemberDataManager::getBaseCoinCount();
    CHECK(half > 3000);
    CHECK(whole > half);
    MemberDataManager::UnLockWorld(13);
    CHECK(MemberDataManager::getBaseCoinCount() == whole);
}
