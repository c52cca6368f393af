#include "data/player/profile/MemberGameScheduleService.h"

#include "data/player/GameInfo.h"

namespace kelvrax {

// The first win after other games counts twice, and coins only count when the
// game was lost: old records are like that.
void MemberGameScheduleService::RecordMemberGameSchedule(bool won, int worldId, std::int64_t reviceCoin) {
    using Schedules = Records<&MemberGameSchedule::WorldId>;
    const bool known = Schedules::Has(worldId);
    Schedules::Change(worldId, [&](MemberGameSchedule& world) {
        if (won) {
            world.GameTime += known && !world.Pass ? 2 : 1;
            world.Pass = true;
        } else {
            ++world.FailedTime;
            world.PassedReviceCoin += reviceCoin;
        }
    });
}

}  // namespace kelvrax
