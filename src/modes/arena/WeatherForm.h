// What the day's weather does to the slimes that fight other players. Each of these modes has a weather and a form of
// its own, which says where it is known from:
//   class PvPWeather final : public WeatherForm { … };
#pragma once

#include "framework/GameMode.h"
#include "net/DuelRecords.h"
#include "ui/Form.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {

std::string PictureOfWeather(EnumWeather weather);

class WeatherForm : public Form<> {
protected:
    virtual GameMode Mode() const = 0;
    virtual WeatherDto Weather() const = 0;
    virtual bool EliteMonsterImmuneControl() const = 0;
    virtual Task<> AskForNext() const = 0;  // this one is over; then comes RefreshWeatherEventArgs

    void OnOpen() override;

private:
    UI_NODE(Node, maskCanvasGroup);
    UI_NODE(Button, ButtonWeather);
    UI_NODE(Node, ImageWeather);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(Label, weatherNameTxt);
    UI_NODE(Node, eliteControlObj);
    UI_NODE(Node, eliteControlLineObj);

    void InitUI();
    void SetWeatherText(const std::string& part, const char* term, const WeatherSystemData& system);
    void SetAuroraText(const ElementRelationConfig& rates);
};

}  // namespace kelvrax
