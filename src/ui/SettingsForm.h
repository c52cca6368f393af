// Base of forms with settings: what the player hears and sees, and how much is drawn. A layout has a button,
// "musicCButton", and two pictures, "musicOpen" and "musicClose", for each switch.
#pragma once

#include <string>

#include "data/player/GameInfo.h"
#include "ui/Form.h"

namespace kelvrax {

class SettingsForm : public Form<> {
protected:
    void OnInit() override;
    void OnOpen() override;
    static void Report(const std::string& action);
    void ShowSwitch(std::string_view name, bool on);

private:
    UI_NODE(Button, BtnChooseGraphics);
    UI_NODE(Button, GraphicsBeside);
    UI_NODE(Node, GraphicsCont);
    UI_NODE(Label, GraphicsText);

    void ShowSwitches();
    bool Flip(std::size_t which);  // whether that makes a sound
    void ShowGraphics();
    void ChooseGraphics(int code, const char* name);
};

}  // namespace kelvrax
