// The board of bingo: each blow opens the shell that is hit and another one; full lines light up and fill chests. After
// eight blows, or where none has been begun, the player chooses a new board.
#pragma once

#include "minigames/bingo/BingoPieces.h"
#include "minigames/hall/MiniGameScreen.h"

namespace kelvrax {

class BingoSceneView final : public MiniGameScreen {
public:
    Task<> OnClickBlock(int x, int y);
    Task<> OnReceiveLineRewards();

private:
    UI_NODE(List<BingoCellData>, blockParent);
    UI_NODE(List<BinGuoLineRewardData>, lineRewardParent);
    UI_NODE(Node, iconXNode);
    UI_NODE(Label, iconXText);
    UI_NODE(Node, resetBlockObj);
    UI_NODE(Label, resetDesc);
    UI_NODE(Button, resetBtn1);
    UI_NODE(Button, resetBtn10);
    UI_NODE(Label, resetBtnText1);
    UI_NODE(Label, resetBtnText2);
    UI_NODE(Label, playsText);
    UI_NODE(Label, muChuiNumtxt);  // the same number once more
    UI_NODE(Label, qiaojitxt);
    UI_NODE(Node, maskObj);

    void OnInit() override;
    void OnOpen() override;
    void OnRefresh() override;
    void OnUpdate(FrameTime) override;
    bool IsPlaying() const override { return maskObj.Active(); }
    Task<bool> Settle() override { return BingoDetailInfo::Settle(); }
    std::int64_t SeenPoints() const override { return isKnocking_ ? pointsBefore_ : Game().Points(); }

    BingoBlock* BlockAt(const BingoCellPos& at) const;
    void ShowBoard();
    void ShowLineRewards() { lineRewardParent.Show(BingoDetailInfo::LineRewards()); }
    void FillChests();
    void ShowReset();  // where no board is running
    void TellWhyNot(int code);
    Task<> Reveal(BingoKnockCellRespDto knock, std::vector<RewardsDto> rewards);
    Task<> LightLines(std::vector<BingoLineCellData> lines);
    Task<> CallResetBlock(int useNum);
    Task<> ResetBlockAnimation();
    void OfferHammers();

    int shownBlows_ = 0;       // left, as the board shows it
    bool isKnocking_ = false;  // until what a blow brings is seen
    std::int64_t pointsBefore_ = 0;
    std::optional<std::pair<int, int>> hit_;  // the last shell
};

}  // namespace kelvrax
