#include "data/player/events/EventRun.h"

#include <algorithm>
#include <cstdlib>

#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

constexpr std::int64_t DayLength = 86'400'000;  // ms

std::vector<const RunSource*>& Sources() {
    static std::vector<const RunSource*> all;
    return all;
}

// Phases can share a name, like the days of a war: who was away in between finds the same one, but later.
std::string Known(const EventRun& run) {
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    const auto ended = std::ranges::count_if(run.phases, [now](const auto& phase) { return phase.end <= now; });
    return fmt::format("{} {} {}", run.id, run.Now(), ended);
}

const bool ticking = PlayerWork::Add([waited = 0.0f](engine::FrameTime frame) mutable {
    constexpr float Second = 1;
    if ((waited += frame.real) < Second) return;
    waited = 0;
    Runs::Instance().Update();
});

}  // namespace

EventRun EventRun::Of(std::string id, std::int64_t start, std::int64_t end, std::int64_t late) {
    EventRun run{std::move(id), start, {{Open, end}}};
    if (late > 0) run.phases.push_back({Late, end + late});
    return run;
}

std::string_view EventRun::Now() const {
    if (phases.empty()) return Unknown;
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    if (now < start) return Before;
    const auto phase = std::ranges::find_if(phases, [now](const Phase& each) { return now < each.end; });
    return phase == phases.end() ? Over : phase->name;
}

std::int64_t EventRun::EndsAt() const {
    if (phases.empty()) return 0;
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    if (now < start) return start;
    const auto phase = std::ranges::find_if(phases, [now](const Phase& each) { return now < each.end; });
    return phase == phases.end() ? phases.back().end : phase->end;
}

int EventRun::Day() const {
    const std::int64_t since = ServerTimeComponent::GetMillisecondTimestamp() - start;
    return phases.empty() || since < 0 ? 0 : static_cast<int>(since / DayLength) + 1;
}

int EventRun::Days() const {
    return phases.empty() ? 0 : static_cast<int>((phases.back().end - start + DayLength - 1) / DayLength);
}

bool EventRun::IsOn() const {
    const std::string_view now = Now();
    return now != Unknown && now != Before && now != Over;
}

RunSource::RunSource(std::string name, One find, Ask ask)
    : name_(std::move(name)), one_(std::move(find)), ask_(std::move(ask)) {
    Sources().push_back(this);
}
RunSource::RunSource(std::string name, Many find, Ask ask)
    : name_(std::move(name)), many_(std::move(find)), ask_(std::move(ask)) {
    Sources().push_back(this);
}
RunSource::~RunSource() {
    std::erase(Sources(), this);
}

const RunSource* Runs::SourceOf(std::string_view name) {
    const std::string_view family = name.substr(0, name.find('.'));
    const auto found = std::ranges::find_if(Sources(), [&](const RunSource* source) {
        return source->one_ ? source->name_ == name : source->name_ == family && family.size() < name.size();
    });
    return found == Sources().end() ? nullptr : *found;
}

EventRun Runs::Ask(const RunSource* source, std::string_view name) {
    if (!source) return {};
    if (source->one_) return source->one_();
    return source->many_(std::atoi(std::string(name.substr(name.find('.') + 1)).c_str()));
}

EventRun Runs::Find(std::string_view name) {
    EventRun run = Ask(SourceOf(name), name);
    auto& watched = Instance().watched_;
    if (!watched.contains(name)) watched.emplace(name, Watched{Known(run)});
    return run;
}

// The game's clock is a little behind the server's, so the server knows what comes next.
void Runs::Update() {
    std::map<const RunSource*, std::vector<std::string>> changed;
    for (auto& [name, watched] : watched_) {
        const RunSource* source = SourceOf(name);
        if (watched.asking || Known(Ask(source, name)) == watched.known) continue;
        watched.asking = true;
        changed[source].push_back(name);
    }
    for (auto& [source, names] : changed) routines_.Start(Renew(source, std::move(names)));
}

engine::Task<> Runs::Renew(const RunSource* source, std::vector<std::string> names) {
    try {
        if (source && source->ask_) co_await source->ask_();
    } catch (const std::exception& error) {
        engine::Log::Warning("The server doesn't say how the events go on: {}", error.what());
    }
    for (const std::string& name : names) {
        watched_[name] = {Known(Ask(source, name))};
        engine::Fire(RunEventArgs{name});
    }
}

}  // namespace kelvrax
