/*
 * Feeds JSON lists of table cells to RemoteConfigDataManager in a fresh save folder and reads the
 * stored table back as one string. Each update works on what the one before it left in the
 * database, so the steps can't be reordered. The same database then takes an AB group, which is
 * looked up by type and deleted.
 */
#include "data/tables/RemoteConfigDataManager.h"

#include <doctest/doctest.h>

#include "TemporaryFolder.h"
#include "engine/base/SaveFolder.h"
#include "engine/record/Json.h"
#include "framework/storage/DBComponent.h"

using namespace kelvrax;

namespace {

// The row goes in bare, as a JSON number, while the value is quoted and arrives as text.
std::string Cell(const std::string& row, const std::string& value) {
    return R"({"table_name":"Store","column_name":"Num","row_id":)" + row + R"(,"param_value":")" + value + R"("})";
}

std::string Stored() {
    std::string out;
    for (const auto& cell : RemoteConfigDataManager::GetRemoteConfigTable()) {
        out += std::to_string(cell._id) + ":" + std::to_string(cell.RowId) + "=" + cell.ParamValue + "(" +
               cell.ExperimentName + ") ";
    }
    return out;
}

}  // namespace

TEST_CASE("a fetched configuration replaces what is stored of the same cell, whole or not at all") {
    const TemporaryFolder folder;
    engine::SaveFolder::Set(folder.Path());
    DBComponent::Init("player");
    const auto update = [](const std::string& value) {
        // The cells come out labelled Shop_b, the value under experiment_name_Shop. Old has an
        // empty payload and must add nothing.
        RemoteConfigDataManager::UpdateRemoteConfigTableDto({{"experiment_name_Shop", "Shop_b"}},
                                                            {{"Shop", {{"Shop_1", value}}}, {"Old", {{"Old_1", ""}}}});
    };
    // Row 1 comes twice in one payload: the later 7 wins over 5, yet the cell keeps its _id and
    // its place.
    update("[" + Cell("1", "5") + "," + Cell("2", "6") + "," + Cell("1", "7") + "]");
    CHECK(Stored() == "1:1=7(Shop_b) 2:2=6(Shop_b) ");
    update("[" + Cell("1", "8") + "]");
    CHECK(Stored() == "1:1=8(Shop_b) 2:2=6(Shop_b) ");
    // The list before the comma would parse by itself, but the text after it spoils the whole
    // payload, so row 3 isn't stored either.
    update("[" + Cell("3", "9") + "], no JSON");
    CHECK(Stored() == "1:1=8(Shop_b) 2:2=6(Shop_b) ");

    AbGroupDto group;
    group.Key = "Shop";
    RemoteConfigDataManager::AddAbGroupDto(group);
    // The group's type was left at its default, which has to list it under RemoteConfig and not
    // under Ad.
    CHECK(RemoteConfigDataManager::GetAllAbGroupDto(AbGroupType::Ad).empty());
    REQUIRE(RemoteConfigDataManager::GetAllAbGroupDto(AbGroupType::RemoteConfig).size() == 1);
    RemoteConfigDataManager::DeleteAbGroupDto(RemoteConfigDataManager::GetAllAbGroupDto(AbGroupType::RemoteConfig)[0]);
    CHECK(RemoteConfigDataManager::GetAllAbGroupDto(AbGroupType::RemoteConfig).empty());
    DBComponent::Close();
}
