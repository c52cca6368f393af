// What the weather of this round of the guild war does.
#include "modes/arena/WeatherForm.h"
#include "social/guildwar/GuildWarControl.h"

namespace kelvrax {
namespace {

class GuildWarWeather final : public WeatherForm {
    static const GuildWarDataManage& War() { return GuildWarDataManage::Instance(); }

    GameMode Mode() const override { return GameMode::GuildWar; }
    WeatherDto Weather() const override { return War().CurrentWeather.value_or(WeatherDto{}); }
    bool EliteMonsterImmuneControl() const override { return War().EliteMonsterImmuneControl; }
    Task<> AskForNext() const override { return GuildWarControl::ReqWeather(); }
};
REGISTER_FORM(GuildWarWeather);

}  // namespace
}  // namespace kelvrax
