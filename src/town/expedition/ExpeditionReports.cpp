/*
 * Builds the events that tell the statistics when an expedition leaves, when it comes home and
 * when the chest is opened. The first two share About(), which needs the row of the task's
 * quality; without it nothing is sent. Call them once the task has its team and, for the finish,
 * its SuccessType, as both are read from the task.
 */
#include "town/expedition/ExpeditionReports.h"

#include "data/player/analytics/ReportText.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/materials/MaterialDataManager.h"
#include "town/errands/Errands.h"
#include "town/expedition/DataSlimeExpedition.h"

namespace kelvrax::ExpeditionReports {
namespace {

// The level is the player's at the time of the report. The duration is the one in the table,
// without what a privilege takes off.
Parameters About(const SlimeExpeditionTaskDto& task, const DRSlimeExpeditionTaskQuality& quality) {
    return {{"rarity", ReportText::Name(quality.TaskQuality)},
            {"expedition_lvl", SlimeExpeditionInfo.Get().ExpeditionLevel},
            {"duration", quality.TimeConsuming},
            {"slime_id", ReportText::Slimes(ReadIds(task.SelectedSlimes))},
            {"expedition_id", task.TaskLevelId}};
}

const DRSlimeExpeditionTaskQuality* QualityOf(const SlimeExpeditionTaskDto& task) {
    // Level 0 gives null, and so does a task that has no row; the events below are then left out.
    if (SlimeExpeditionInfo.Get().ExpeditionLevel == 0) return nullptr;
    return GetData<DataSlimeExpedition>().GetSlimeExpeditionTaskQualityDataByTaskId(task.TaskLevelId);
}

std::string ResultOf(int successType) {
    // Types count from 1 and the names from 0, so 2 gives "great_success". Any other type is sent
    // as its number.
    static constexpr const char* names[] = {"success", "great_success", "super_success"};
    return successType >= 1 && successType <= 3 ? names[successType - 1] : std::to_string(successType);
}

}  // namespace

void expedition_start(const SlimeExpeditionTaskDto& task) {
    if (const auto* quality = QualityOf(task)) ReportEvent("expedition_start", About(task, *quality));
}

void expedition_finish(const SlimeExpeditionTaskDto& task, const std::vector<RewardsDto>& rewards) {
    if (const auto* quality = QualityOf(task))
        ReportEvent("expedition_finish",
                    About(task, *quality) + Parameters{{"result", ResultOf(task.SuccessType)},
                                                       {"rewards", MaterialDataManager::GetRewardStr(rewards)}});
}

void chest_action(int maps, const std::vector<RewardsDto>& rewards) {
    ReportEvent("chest_action", {{"action", "open"},
                                 {"chest_id", "expedition_map_chest"},
                                 {"chest_type", "other"},
                                 {"open_type", "expedition_map"},
                                 {"value", maps},
                                 {"reward", MaterialDataManager::GetRewardStr(rewards)},
                                 {"source", "slime_expedition"}});
    // Counted as a single draw below 10 maps, and as ten draws from 10 on, however many maps there
    // were.
    SystemReports::Draw("expedition_map_chest", maps < 10 ? 1 : 10,
                        SystemReports::Paid({{EnumMaterial::ExpeditionMap, maps}}), rewards);
}

}  // namespace kelvrax::ExpeditionReports
