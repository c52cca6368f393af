// A double six brings dice on top: they show up over the board and fly to their counter.
#pragma once

#include "ui/ItemView.h"

namespace kelvrax {

class IslandDoubleSix final : public Panel {
public:
    Task<> Play(int dice);

private:
    UI_NODE(Node, sixAni);
    UI_NODE(Node, sixFlyDice1);
    UI_NODE(Node, sixFlyDice2);
    UI_NODE(Node, sixMidPos1);
    UI_NODE(Node, sixMidPos2);
    UI_NODE(Node, sixX1Obj);
    UI_NODE(Node, sixX2Obj);
    UI_NODE(Node, sixDouble6Obj);

    void OnShow() override { HideAll(); }
    void HideAll();
    void Fly(Node& die, const Node& over);
};

}  // namespace kelvrax
