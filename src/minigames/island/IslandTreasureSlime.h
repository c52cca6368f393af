// The slime that hops around the island until it stands on the square that the server has named.
#pragma once

#include "engine/motion/Puppet.h"
#include "ui/ItemView.h"

namespace kelvrax {

class IslandTreasureSlime final : public Panel {
public:
    int GetSlimeNowSlimeIndex() const { return nowSlimeIndex_; }
    void SetSlimeFirstSeat(int square);
    Task<> DoSlimeJumpGrid(int steps, int target);

    static int GetNextJumpIndex(int square);  // the start lies beside the ring
    static int GetPreviousJumpIndex(int square);

private:
    UI_NODE(engine::Puppet, slimeAni);
    UI_NODE(Node, shuziAni);
    UI_NODE(Label, shuziTmp);
    UI_NODE(Node, arrowObj);

    engine::Vec2 PlaceOf(int square) const;
    void ShowSteps(int left);
    Task<> Hop(int to, bool isLast);
    Task<> Leap(int to);
    Task<> Move(int to, float delay, float seconds);

    int nowSlimeIndex_ = 0;
};

}  // namespace kelvrax
