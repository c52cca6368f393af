// The gauge over a flying ball: how far it is, and how far the next hole.
#pragma once

#include <vector>

#include "engine/draw/Bar.h"
#include "ui/Widgets.h"

namespace kelvrax {

class GolfBallDistanceUI final : public Panel {
public:
    void InitUI();                                                    // before a shot
    void RefreshUI(float ballPosX, const std::vector<float>& holes);  // where they are, the nearest first
    void SetCurDistance(int yards);

private:
    UI_NODE(engine::Bar, slider);
    UI_NODE(Node, historyUI);
    UI_NODE(Label, historyDistanceText);
    UI_NODE(Label, curDistanceText);
    UI_NODE(Label, holeDistanceText);

    void ChangeHoleDistance(int hole);

    int hole_ = 0;  // the next one, from 1 on
    float lastBallPosX_ = 0;
};

}  // namespace kelvrax
