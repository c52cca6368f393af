// The way to the golf wheel: its button, and the bar of points that become tokens for it.
#pragma once

#include "engine/draw/Bar.h"
#include "ui/Widgets.h"

namespace kelvrax {

class GolfWheelBar final : public Panel {
public:
    void CoverWith(Node& mask) { mask_ = mask; }  // the screen, while tokens are on their way

    // Fills up to the points that the player has now. Tokens that they suffice for are given and shown.
    Task<> PlayProgress();
    void RefreshWheelRedTip();

private:
    UI_NODE(Button, btnWheel);
    UI_NODE(engine::Bar, wheelPointSlider);
    UI_NODE(Node, wheelPointSliderYellow);
    UI_NODE(Node, wheelPointSliderSkeletonAni);
    UI_NODE(Label, wheelPointTmp);
    UI_NODE(Node, wheelPointTmpCanvasGroup);
    UI_NODE(Node, wheelRedTip);

    void OnInit() override;
    void OnShow() override;
    void Show(std::int64_t points);
    Task<> Convert();
    Task<> OpenWheel();

    std::int64_t shown_ = 0;
    Ref<Node> mask_;
};

}  // namespace kelvrax
