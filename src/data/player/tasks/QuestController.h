// Lists of quests: of the day and of the week, whose rewards bring points that open boxes, and those of events:
//   const QuestList quests{.category = "GalaIsland", .run = "gift.55"};
//   for (const QuestDto& quest : QuestController::Find(quests)) …
//   ShowRewards(QuestController::ClaimAll(quests));
// When they count is said by a QuestGate. Looking at them changes nothing.
#pragma once

#include <string>
#include <vector>

#include "data/player/AppMetricaDataDto.h"
#include "data/player/rewards/RewardsDto.h"
#include "data/tables/rows/TaskRows.h"

namespace kelvrax {

enum class QuestPeriod { Day, Week };

struct QuestList {
    std::string category;           // in SettingTask
    std::string run = {};           // the event that it belongs to; without one it is always there
    int day = 0;                    // of a list that offers other quests each day; 0: all of them
    AppMetricaDataDto source = {};  // what reports name it by; none: its category
    std::string code = "quest";     // the server knows a reward by it, the quest and the run
};
inline const QuestList Achievements{.category = "Achievement",
                                    .source = {"get", "home_window", "achievement", "", "material"}};

// One line of a list, also of one that the server counts.
struct QuestDto {
    int TaskId = 0;
    std::string TaskName;  // a term behind "Home/"
    std::string TaskEnum;  // what it counts
    std::int64_t NowCondition = 0, TotalCondition = 0;
    std::vector<kelvrax::RewardsDto> RewardsDtos;
    bool ReceiveType = false;   // its reward is taken
    std::string GoNowCategory;  // the page where it is done
    int AchieveIndex = 0;       // which step, where quests of one kind follow each other

    bool IsDone() const { return NowCondition >= TotalCondition; }
    bool CanClaim() const { return !ReceiveType && IsDone(); }
};
using GalaActivityTaskDto = QuestDto;

struct ActiveBoxDto {
    const DRSettingActiveBox* Row = nullptr;
    std::vector<RewardsDto> RewardsDtos;
    bool HasClaimed = false, CanClaim = false;
};

class QuestController {
public:
    // First those whose reward waits, last those where it is taken.
    static std::vector<QuestDto> Find(const QuestList& list);
    static bool HasReward(const QuestList& list);
    static std::vector<RewardsDto> ClaimAll(const QuestList& list);  // all that are done; what was given

    static std::vector<QuestDto> FindQuests(QuestPeriod period);
    static std::vector<ActiveBoxDto> FindBoxes(QuestPeriod period);
    static int Points(QuestPeriod period);
    static bool HasReward(QuestPeriod period);

    // What was given; none: it isn't done yet, or was taken before.
    static std::vector<RewardsDto> Claim(QuestPeriod period, int taskId);
    static std::vector<RewardsDto> OpenBox(QuestPeriod period, int boxId);

    // Once done, a quest of the day or week counts no further.
    static bool Rests(QuestPeriod period, const std::string& taskEnumName);
};

// Something to take on any of the pages.
bool HasQuestReward();

}  // namespace kelvrax
