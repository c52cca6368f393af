/*
 * Checks raising the level of an equipment part, by one step or as far as possible, and giving
 * back what it has cost. CostOf adds up prices from the table and Give hands over just that much,
 * so the level reached and the balance left show whether the right rows were charged. The level
 * belongs to the part, so pieces of different quality share it, though they allow different
 * heights.
 */
#include "data/player/equipment/EquipLevels.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/EnumMaterial.h"
#include "data/player/MemberCoins.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/Wallet.h"
#include "data/tables/equipment/DataSettingEquipLv.h"
#include "engine/app/Events.h"
#include "framework/events/TaskRenewEventArgs.h"

using namespace kelvrax;

namespace {

struct Cost {
    std::int64_t ingots = 0, coins = 0;
};

// Covers the steps from one level up to another, without the row of the last: from 1 to 5 takes
// rows 1 to 4.
Cost CostOf(int qualityId, int from, int to) {
    Cost cost;
    for (int level = from; level < to; ++level) {
        const auto* row = GetData<DataSettingEquipLv>().FindSettingEquipmentLvDto(level, qualityId);
        cost.ingots += row->NewMaterialNum;
        cost.coins += row->NewCoin;
    }
    return cost;
}

void Give(const Cost& cost) {
    MaterialDataManager::AddMaterialCount(EnumMaterial::WQMaterial, cost.ingots);
    MemberDataManager::AddMemberCoin(cost.coins);
}

}  // namespace

TEST_CASE("a part rises as far as the player can pay and the piece allows, and gives back what it has cost") {
    const Player player;
    MaterialDataManager::InitMaterial();
    const auto rare = MemberEquipDto::Sample(1011103), common = MemberEquipDto::Sample(1011101);
    CHECK(EquipLevels::Upgradation(*rare) == 0);
    CHECK_FALSE(EquipLevels::CanEquipLevel(1, rare->EquipmentQualityId));

    Give(CostOf(rare->EquipmentQualityId, 1, 5));
    CHECK(EquipLevels::CanEquipLevel(1, rare->EquipmentQualityId));
    // The result is the new level, and 0 means that nothing was raised.
    CHECK(EquipLevels::Upgradation(*rare) == 2);
    CHECK(EquipLevels::OneClickupgradation(*rare) == 5);
    CHECK(EquipLevels::OneClickupgradation(*rare) == 0);
    CHECK(Wallet::Balance(EnumMaterial::gold) == 0);
    CHECK(Wallet::Balance(EnumMaterial::WQMaterial) == 0);

    Give(CostOf(rare->EquipmentQualityId, 5, 40));
    // One of each is left over, which shows below that the steps took the exact price and that
    // refused calls cost nothing.
    Give({1, 1});
    CHECK(EquipLevels::OneClickupgradation(*rare) == 40);  // its last one
    CHECK(EquipLevels::Upgradation(*rare) == 0);
    CHECK(EquipLevels::Upgradation(*common) == 0);  // shows level 20, and must not throw the part back to 21
    CHECK(EquipController::GetEquipPartevelByQuality(11, rare->EquipmentQualityId) == 40);
    CHECK(Wallet::Balance(EnumMaterial::gold) == 1);

    // The steps 1 to 5 and 5 to 40 were paid separately, and together they make up this one sum.
    const Cost all = CostOf(rare->EquipmentQualityId, 1, 40);
    // Delivers the events still waiting from the upgrades before anybody counts them. The second
    // Dispatch then brings just those of the refund, which must not pass for progress in tasks.
    engine::Events::Dispatch();
    int earned = 0;
    const auto progress = engine::Events::Subscribe<TaskRenewEventArgs>([&](const auto&) { ++earned; });
    CHECK(EquipLevels::ReduceLevel(11).size() == 2);
    CHECK(EquipController::GetEquipPartevelByQuality(11, rare->EquipmentQualityId) == 1);
    CHECK(Wallet::Balance(EnumMaterial::gold) == 1 + all.coins);
    CHECK(Wallet::Balance(EnumMaterial::WQMaterial) == 1 + all.ingots);
    CHECK(EquipLevels::ReduceLevel(11).empty());
    engine::Events::Dispatch();
    CHECK(earned == 0);
}
