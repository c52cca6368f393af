// The dragon's lair: how hard it is, and which of its halls the slime has reached. A fight is announced at its start.
#pragma once

#include "battle/screens/BattlePanel.h"

namespace kelvrax {

class FbmLevelControl;
class WaveBar;

class HallsHead final : public BattlePanel {
    UI_NODE(Label, subTitle);
    UI_NODE(Node, waveBarNode);

    void OnShow() override;
    void OnUpdate(FrameTime frame) override;
    FbmLevelControl* Lair() const;

    Ref<WaveBar> waves_;
    bool fights_ = false;
};

}  // namespace kelvrax
