// A report that follows an event, while somebody is signed in:
//   const ReportOn<TaskProgressEventArgs> quests("quests", TellCompleted);
#pragma once

#include <map>

#include "engine/app/Events.h"
#include "engine/app/Session.h"
#include "framework/StartStep.h"

namespace kelvrax {

struct ReportEars : engine::Singleton<ReportEars> {
    std::map<std::string, engine::Subscription> heard;  // by what they report
};

template <class E>
class ReportOn {
public:
    ReportOn(const std::string& what, void (*tell)(const E&))
        : begin_(StartTurn::Member, "9 the reports of " + what,
                 [what, tell] { ReportEars::Instance().heard[what] = engine::Events::Subscribe<E>(tell); }) {}

private:
    const StartStep begin_;
};

}  // namespace kelvrax
