// A wheel with six buffs. It always stops at the one that has been drawn.
#pragma once

#include <array>

#include "battle/worldeffects/RandomBuff.h"
#include "ui/Widgets.h"

namespace kelvrax {

class MultiModeLuckyWheel final : public Panel {
public:
    Task<> ShowWheelUI(RandomBuff drawn);  // until it stands
    Task<> HideWheelUI();

private:
    static constexpr int All = 6;
    UI_NODE(Node, imgMask);
    UI_NODE(Node, bjgNode);  // all of it but the mask
    UI_NODE(Node, zhuanpan);
    UI_NODE(Node, turntableBtn);
    UI_NODE(Node, slimeWins);
    UI_NODE(Node, enemyWins);
    UI_NODE(Label, jnNum);
    std::array<Node*, All> lights_{&Bind<Node>("light0"), &Bind<Node>("light1"), &Bind<Node>("light2"),
                                   &Bind<Node>("light3"), &Bind<Node>("light4"), &Bind<Node>("light5")};

    void OnShow() override { GetNode().SetActive(false); }
    void Reset();
    Task<> StartRoulette(int selectedIndex);
    void ShowLight(Node& light);
};

}  // namespace kelvrax
