// The guide slime of the dragons beside its speech: <gearTalk> in the layouts. It comes in, and says a line letter by
// letter; a tap after that leads on.
#pragma once

#include "data/tables/rows/TalentRows.h"
#include "engine/motion/Puppet.h"
#include "ui/Widgets.h"

namespace kelvrax {

class DragonTalk final : public Panel {
public:
    Task<> Arrive();
    Task<> Say(const DRSettingDragonGuide& line);  // until the player has read it
    void Pause() { guide.SetActive(false); }       // it only looks on

private:
    UI_NODE(engine::Puppet, Slime);
    UI_NODE(Node, guide);
    UI_NODE(Button, nextClick);
    UI_NODE(Label, desrWords);

    void OnInit() override;

    bool isTyped_ = false;
    Completion<> read_;
};

}  // namespace kelvrax
