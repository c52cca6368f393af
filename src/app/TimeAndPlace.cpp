// The developers' steps into another time or scene: date gala+1h, go 830
#include <stdexcept>

#include "app/DeveloperSteps.h"
#include "data/tables/assets/DataScene.h"
#include "engine/app/Events.h"
#include "engine/base/Clock.h"
#include "engine/base/ClockShift.h"
#include "engine/base/Deployment.h"
#include "engine/device/Preferences.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/NavigationEvents.h"
#include "server/Calendar.h"
#include "ui/CATransition.h"

namespace kelvrax {
namespace {

// Server and game read the device's clock, so both move with it. The save keeps it moved.
void MoveTo(const std::string& moment) {
    if (!engine::Deployment::Text("GameServer").empty())
        throw std::runtime_error("date moves the game's own server only");
    const DateTime now{std::chrono::milliseconds(engine::Clock::UtcMilliseconds())};
    const DateTime then = server::Calendar::Get().NextMoment(moment, now);
    engine::ClockShift::Set(engine::ClockShift::Get() + (then - now).count());
    engine::Preferences::Set("clockShift", engine::ClockShift::Get());
    ServerTimeComponent::SetServerTime(then);
}

const DeveloperStep date("date",
                         "MOMENT  of the calendar, always ahead: date gala+1h, golf.end-10s, now+8h, week+4d12h",
                         MoveTo);

const DeveloperStep go("go", "SCENE  enters the scene of this number: go 601", [](const std::string& number) {
    const int scene = std::atoi(number.c_str());
    if (!GetData<DataScene>().GetSceneData(scene)) throw std::runtime_error("There is no scene " + number);
    CATransition::Show([scene] { engine::Fire(ChangeSceneEventArgs{.SceneId = scene, .CurrentWorldId = 1}); });
});

}  // namespace
}  // namespace kelvrax
