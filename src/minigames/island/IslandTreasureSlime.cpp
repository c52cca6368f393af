/*
 * Walks the slime square by square to its target and has the squares it touches play their
 * reactions. SetSlimeFirstSeat places it without motion; DoSlimeJumpGrid then runs one Hop or Leap
 * after another, and both leave the way across the board to Move. During a walk nowSlimeIndex_
 * changes only once a jump has landed.
 */
#include "minigames/island/IslandTreasureSlime.h"

#include "minigames/island/IslandTreasureSceneView.h"
#include "ui/SoundExtension.h"

namespace kelvrax {

using engine::Ease;
using engine::Seconds;
using engine::Tween;

// With 25 squares, 24 is followed by 1, so the walk goes round the ring and never comes back to
// the start.
int IslandTreasureSlime::GetNextJumpIndex(int square) {
    return square + 1 < IslandTreasuretController::Squares ? square + 1 : 1;
}
int IslandTreasureSlime::GetPreviousJumpIndex(int square) {
    return square > 1 ? square - 1 : IslandTreasuretController::Squares - 1;
}

// The layout has it standing on the start.
engine::Vec2 IslandTreasureSlime::PlaceOf(int square) const {
    const auto& board = Owner<IslandTreasureSceneView>();
    return board.PlaceOf(square) - board.PlaceOf(0);
}

void IslandTreasureSlime::SetSlimeFirstSeat(int square) {
    nowSlimeIndex_ = square;
    GetNode().GetFrame()->anchored = PlaceOf(square);
    arrowObj.SetActive(true);
    ShowSteps(0);
    slimeAni.Play("daiji", true);
}

void IslandTreasureSlime::ShowSteps(int left) {
    shuziAni.SetActive(left > 0);
    shuziTmp.SetText(std::to_string(left));
}

// The target ends the walk; steps only feeds the number shown, 3, 2, 1 for three hops. No hop
// leads to square 0, so the target must lie on the ring, or be the square the slime already stands
// on.
Task<> IslandTreasureSlime::DoSlimeJumpGrid(int steps, int target) {
    const auto& board = Owner<IslandTreasureSceneView>();
    arrowObj.SetActive(false);
    while (nowSlimeIndex_ != target) {
        const int next = GetNextJumpIndex(nowSlimeIndex_);
        const bool leaps =
            next == target && IslandTreasuretController::GetNeedSpecialAniBySlimeJump(board.GridAt(target).Data());
        ShowSteps(steps--);
        if (nowSlimeIndex_ != 0) board.GridAt(nowSlimeIndex_).DoJumpDownYanAni();
        if (leaps)
            co_await Leap(next);
        else
            co_await Hop(next, next == target);
        nowSlimeIndex_ = next;
        if (next == target)
            board.GridAt(next).DoJumpDownEnd();
        else
            board.GridAt(next).DoJumpDown();
        // Only a leap stirs the neighbours too: landing on 24 moves squares 1 and 23.
        if (!leaps) continue;
        board.GridAt(GetNextJumpIndex(next)).DoJumpDownSpecial();
        board.GridAt(GetPreviousJumpIndex(next)).DoJumpDownSpecial();
    }
    ShowSteps(0);
    arrowObj.SetActive(true);
}

Task<> IslandTreasureSlime::Hop(int to, bool isLast) {
    PlaySound(EnumSound::tf_IsLandJump);
    slimeAni.Play("jump1_xiao");
    slimeAni.SetClipSpeed(2);
    if (isLast) DoDelay(0.17f, [] { PlaySound(EnumSound::tf_IsLandFall); });
    co_await Move(to, 0.07f, 0.27f);
    slimeAni.Play("jump1_xiao2");
}

Task<> IslandTreasureSlime::Leap(int to) {
    constexpr float High = 170, Up = 0.35f;
    slimeAni.Play("jump2_da");
    slimeAni.SetClipSpeed(0.85f);
    // The height is played on the puppet's own node while Move shifts the whole panel, so the two
    // tweens don't fight over one position. Up and down take 0.35 s each, which is why Move gets 2
    // * Up.
    Node& figure = slimeAni.GetNode();
    DoDelay(0.12f, [this, &figure] {
        Tweens().Register(Tween::MoveAnchored(figure, {0, High}, Up).SetEase(Ease::OutQuad));
        DoDelay(Up, [this, &figure] { Tweens().Register(Tween::MoveAnchored(figure, {}, Up).SetEase(Ease::InQuad)); });
    });
    co_await Move(to, 0.12f, 2 * Up);
    PlaySound(EnumSound::tf_SpecialFall);
    slimeAni.Play("jump2_da2");
}

Task<> IslandTreasureSlime::Move(int to, float delay, float seconds) {
    co_await Seconds(delay);
    Tweens().Register(Tween::MoveAnchored(GetNode(), PlaceOf(to), seconds).SetEase(Ease::Linear));
    co_await Seconds(seconds);
}

}  // namespace kelvrax
