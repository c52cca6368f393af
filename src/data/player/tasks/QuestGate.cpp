/*
 * Answers whether a quest category counts now and in which period. Gates enter themselves in a
 * shared map by category when constructed and leave it when destroyed; Of and OfKind look them up
 * there and ask Now, which derives the answer from the run, the day limit and the gate's own
 * condition.
 */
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

QuestGate::QuestGate(std::string category, std::string run, Renewal renewal, int days, std::function<bool()> counts)
    : category_(std::move(category)), run_(std::move(run)), renewal_(renewal), days_(days), counts_(std::move(counts)) {
    Gates()[category_] = this;
}
QuestGate::QuestGate(std::string category, std::function<bool()> counts)
    : category_(std::move(category)), renewal_(EachRun), counts_(std::move(counts)) {
    Gates()[category_] = this;
}
QuestGate::~QuestGate() {
    Gates().erase(category_);
}

// Where quests rest, their last day goes on: what was done then can still be taken.
QuestGate::State QuestGate::Now() const {
    const bool counts = !counts_ || counts_();
    if (run_.empty()) return {counts, "", ""};
    const EventRun run = Runs::Find(run_);
    std::int64_t end = run.Now() == EventRun::Late ? run.phases.front().end : INT64_MAX;
    // The earlier end wins: with days_ 3 counting stops 3 days after the start, even if the run
    // goes on.
    if (days_ > 0) end = std::min(end, run.start + days_ * std::int64_t{86'400'000});
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    State state{counts && run.IsOn() && now < end, run.id, run.id};
    if (renewal_ == EachRun || !run.IsOn()) return state;
    // After the end this stays at its last millisecond, so the period keeps the last day's date;
    // end itself may already be the next day.
    const DateTime day{std::chrono::milliseconds(std::min(now, end - 1))};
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
        // Skips neighbouring rows of one category, which would give the same answer.
        if (last && *last == quest->TaskCategory) continue;
        last = &quest->TaskCategory;
        state = Of(*last);
        if (state.counts) break;
    }
    return state;
}

}  // namespace kelvrax
