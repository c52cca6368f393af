// The quests of the day and of the week. Each brings its reward and points, and points open boxes.
#pragma once

#include <string>
#include <vector>

#include "data/player/rewards/RewardsDto.h"
#include "data/tables/rows/TaskRows.h"

namespace kelvrax {

enum class QuestPeriod { Day, Week };

struct DailyQuestDto {
    const DRSettingTask* Row = nullptr;
    std::int64_t nowCondition = 0;
    bool reviceType = false;  // its reward is taken

    bool CanClaim() const { return !reviceType && nowCondition >= Row->TaskCondition; }
};

struct ActiveBoxDto {
    const DRSettingActiveBox* Row = nullptr;
    std::vector<RewardsDto> RewardsDtos;
    bool HasClaimed = false, CanClaim = false;
};

class QuestController {
public:
    // First those whose reward waits, last those where it is taken. What waits counts no further.
    static std::vector<DailyQuestDto> FindQuests(QuestPeriod period);
    static std::vector<ActiveBoxDto> FindBoxes(QuestPeriod period);
    static int Points(QuestPeriod period);
    static bool HasReward(QuestPeriod period);

    // What was given; none: it isn't done yet, or was taken before.
    static std::vector<RewardsDto> Claim(QuestPeriod period, int taskId);
    static std::vector<RewardsDto> OpenBox(QuestPeriod period, int boxId);
};

// A gift for each of seven days on which the player comes. Missing a day does no harm.
class SignIn {
public:
    static constexpr int Days = 7;

    static int Signed();                    // days of this round
    static bool CanSign();                  // not yet today
    static std::vector<RewardsDto> Sign();  // nothing on the second time of a day
};

// Something to take on any of the pages.
bool HasQuestReward();

}  // namespace kelvrax
