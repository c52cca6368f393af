/*
 * Draws the shells and the line chests from the records they are handed, and passes taps on to the
 * BingoSceneView that owns them. A shell's animations that change its contents end in the same
 * Show that draws it at rest, so there is one place that decides how open and shut look. The
 * delays and tweens here are matched to the waits in BingoSceneView.cpp, so the two have to be
 * changed together.
 */
#include "minigames/bingo/BingoPieces.h"

#include "data/player/rewards/RewardUtil.h"
#include "engine/motion/Tween.h"
#include "engine/motion/Waits.h"
#include "engine/ui/Pointer.h"
#include "framework/text/NumberUtil.h"
#include "minigames/bingo/BingoSceneView.h"
#include "ui/SoundExtension.h"
#include "ui/items/ItemPicture.h"

namespace kelvrax {
namespace {

constexpr EnumSound Opens{11181};
constexpr float Frame = 1 / 30.f;

class BingoLineReward final : public ItemView<BingoGift> {
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, txtNum);

    void OnShow() override {
        Markup::Set(imgIcon, "src", PictureOfMaterial(Data().material));
        txtNum.SetText("x" + NumberUtil::Short(static_cast<double>(Data().count)));
    }
};
REGISTER_ITEM(BingoLineReward);

}  // namespace

REGISTER_ITEM(BingoBlock);
REGISTER_ITEM(BingoShellChest);

void BingoBlock::OnInit() {
    Click(clickBtn, [this] { return Owner<BingoSceneView>().OnClickBlock(Data().pos.x, Data().pos.y); });
}

void BingoBlock::OnShow() {
    lianjiGuangSkeleton.SetActive(false);
    GetNode().SetScale(1);
    Show(Data());
}

void BingoBlock::Show(const BingoCellData& cell) {
    const auto reward = RewardUtil::ParseReward(cell.rewards);
    // Both are needed: a cell without a readable reward is drawn shut whatever its state, and can
    // still be tapped.
    const bool isOpen = cell.state != BingoCellData::Hidden && reward;
    clickBtn.SetInteractable(!isOpen);
    frontObj.SetActive(isOpen);
    blockSkeleton.SetActive(!isOpen);
    if (!reward) return;
    Markup::Set(rewardParent, "src", PictureOfMaterial(reward->first));
    rewardText.SetText("x" + NumberUtil::Short(reward->second));
}

void BingoBlock::ShowReward(const BingoCellData& opened) {
    constexpr float BonusLater = 0.4f;
    // The cell is captured by copy because the delayed call may outlive the caller's. A bonus
    // starts at 0.4 s and settles at 0.8 s, within the 32/30 s that Reveal waits.
    DoDelay(opened.state == BingoCellData::Bonus ? BonusLater : 0, [this, opened] {
        SoundExtension::PlaySound(Opens);
        GetNode().SetScale(1.25f);
        Tweens().Register(engine::Tween::Scale(GetNode(), 1, 0.4f).SetEase(engine::Ease::OutBack).SetRealTime());
        Show(opened);
    });
}

void BingoBlock::ShowLianjiAnimation(float after) {
    DoDelay(after, [this] {
        lianjiGuangSkeleton.SetActive(true);
        GetNode().SetScale(1.12f);
        Tweens().Register(engine::Tween::Scale(GetNode(), 1, 0.4f).SetEase(engine::Ease::OutBack).SetRealTime());
    });
    DoDelay(after + 0.6f, [this] { lianjiGuangSkeleton.SetActive(false); });
}

Task<> BingoBlock::Renew(float after) {
    co_await engine::RealSeconds(after);
    Tweens().Register(engine::Tween::Scale(GetNode(), 0, 11 * Frame).SetEase(engine::Ease::InBack).SetRealTime());
    co_await engine::RealSeconds(18 * Frame);
    // Shrinking takes 11 of the 18 frames waited, so the contents are swapped while the shell has
    // no size. Data() is left as it was, so a tap still finds the position.
    Show({});
    Tweens().Register(engine::Tween::Scale(GetNode(), 1, 14 * Frame).SetEase(engine::Ease::OutBack).SetRealTime());
}

void BingoShellChest::OnInit() {
    ClickOnce(clickBtn, &BingoShellChest::Tap);
}

Task<> BingoShellChest::Tap() {
    if (Data().claimStatus == BinGuoLineRewardData::CanReceive)
        co_await Owner<BingoSceneView>().OnReceiveLineRewards();
    else
        shellCloseRewardObj.GetNode().SetActive(!shellCloseRewardObj.GetNode().Active());
}

void BingoShellChest::OnUpdate(FrameTime) {
    // The chest's own button is left out, or the touch would hide the list and the tap after it
    // would show it again.
    if (engine::TouchBeginsBeside({&clickBtn.GetNode()})) shellCloseRewardObj.GetNode().SetActive(false);
}

void BingoShellChest::ShowFilled() {
    SoundExtension::PlaySound(EnumSound::tf_upgrade);
    shellOpenObj.SetScale(0.7f);
    Tweens().Register(engine::Tween::Scale(shellOpenObj, 1, 0.6f).SetEase(engine::Ease::OutBack).SetRealTime());
}

void BingoShellChest::OnShow() {
    const int status = Data().claimStatus;
    clickBtn.SetInteractable(status != BinGuoLineRewardData::Received);
    const bool canClaim = status == BinGuoLineRewardData::CanReceive,
               isShut = status == BinGuoLineRewardData::CannotReceive;
    diChooseObj.SetActive(canClaim);
    diUnChooseObj.SetActive(!canClaim);
    shellCloseObj.SetActive(isShut);
    shellOpenObj.SetActive(!isShut);
    shellRewardsSkeleton.SetActive(canClaim);
    shellMaskObj.SetActive(status == BinGuoLineRewardData::Received);
    rewardLineText.SetText(std::to_string(Data().lineCount));
    std::vector<BingoGift> gifts;
    // The amounts are multiplied by the hammers for each blow: 3 becomes 30 on a board of ten.
    // UseNum() is 0 before a board is begun, and the lower bound of 1 keeps the list from showing
    // zeros.
    for (const auto& [material, count] : RewardUtil::ParseRewards(Data().rewards))
        gifts.push_back({material, std::int64_t{count} * std::max(BingoDetailInfo::UseNum(), 1)});
    // The list of a shut chest is filled but stays hidden, so that Tap only has to toggle it.
    shellCloseRewardObj.GetNode().SetActive(false);
    shellOpenRewardObj.GetNode().SetActive(!isShut);
    (isShut ? shellCloseRewardObj : shellOpenRewardObj).Show(gifts);
}

}  // namespace kelvrax
