/*
 * Turns what happens to buildings into statistics events, with names looked up in the town's
 * table.
 */
#include "town/TownReports.h"

#include "data/player/analytics/ReportText.h"
#include "data/player/analytics/SystemReports.h"
#include "data/tables/town/DataSlimeTown.h"

namespace kelvrax::TownReports {
namespace {

std::string NameOf(int buildingId) {
    const DRSlimeTown* building = GetData<DataSlimeTown>().GetSlimeTownData(buildingId);
    // A building missing from the table is reported with an empty name instead of failing.
    return StringUtility::CamelCaseToUnderlineSnakeCase(building ? building->Name : "");
}

}  // namespace

void Village(int buildingId, const std::string& action, int level) {
    // The level is passed on as given; BuildingForm::Pay gives the level being aimed at, not the
    // present one.
    ReportEvent("village", {{"build_id", fmt::format("building_{}:{}", buildingId, NameOf(buildingId))},
                            {"action", action},
                            {"lvl", level}});
}

void Upgraded(int buildingId, int oldLevel, const std::vector<Price>& cost) {
    // Expects the level from before the upgrade and works out the new one: 2 is reported as 2 and
    // 3. What was paid is appended to the same parameters.
    Statistics::Track("building_upgrade", Parameters{{"building_type", "functional"},
                                                     {"building_id", fmt::format("building_{}", buildingId)},
                                                     {"building_name", NameOf(buildingId)},
                                                     {"old_level", oldLevel},
                                                     {"new_level", oldLevel + 1}} +
                                              SystemReports::Paid(cost));
}

}  // namespace kelvrax::TownReports
