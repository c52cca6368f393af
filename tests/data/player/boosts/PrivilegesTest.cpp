/*
 * Checks how privileges from a guild, from blessing wheels and from the super monthly card add up
 * and when they stop counting. PrivilegeControl is asked anew after each change of level, clock or
 * card, and its answer has to follow without a further call to refresh it.
 */
#include "data/player/boosts/Privileges.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/boosts/PrivilegeSource.h"
#include "data/player/offers/MonthlyCards.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;
using enum PrivilegeType;

TEST_CASE("privileges count as long as their source says so, and all of a kind together") {
    const Player player;
    CHECK(PrivilegeControl::GetEffectivePrivilegeValueByType(OfflineChestTime) == 0);
    // The condition below holds a reference to level, so level is declared before guild and
    // outlives it. Raising it to 10 later is enough to bring in further rows, and the value goes
    // from 60 to 120.
    int level = 4;
    const PrivilegeSource guild("GuildPrivilege", [&](const DRSettingPrivilege& row) {
        return std::atoi(row.EffectiveCondition.c_str()) <= level;
    });
    CHECK(PrivilegeControl::GetEffectivePrivilegeValueByType(OfflineChestTime) == 60);
    CHECK(PrivilegeControl::GetDiscount(GuildShopDiscount) == 0.9);
    // Without a privilege of the kind a discount is the factor 1, which leaves a price as it is,
    // whereas values start from 0.
    CHECK(PrivilegeControl::GetDiscount(DailyShopDiscount) == 1);
    CHECK(PrivilegeControl::GetAdditionalAttributes().empty());
    level = 10;
    CHECK(PrivilegeControl::GetEffectivePrivilegeValueByType(OfflineChestTime) == 120);
    CHECK(PrivilegeControl::GetAdditionalAttributes().at(0).talentId == 1004);
}

TEST_CASE("a wheel's blessing ends with the server's day, and each wheel has one") {
    const Player player;
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-01 23:00:00"));
    const auto wheel = GetData<DataPrivilege>().GetAllConfigDatasBySource("AnniversaryBlessWheel");
    const auto other = GetData<DataPrivilege>().GetAllConfigDatasBySource("ChristmasBlessWheel");
    Blessings::Set(*wheel.at(1));
    // Replaces the blessing set just before for the same wheel, while the other wheel keeps its
    // own beside it.
    Blessings::Set(*wheel.at(0));
    Blessings::Set(*other.at(0));
    CHECK(PrivilegeControl::GetEffectivePrivilegeRateByType(GameGoldDropRate) == doctest::Approx(0.3f));
    CHECK_FALSE(PrivilegeControl::Has(GameMaterialDropRate));
    // Just one hour has passed since the blessings were set: the change of date ends them, not a
    // span of 24 hours.
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-02 00:00:00"));
    CHECK_FALSE(PrivilegeControl::Has(GameGoldDropRate));
}

TEST_CASE("the super monthly card makes expeditions better as long as it runs") {
    const Player player;
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-01 23:00:00"));
    CHECK_FALSE(PrivilegeControl::Has(ExpeditionTaskNum));
    MemberDataManager::SetMonthlyCardEventOrder(61);
    CHECK(PrivilegeControl::GetEffectivePrivilegeValueByType(ExpeditionTaskNum) == 2);
}
