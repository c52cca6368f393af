// The arena's weather: its picture, and the page that tells what it does.
#include "framework/events/ArenaEvents.h"
#include "modes/arena/ArenaSeason.h"
#include "modes/arena/PvpController.h"
#include "modes/arena/PvpWeatherIcon.h"
#include "modes/arena/WeatherForm.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

// Ties the shared weather form to the arena and runs the small icon that opens it. Both take the
// weather from ArenaSeason, so the picture on the icon and the page agree.
class PvPWeather final : public WeatherForm {
    GameMode Mode() const override { return GameMode::Pvp; }
    WeatherDto Weather() const override { return ArenaSeason::Instance().CurrentWeather(); }
    bool EliteMonsterImmuneControl() const override { return ArenaSeason::Instance().EliteMonsterImmuneControl(); }
    Task<> AskForNext() const override { return PvpController::ReqWeather(); }
};
REGISTER_FORM(PvPWeather);

}  // namespace

void PvpWeatherIcon::OnInit() {
    Click(ButtonWeather, [] { OpenUIForm(EnumUIForm::PVPWeather); });
}

void PvpWeatherIcon::OnShow() {
    ShowPicture();
    // The mode in the event isn't looked at: ShowPicture reads the arena's weather anew, so an
    // event for another mode just sets the same picture again.
    On<RefreshWeatherEventArgs>([this](const RefreshWeatherEventArgs&) { ShowPicture(); });
}

void PvpWeatherIcon::ShowPicture() {
    Markup::Set(ImageWeather, "src", PictureOfWeather(ArenaSeason::Instance().CurrentWeather().ParseWeatherEnum()));
}

}  // namespace kelvrax
