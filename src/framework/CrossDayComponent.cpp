/*
 * Compares the server's day with the last one seen in every update and, when it has advanced, runs
 * the named actions in the order they were added, then fires the event for screens.
 */
#include "framework/CrossDayComponent.h"

#include <algorithm>

#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "engine/record/SqlDatabase.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

const bool ticking = PlayerWork::Add([](engine::FrameTime) { CrossDayComponent::Instance().Update(); });

}  // namespace

std::int64_t CrossDayComponent::Today() {
    // The delay moves the change of day: second 86404 still gives day 0, and 86405 gives day 1.
    constexpr std::int64_t Delay = 5, Day = 86400;
    return (static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds()) - Delay) / Day;
}

void CrossDayComponent::AddCrossDayAction(const std::string& name, std::function<void()> action) {
    if (std::ranges::find(actions_, name, &decltype(actions_)::value_type::first) == actions_.end())
        actions_.emplace_back(name, std::move(action));
}

void CrossDayComponent::RemoveCrossDayAction(const std::string& name) {
    std::erase_if(actions_, [&](const auto& known) { return known.first == name; });
}

void CrossDayComponent::Update() {
    const std::int64_t today = Today();
    // Several days slept through count as one change, so actions run once, not once per day.
    if (std::exchange(day_, today) >= today) return;
    for (const auto& [name, action] : std::vector(actions_)) {  // an action may add or remove some
        try {
            action();
        } catch (const engine::SqlError&) {
            // The whole action is handed over, so it must bear starting again after a partial run.
            StoreNowOrLater(action);
        } catch (const std::exception& error) {
            engine::Log::Exception("The new day of " + name + " failed", error);
        }
    }
    engine::Fire(NewDayEventArgs{});
}

}  // namespace kelvrax
