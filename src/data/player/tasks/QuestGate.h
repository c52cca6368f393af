// Says when quests of a list count, and when they begin anew. Those without a gate count always, and for ever.
//   const QuestGate golf("Golf", "golf", QuestGate::EachDay);          while that event is open
//   const QuestGate carnival("CarnivalY1W1", [] { return IsFirstWeek(); });
#pragma once

#include <functional>
#include <string>

#include "data/player/events/EventRun.h"

namespace kelvrax {

class QuestGate {
public:
    enum Renewal { EachRun, EachDay };

    QuestGate(std::string category, std::string run, Renewal renewal = EachRun);
    QuestGate(std::string category, std::function<bool()> counts);
    ~QuestGate();
    QuestGate(const QuestGate&) = delete;
    QuestGate& operator=(const QuestGate&) = delete;

    struct State {
        bool counts = true;
        std::string period;  // what is counted or taken in one says nothing in another
    };
    static State Of(const std::string& category);
    static State OfKind(const std::string& taskEnumName);  // of the list of this kind that counts, if any does

private:
    State Now() const;

    const std::string category_, run_;
    const Renewal renewal_;
    const std::function<bool()> counts_;
};

}  // namespace kelvrax
