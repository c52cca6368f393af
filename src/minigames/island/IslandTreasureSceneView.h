// The island's board: a tap rolls two dice, the slime hops on, and what lies on the square flies to its counter or sets
// a machine turning. While the button is held, and until the next tap, rolls follow each other.
#pragma once

#include "minigames/hall/MiniGameScreen.h"
#include "minigames/island/IslandDoubleSix.h"
#include "minigames/island/IslandTreasureDiceRoller.h"
#include "minigames/island/IslandTreasureGrid.h"
#include "minigames/island/IslandTreasureSlime.h"
#include "ui/BtnPress.h"
#include "ui/rewards/Unseen.h"

namespace kelvrax {

class IslandTreasureSceneView final : public MiniGameScreen {
public:
    IslandTreasureGrid& GridAt(int square) const;
    engine::Vec2 PlaceOf(int square) const;

private:
    UI_NODE(Button, exitButton);
    UI_NODE(Button, buyButton);
    UI_NODE(BtnPress, mIslandButtonLongPress);
    UI_NODE(Node, longPressAutomaticObj);
    UI_NODE(Node, automaticObj);
    UI_NODE(Label, playsText);
    UI_NODE(MaterialCounter, pointsTmp);
    UI_NODE(Node, iconPoints);
    UI_NODE(Label, versionText);
    UI_NODE(Label, touziTmp1);
    UI_NODE(Button, btnMultiple);
    UI_NODE(Label, smallTxtTmp);
    UI_NODE(Button, allRewardsObj);
    UI_NODE(Node, allRewardsObj_bs1);
    UI_NODE(Node, allRewardsObj_bs2);
    UI_NODE(Label, AllRewardsObjBs2Tmp);
    UI_NODE(IslandTreasureDiceRoller, diceRollerArr0);
    UI_NODE(IslandTreasureDiceRoller, diceRollerArr1);
    UI_NODE(IslandDoubleSix, slimeTreasure);
    UI_NODE(IslandTreasureSlime, mSlime);

    void OnInit() override;
    void OnOpen() override;
    void OnClose() override;
    void OnUpdate(FrameTime) override;
    void OnRefresh() override { CheckSlimePosition(); }
    void OnDisturbed() override { DoExitAutoJump(); }
    std::int64_t SeenPoints() const override { return pointsTmp.Seen(); }
    bool IsPlaying() const override { return isJumping_ || autoJump_; }

    void ShowSquares();
    void OnClickMultiple();
    void ShowMultiple();

    void OnClickPressDown();
    void OnClickLongPressDown();
    void DoExitAutoJump();
    void ShowAuto();

    Task<> DoDiceJump();
    Task<bool> Turn();  // false: there was none
    void TellWhyNot(int code);
    void SeatSlime();
    void CheckSlimePosition();
    Task<> ThrowDice(IslandGameDicesInfoDto roll);
    Task<> DoSlimeJumpEnd(IslandGameDicesInfoDto roll, std::vector<RewardsDto> prize);
    void DoRewardFly(int square, const std::vector<RewardsDto>& prize);
    Ref<engine::UIForm> OpenMachine(const IslandGameDicesInfoDto& roll) const;
    Task<> Congratulate(std::vector<RewardsDto> prize);

    bool isJumping_ = false, autoJump_ = false;
    std::int64_t pointsShown_ = 0;
    Unseen won_;  // by a roll that isn't over yet
};

}  // namespace kelvrax
