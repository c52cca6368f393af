/*
 * Checks the two records kept beside a material's balance: running totals of what came and went,
 * and a dated history for valuable materials. Both are filled by the ordinary calls to
 * MaterialDataManager, and the cases read them back from the database.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/Records.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialHisDataManager.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

namespace {

void SetNow(const char* time) {
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
}

}  // namespace

TEST_CASE("what players gain and spend is summed up, beginning with what they had") {
    using Summaries = Records<&MtInAllDto::Mid>;
    const Player player;
    Records<&MaterialDto::materialId>::Change("4002", [](MaterialDto& keys) { keys.count = 5; });
    Summaries::Change("4002", [](MtInAllDto& old) { old.All = 99; });  // of versions that counted wrongly
    // The first start replaces the wrong 99 by the 5 in stock. The second must keep the totals:
    // after a gain of 2 and a use of 3 they stand at 7 and 3. Two rounds leave 5 + 4 - 6 = 3.
    for (int start = 0; start < 2; ++start) {
        MaterialDataManager::InitMaterial();
        CHECK(Summaries::Find("4002").All == 5 + 2 * start);
        CHECK(Summaries::Find("4002").Used == 3 * start);
        MaterialDataManager::AddMaterialCount(EnumMaterial::GoldKey, 2);
        MaterialDataManager::SubtractMaterialCount(EnumMaterial::GoldKey, 3);
    }
    CHECK(Summaries::Find("4002").Count == 3);
}

TEST_CASE("valuable materials have a history of a week") {
    const Player file;
    SetNow("2024-02-28 23:59:59");
    MaterialDataManager::AddMaterialCount(EnumMaterial::BossTicket, 1);  // not valuable
    MaterialDataManager::AddMaterialCount(4004, 3, {.Source = "chest"});
    SetNow("2024-02-29 00:00:00");
    MaterialDataManager::SubtractMaterialCount(4004, 1, {.Screen = "home"});
    // Exactly a week after the second entry, which therefore stays; the first is one second older
    // and goes. The 29 February in between has to be counted.
    SetNow("2024-03-07 00:00:00");
    MaterialHisDataManager::RemoveOld();
    const auto entries = DBComponent::FindAll<MaterialHisDto>();
    REQUIRE(entries.size() == 1);
    CHECK(entries[0].ChangedCount == -1);
    CHECK(entries[0].TotalCount == 2);
    CHECK(entries[0].UpdateSec == 20240229000000);
    CHECK(entries[0].Screen == "home");
}
