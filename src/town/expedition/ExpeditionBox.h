// The chest that opens for so many maps. Those that have just been won count when they have flown there.
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "engine/draw/Bar.h"
#include "ui/Widgets.h"

namespace kelvrax {

class ExpeditionBox final : public Panel {
public:
    Button& GetButton() { return rightboxBtn; }
    void Refresh();
    void Expect(const std::vector<RewardsDto>& won);
    void Fly(const std::vector<RewardsDto>& won, engine::Vec2 from, std::function<void()> done);

private:
    UI_NODE(Button, rightboxBtn);
    UI_NODE(engine::Bar, rightboxSlider);
    UI_NODE(Label, rightboxTmp);
    UI_NODE(Node, rightboxTip);
    UI_NODE(Node, boxRightIcon);
    UI_NODE(Node, boxRightAni);

    void OnShow() override { inTheAir_ = 0; }

    std::int64_t inTheAir_ = 0;
};

}  // namespace kelvrax
