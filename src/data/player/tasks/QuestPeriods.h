// The quests of the day and of the week begin anew with each.
#pragma once

#include "data/player/Records.h"
#include "engine/app/Session.h"

namespace kelvrax {

struct WeeklyQuestLoopInfo : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_WeeklyQuestLoopInfo";
    std::int32_t WeeklyTaskLoopIndex = 0;
    std::int32_t WorldId = 0, Wave = 0;  // how far the player was when it began
    FIELDS_AFTER(StoredRecord, WeeklyTaskLoopIndex, WorldId, Wave)
};

// One for each box of the week that was opened.
struct WeeklyQuestBoxRevices : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_WeeklyQuestBoxRevices";
    std::int32_t ActiveBoxRevice = 0, Status = 0;
    std::string ReviceTime;
    std::int32_t Activation = 0;  // what it took
    FIELDS_AFTER(StoredRecord, ActiveBoxRevice, Status, ReviceTime, Activation)
};

class QuestPeriods : public engine::Singleton<QuestPeriods> {
public:
    static constexpr int Weeks = 18;  // the gift activity whose turns they are; it begins on the player's first day

    // True once for each; the quests that it brings begin anew then. A clock that was set back begins nothing.
    bool BeginDay();
    bool BeginWeek(int loopCount);
    // Weeks used to begin on Mondays, and were numbered by them. Who played then keeps such weeks, and what they hold.
    static void KeepMondays();

    static std::vector<int> OpenedBoxes();  // of the week, by what they took: the next version may have other ids
    static void OpenBox(int box, int activation);
};

}  // namespace kelvrax
