// A button of the equipment page that is locked until the blacksmith has opened. The lock comes off before the player's
// eyes, once.
#pragma once

#include "ui/Widgets.h"

namespace kelvrax {

class HomePackRuneButton final : public Panel {
    UI_NODE(Node, lockRune);
    UI_NODE(Node, lockIcon);

    void OnShow() override;
    void PlayRuneUnlock();
};

}  // namespace kelvrax
