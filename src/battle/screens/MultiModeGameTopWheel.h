// The wheel of world 7 in Hard and Hell: it shows which buff was drawn, the badge flies to the side that has it from
// now on, and then the waves go on.
#pragma once

#include "battle/screens/BattlePanel.h"
#include "battle/screens/LuckBuffItem.h"
#include "battle/screens/MultiModeLuckyWheel.h"

namespace kelvrax {

class MultiModeGameTopWheel final : public BattlePanel {
public:
    void StartLuckyWheel(const RandomBuff& drawn, std::function<void()> callBack);
    void HideBuffNode();

private:
    UI_NODE(MultiModeLuckyWheel, LuckyWheel);
    UI_NODE(Node, rewardFlyNode);
    UI_NODE(Node, flyTransitNode);
    UI_NODE(Button, btnWheel);

    struct Side {  // a column: a badge for each of its buffs, in the order in which they came, and a line beside it
        Node& column;
        Node& badges;
        std::array<Label*, 3> lines;
        std::vector<Ref<LuckBuffItem>> items = {};
    };
    Side slimes_{
        Bind<Node>("slimeNode"),
        Bind<Node>("slimeBuffNode"),
        {&Bind<Label>("slimeBuffDescText1"), &Bind<Label>("slimeBuffDescText2"), &Bind<Label>("slimeBuffDescText3")}};
    Side enemies_{
        Bind<Node>("enemyNode"),
        Bind<Node>("enemyBuffNode"),
        {&Bind<Label>("enemyBuffDescText1"), &Bind<Label>("enemyBuffDescText2"), &Bind<Label>("enemyBuffDescText3")}};

    void OnInit() override;
    void OnShow() override;
    void OnHide() override;
    Task<> Spin(RandomBuff drawn);
    Task<> Fly(RandomBuff drawn, const LuckBuffItem& to);
    Task<> LeaveWheel();
    Ref<LuckBuffItem> MakeRoom(Side& side, const RandomBuff& drawn);
    static void RefreshBuffDesc(Side& side);
    void Finish();

    std::function<void()> callBack_;  // while it turns
};

}  // namespace kelvrax
