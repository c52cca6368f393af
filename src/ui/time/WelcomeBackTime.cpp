#include "ui/time/WelcomeBackTime.h"

#include "data/player/GameInfo.h"
#include "data/player/GuideSpines.h"
#include "engine/scene/Node.h"
#include "framework/ServerTimeComponent.h"
#include "ui/Widgets.h"

namespace kelvrax {
namespace {

constexpr std::int64_t MostAway = 8 * 3600;

std::int64_t SecondsAway() {
    const DateTime now = ServerTimeComponent::GetServerTime();
    DateTime left;
    const bool known = DateTimeUtility::TryParse(GameInfo::Get().LeaveTimes, left);
    if (known && left <= now) return DateTimeUtility::Compute(now, left);
    GameInfo::Change([now](GameInfoDto& game) { game.LeaveTimes = DateTimeUtility::Format(now); });
    return 0;
}

}  // namespace

void WelcomeBackTime::OnEnable() {
    // While the player is being shown what idle rewards are, there is something to take.
    const std::int64_t away = SecondsAway(), seconds = Records<&GuideSpines::GuideSpine>::Has("Idle Reward")
                                                           ? 3600
                                                           : std::min(away, MostAway);
    GetNode().GetOrAdd<Label>().SetValue(
        fmt::format("{:02}:{:02}:{:02}h", seconds / 3600, seconds / 60 % 60, seconds % 60));
}

}  // namespace kelvrax
