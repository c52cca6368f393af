/*
 * Sends gacha_action on two occasions: the summon page calls it directly after an answered draw,
 * and a listener sends it when a Christmas quest is completed. Both reports carry totalDraws,
 * which the draw sets and the quest report only reads. A draw also goes to SystemReports, with its
 * pool and the tickets paid.
 */
#include "events/summon/SummonReports.h"

#include "data/player/analytics/ReportOn.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/tasks/QuestReports.h"

namespace kelvrax {
namespace {

// A quest completed before the first draw since the start is therefore reported with 0.
int totalDraws = 0;  // of its event, as of the last draw since the start

std::string DatesOf(const SummonEvent& event) {
    const EventBaseDto* config = event.Config();
    // Without a config the report still goes out, with empty dates.
    return config ? ReportText::Dates(config->startTime, config->endTime) : "";
}

void ReportQuest(const TaskProgressEventArgs& progress) {
    const SummonEvent& event = SummonEvent::Christmas;
    const DRSettingTask* quest = QuestReports::Completed(progress, {event.code});
    // Progress that completes no quest of this event ends here without a report.
    if (!quest) return;
    ReportEvent("gacha_action",
                {{"action", "quest_complete"},
                 {"name", "christmas"},
                 {"quest_id", fmt::format("{}_{}", ReportText::Name(quest->TaskEnumName), quest->TaskCondition)},
                 {"total_draws", totalDraws},
                 {"draws_balance", 0},
                 {"rewards", MaterialDataManager::GetRewardStr(RewardUtil::Read(quest->TaskReward))},
                 {"start_end_date", DatesOf(event)}});
}

const ReportOn<TaskProgressEventArgs> quests("Christmas quests", ReportQuest);

}  // namespace

void SummonReports::gacha_action(const SummonEvent& event, int count, const std::vector<RewardsDto>& prizes) {
    totalDraws = event.Data().drawCount;
    // The number is part of the action's name: ten draws are reported as draw_10.
    ReportEvent("gacha_action", {{"action", fmt::format("draw_{}", count)},
                                 {"name", ReportText::Lower(event.type)},
                                 {"quest_id", ""},
                                 {"total_draws", totalDraws},
                                 {"draws_balance", 0},
                                 {"rewards", MaterialDataManager::GetRewardStr(prizes)},
                                 {"start_end_date", DatesOf(event)}});
    // The count serves twice, as the number of draws and as the tickets paid, since a draw costs
    // one.
    SystemReports::Draw(ReportText::Lower(event.type) + "_pool", count, SystemReports::Paid({{event.ticket, count}}),
                        prizes);
}

}  // namespace kelvrax
