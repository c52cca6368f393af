// Tasks for which slimes are away for hours, until the player has taken their reward. Each kind says where its records
// keep what all of them have:
//   struct TransportErrand {
//       using Task = MiningTransportTaskDto;
//       static constexpr auto State = &Task::taskState;
//       static constexpr auto Day = &Task::startTime;          which day it was made for, as Unix seconds of its begin
//       static constexpr auto SentAt = &Task::dispatchTime;    Unix seconds
//       static constexpr auto Slimes = &Task::selectedSlimeId;
//       static std::int64_t EndsAt(const Task& task) { … }
//       static void Returned(Task& task) { … }                 once, as soon as anybody notices
//   };
//   using Transports = Errands<TransportErrand>;
//   const bool known = BusySlimes::Add("transport", Transports::Slimes);
#pragma once

#include <fmt/ranges.h>

#include <algorithm>
#include <charconv>
#include <chrono>
#include <ranges>
#include <string>

#include "data/player/Collection.h"
#include "data/player/Dots.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {

struct ErrandState {
    enum : std::int32_t { Waiting, Away, Back, Claimed, Dropped };
};

inline std::int64_t ErrandDay() {
    return DateTimeUtility::TotalSecondsLong(ServerTimeComponent::GetServerDate());
}
inline std::int64_t ErrandNow() {
    return DateTimeUtility::TotalSecondsLong(ServerTimeComponent::GetServerTime());
}

inline std::vector<int> ReadIds(std::string_view ids) {  // "101#105"; what is no number is left out
    std::vector<int> read;
    for (const auto part : std::views::split(ids, '#')) {
        const std::string_view text(part.begin(), part.end());
        int id = 0;
        if (std::from_chars(text.data(), text.data() + text.size(), id).ec == std::errc()) read.push_back(id);
    }
    return read;
}

template <class Kind>
class Errands : public ErrandState {
public:
    using Task = typename Kind::Task;

    static const Task* Find(int id) {
        const auto found = Collection<Task>::All().find(id);
        return found == Collection<Task>::All().end() ? nullptr : &found->second;
    }
    static bool IsOut(const Task& task) { return task.*Kind::State == Away || task.*Kind::State == Back; }
    static bool Waits(const Task& task) { return task.*Kind::State == Waiting && task.*Kind::Day == ErrandDay(); }

    // Those of today that wait, and all others whose slimes haven't brought their reward yet.
    static std::vector<Task> Open() {
        std::vector<Task> open;
        for (const auto& [id, task] : Collection<Task>::All())
            if (IsOut(task) || Waits(task)) open.push_back(task);
        return open;
    }
    static std::vector<int> Slimes() {  // that are away, or back with a reward that nobody has taken
        std::vector<int> slimes;
        for (const auto& [id, task] : Collection<Task>::All())
            if (IsOut(task)) std::ranges::copy(ReadIds(task.*Kind::Slimes), std::back_inserter(slimes));
        return slimes;
    }

    static bool Send(int id, const std::vector<int>& slimes) {  // false: it doesn't wait any more
        const Task* task = Find(id);
        if (!task || !Waits(*task) || slimes.empty()) return false;
        Collection<Task>::Change(id, [&](Task& sent) {
            sent.*Kind::State = Away;
            sent.*Kind::SentAt = ErrandNow();
            sent.*Kind::Slimes = fmt::format("{}", fmt::join(slimes, "#"));
        });
        engine::Fire(DotsChanged{});
        return true;
    }
    static bool IsUp(const Task& task) { return task.*Kind::State == Away && ErrandNow() >= Kind::EndsAt(task); }
    static bool AreUp() { return std::ranges::any_of(Collection<Task>::All() | std::views::values, IsUp); }
    static bool ReturnAll() {  // those whose time is up; whether there were any
        std::vector<int> due;
        for (const auto& [id, task] : Collection<Task>::All())
            if (IsUp(task)) due.push_back(id);
        for (const int id : due)
            Collection<Task>::Change(id, [](Task& back) {
                back.*Kind::State = Back;
                Kind::Returned(back);
            });
        return !due.empty();
    }
    // Calls the slimes home. The task waits again, for as long as its day lasts. Who has come back while the player was
    // asked keeps the reward.
    static void Recall(int id) { Free(id, Waiting); }
    static void Drop(int id) { Free(id, Dropped); }

    // What `pay` gives, and the mark that it was given, are one transaction. A task that isn't back pays nothing.
    template <class F>
    static auto Claim(int id, F pay) {
        std::invoke_result_t<F, const Task&> paid{};
        DBComponent::Transaction([&] {
            const Task* task = Find(id);
            if (!task || task->*Kind::State != Back) return;
            const Task claimed = *task;
            Collection<Task>::Change(id, [](Task& marked) { marked.*Kind::State = Claimed; });
            paid = pay(claimed);
        });
        return paid;
    }

    static void ForgetOld() {  // after a week only what still brings something is kept
        const std::int64_t oldest = ErrandDay() - OldAfter;
        Collection<Task>::RemoveIf([&](const Task& task) { return task.*Kind::Day < oldest && !IsOut(task); });
    }
    static constexpr std::int64_t OldAfter = std::chrono::seconds(std::chrono::days(7)).count();

private:
    static void Free(int id, std::int32_t state) {
        ReturnAll();
        const Task* task = Find(id);
        if (!task || task->*Kind::State == Claimed || task->*Kind::State == Back) return;
        Collection<Task>::Change(id, [state](Task& freed) {
            freed.*Kind::State = state;
            freed.*Kind::Slimes = "";
        });
        engine::Fire(DotsChanged{});
    }
};

}  // namespace kelvrax
