// What was in a level box, one thing after the other. It can be closed when all of it is there.
#pragma once

#include "engine/ui/ScrollView.h"
#include "ui/Form.h"
#include "ui/params/RewardParams.h"

namespace kelvrax {

class LevelBoxCongratulate final : public Form<LevelBoxparam> {
    UI_NODE(Button, tabBtn);
    UI_NODE(engine::ScrollView, scrollRect);
    UI_NODE(List<RewardsDto>, objContent);
    UI_NODE(Node, lineAnim);  // a light behind each new line

    void OnInit() override {
        Click(tabBtn, [this] { OnCloseClick(); });
    }
    void OnOpen() override;
    void AddEquipItem(int index);
    void LightLine(float y);
};

}  // namespace kelvrax
