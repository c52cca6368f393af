// The shells of bingo's board, and the chests that full lines open.
#pragma once

#include "minigames/bingo/BingoDetailInfo.h"
#include "ui/ItemView.h"

namespace kelvrax {

class BingoBlock final : public ItemView<BingoCellData> {
public:
    void ShowReward(const BingoCellData& opened);  // a bonus a moment later than the shell that was hit
    void ShowLianjiAnimation(float after);         // its line is full
    Task<> Renew(float after);                     // shrinks away, and comes back shut

private:
    UI_NODE(Button, clickBtn);
    UI_NODE(Node, blockSkeleton);
    UI_NODE(Node, frontObj);
    UI_NODE(Node, rewardParent);
    UI_NODE(Label, rewardText);
    UI_NODE(Node, lianjiGuangSkeleton);

    void OnInit() override;
    void OnShow() override;
    void Show(const BingoCellData& cell);
};

struct BingoGift {
    int material = 0;
    std::int64_t count = 0;
};

// A tap on one that is shut shows what is in it, until the next one or a touch beside it.
class BingoShellChest final : public ItemView<BinGuoLineRewardData> {
public:
    void ShowFilled();  // by a line just now

private:
    UI_NODE(Button, clickBtn);
    UI_NODE(Node, diChooseObj);
    UI_NODE(Node, diUnChooseObj);
    UI_NODE(Node, shellCloseObj);
    UI_NODE(Node, shellOpenObj);
    UI_NODE(Node, shellRewardsSkeleton);
    UI_NODE(List<BingoGift>, shellCloseRewardObj);
    UI_NODE(List<BingoGift>, shellOpenRewardObj);
    UI_NODE(Node, shellMaskObj);
    UI_NODE(Label, rewardLineText);

    void OnInit() override;
    void OnShow() override;
    void OnUpdate(FrameTime frame) override;
    Task<> Tap();
};

}  // namespace kelvrax
