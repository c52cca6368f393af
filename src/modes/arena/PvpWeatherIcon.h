// Today's weather in the arena as a picture; a tap tells what it does.
//   UI_NODE(PvpWeatherIcon, pvpWeather);
#pragma once

#include "ui/Widgets.h"

namespace kelvrax {

class PvpWeatherIcon final : public Panel {
public:
    void ShowPicture();

private:
    UI_NODE(Button, ButtonWeather);
    UI_NODE(Node, ImageWeather);

    void OnInit() override;
    void OnShow() override;
};

}  // namespace kelvrax
