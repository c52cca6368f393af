// The days on which the limited chests are open. The server configures them with their wheels.
#include "data/player/events/EventRun.h"
#include "data/tables/wheels/DataSettingWheel.h"
#include "net/RemoteConfiguration.h"

namespace kelvrax {
namespace {

EventRun RunOf(int wheelId) {
    const DRSettingWheel* wheel = GetData<DataSettingWheel>().FindSettingByWheelId(wheelId);
    if (!wheel || !RemoteConfiguration::Instance().composite) return {};
    return EventRun::Of(std::to_string(wheel->StartSec), wheel->StartSec * 1000, wheel->EndSec * 1000);
}

const RunSource gear(
    "gearChest", [] { return RunOf(5); }, [] { return RemoteConfiguration::Instance().Renew(); });
const RunSource artifacts(
    "artifactChest", [] { return RunOf(6); }, [] { return RemoteConfiguration::Instance().Renew(); });

}  // namespace
}  // namespace kelvrax
