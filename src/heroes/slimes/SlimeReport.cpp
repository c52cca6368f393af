/*
 * Sends one slime_action event, joining what the caller tells about the action with the health and
 * attack that the tables give for the slime's level.
 */
#include "heroes/slimes/SlimeReport.h"

#include "data/tables/heroes/DataTower.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {

// Level, stars, health and attack all follow the record passed in, so the moment at which the
// caller takes it decides whether they are from before or after the action.
void ReportSlime(const TowerDataDto& slime, const SlimeReport& report) {
    const DataTower& towers = GetData<DataTower>();
    const TowerLevelData& level = towers.GetTowerLevelData(slime.TowerId, slime.CurrentLevel);
    const std::string& name = towers.GetTowerData(slime.TowerId)->NameId;
    ReportEvent("slime_action", {{"action", report.action},
                                 {"slime_id", StringUtility::CamelCaseSpaceToSnakeCase(name)},
                                 {"slime_lvl", slime.CurrentLevel},
                                 {"slime_lvl_before", ""},
                                 {"slime_quality", report.quality},
                                 {"value_type", report.paidWith},
                                 {"value", report.paid},
                                 {"slime_hp", level.HP},
                                 {"slime_atk", level.ATK},
                                 {"slime_stars", slime.Stars()}});
}

}  // namespace kelvrax
