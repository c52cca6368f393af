#include "data/player/tasks/QuestGate.h"

#include <algorithm>

#include "data/tables/tasks/DataSettingTask.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

std::map<std::string, const QuestGate*>& Gates() {
    static std::map<std::string, const QuestGate*> all;
    return all;
}

}  // namespace

QuestGate::QuestGate(std::string category, std::string run, Renewal renewal)
    : category_(std::move(category)), run_(std::move(run)), renewal_(renewal) {
    Gates()[category_] = this;
}
QuestGate::QuestGate(std::string category, std::function<bool()> counts)
    : category_(std::move(category)), renewal_(EachRun), counts_(std::move(counts)) {
    Gates()[category_] = this;
}
QuestGate::~QuestGate() {
    Gates().erase(category_);
}

// While an event closes late, its last day goes on: what was done then can still be taken.
QuestGate::State QuestGate::Now() const {
    if (counts_) return {counts_(), ""};
    const EventRun run = Runs::Find(run_);
    const std::string_view now = run.Now();
    State state{now != EventRun::Late && run.IsOn(), run.id};
    if (renewal_ == EachRun || !run.IsOn()) return state;
    const std::int64_t moment = std::min(ServerTimeComponent::GetMillisecondTimestamp(),
                                         now == EventRun::Late ? run.phases.front().end - 1 : INT64_MAX);
    const DateTime day{std::chrono::milliseconds(moment)};
    state.period += "." + std::to_string(DateTimeUtility::GetUtcYearMonthDay(day));
    return state;
}

QuestGate::State QuestGate::Of(const std::string& category) {
    const auto gate = Gates().find(category);
    return gate == Gates().end() ? State{} : gate->second->Now();
}

QuestGate::State QuestGate::OfKind(const std::string& taskEnumName) {
    State state;
    const std::string* last = nullptr;
    for (const DRSettingTask* quest : GetData<DataSettingTask>().FindAllTaskByEnumName(taskEnumName)) {
        if (last && *last == quest->TaskCategory) continue;
        last = &quest->TaskCategory;
        state = Of(*last);
        if (state.counts) break;
    }
    return state;
}

}  // namespace kelvrax
