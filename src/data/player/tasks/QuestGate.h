// Says when quests of a list count, and when they begin anew. Those without a gate count always, and for ever.
//   const QuestGate gala("GalaIsland", "gift.55", QuestGate::EachDay);          while that event is open
//   const QuestGate carnival("CarnivalY1W1", [] { return IsFirstWeek(); });
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "data/player/events/EventRun.h"

namespace kelvrax {

class QuestGate {
public:
    enum Renewal { EachRun, EachDay };

    // days: so many have quests, and then it rests; 0: all of them. counts: only while that is true, too.
    QuestGate(std::string category, std::string run, Renewal renewal = EachRun, int days = 0,
              std::function<bool()> counts = {});
    QuestGate(std::string category, std::function<bool()> counts);
    ~QuestGate();
    QuestGate(const QuestGate&) = delete;
    QuestGate& operator=(const QuestGate&) = delete;

    struct State {
        bool counts = true;
        std::string period;  // what is counted or taken in one says nothing in another
        std::string run;

        const std::string& PeriodOf(std::string_view taskEnumName) const {
            return CountsDays(taskEnumName) ? run : period;
        }
    };
    // Days with a login add up through the whole run.
    static bool CountsDays(std::string_view taskEnumName) { return taskEnumName.ends_with("LoginDays"); }
    static State Of(const std::string& category);
    static State OfKind(const std::string& taskEnumName);  // of the list of this kind that counts, if any does

private:
    State Now() const;

    const std::string category_, run_;
    const Renewal renewal_;
    const int days_ = 0;
    const std::function<bool()> counts_;
};

}  // namespace kelvrax
