// The chest on the Battle button: once a day, for an advert, it holds what slimes need to break through.
#pragma once

#include "ui/Widgets.h"

namespace kelvrax {

class SlimeTreasure final : public Panel {
    UI_NODE(Node, lockTreasure);

    void OnInit() override;
    void OnShow() override;
    void Refresh();
};

}  // namespace kelvrax
