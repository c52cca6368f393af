// A square of the island and what lies on it.
#pragma once

#include "minigames/island/IslandTreasuretController.h"
#include "ui/ItemView.h"

namespace kelvrax {

class IslandTreasureGrid final : public ItemView<const DRIslandTreasureReward*> {
public:
    void SetRewardsNum(int multiple);

    void DoJumpDown(float pressed = 2 / 15.0f);  // the slime touches it on its way
    void DoJumpDownEnd();                        // and stays
    void DoJumpDownSpecial();                    // it leapt on to the one beside
    void DoJumpDownYanAni();                     // and leaves

private:
    UI_NODE(Node, guangshu);
    UI_NODE(Node, gridImg1);
    UI_NODE(Node, gridImg2);
    UI_NODE(Node, gridAni);
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, numTmp);
    UI_NODE(Node, liangAni);
    UI_NODE(Node, yanAni);

    void OnShow() override;
    void Press(bool down);
    void Flash(Node& light, float seconds);
};

}  // namespace kelvrax
