/*
 * Writes the time away once, when enabled; 30000 seconds are cut to 28800 and read 08:00:00h.
 */
#include "ui/time/WelcomeBackTime.h"

#include "data/player/rewards/LeaveRewards.h"
#include "engine/scene/Node.h"
#include "ui/Widgets.h"

namespace kelvrax {

void WelcomeBackTime::OnEnable() {
    constexpr std::int64_t MostAway = 8 * 3600;
    const std::int64_t seconds = std::min(MemberDataManager::SecondsAway(), MostAway);
    GetNode().GetOrAdd<Label>().SetValue(
        fmt::format("{:02}:{:02}:{:02}h", seconds / 3600, seconds / 60 % 60, seconds % 60));
}

}  // namespace kelvrax
