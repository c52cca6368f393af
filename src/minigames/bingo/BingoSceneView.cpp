/*
 * Runs the bingo page: it draws the board from BingoDetailInfo, sends blows, claims and resets
 * there, and plays what comes back. A tap goes through OnClickBlock to Reveal, and full lines go
 * on to LightLines and FillChests; CallResetBlock ends in ResetBlockAnimation. The data changes
 * before the animation shows it, so the page remembers what the player has seen in shownBlows_ and
 * pointsBefore_. While maskObj is active the page counts as playing, and OnRefresh leaves the
 * shells alone.
 */
#include "minigames/bingo/BingoSceneView.h"

#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/base/While.h"
#include "engine/motion/Waits.h"
#include "engine/scene/ShownWhile.h"
#include "minigames/hall/IslandShop.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/rewards/Unseen.h"

namespace kelvrax {
namespace {

constexpr EnumSound LineIsFull{11182}, NewBoard{11183};
constexpr int FewForTen = 80;  // hammers that a board of ten at once takes

int Hammers() {
    return MaterialDataManager::GetMaterialCount(EnumMaterial::BingoHammer);
}

}  // namespace

REGISTER_FORM(BingoSceneView);

void BingoSceneView::OnInit() {
    MiniGameScreen::OnInit();
    Click(resetBtn1, [this] { return CallResetBlock(1); });
    Click(resetBtn10, [this] { return CallResetBlock(10); });
}

// ShowReset also notes the number of blows, so a later refresh with the same number does not draw
// the board again.
void BingoSceneView::OnOpen() {
    hit_.reset();
    maskObj.SetActive(false);
    SoundExtension::PlayMusic(EnumSound::tf_MiniGames);
    ShowBoard();
    ShowReset();
    MiniGameScreen::OnOpen();
}

void BingoSceneView::OnRefresh() {
    constexpr const char* Blows = "{}<size=36><color=#F1AC69>/{}</color></size>";
    qiaojitxt.SetText(fmt::format(Blows, BingoDetailInfo::GetRemainingTime(), BingoDetailInfo::Blows));
    const int useNum = BingoDetailInfo::UseNum();
    iconXNode.SetActive(useNum > 0);
    iconXText.SetText(fmt::format("x{}", useNum));
    if (IsPlaying() || shownBlows_ == BingoDetailInfo::GetRemainingTime()) return;
    ShowBoard();  // a blow was answered late
    ShowReset();
}

void BingoSceneView::OnUpdate(FrameTime) {
    if (muChuiNumtxt.Text() != playsText.Text()) muChuiNumtxt.SetText(playsText.Text());
}

// ---- what it shows

void BingoSceneView::ShowBoard() {
    // Row by row, the order that BlockAt relies on.
    std::vector<BingoCellData> cells;
    for (int y = 0; y < BingoDetailInfo::BoardSize; ++y)
        for (int x = 0; x < BingoDetailInfo::BoardSize; ++x) cells.push_back(BingoDetailInfo::GetCellData(x, y));
    blockParent.Show(cells);
    ShowLineRewards();
}

BingoBlock* BingoSceneView::BlockAt(const BingoCellPos& at) const {
    const std::vector<View*> blocks = blockParent.Views();
    // Rows of five: x 2, y 3 is place 17. A negative place turns into a huge unsigned one and
    // gives nullptr like any other beyond the end.
    const auto place = static_cast<std::size_t>(at.y * BingoDetailInfo::BoardSize + at.x);
    return place < blocks.size() ? static_cast<BingoBlock*>(blocks[place]) : nullptr;
}

void BingoSceneView::FillChests() {
    // The chests still hold the records they were last shown with, so what was shut has to be
    // noted before ShowLineRewards replaces them. A chest that could be claimed before is not
    // animated again.
    std::set<std::int32_t> shut;
    for (const View* chest : lineRewardParent.Views())
        if (const auto& line = lineRewardParent.RecordOf(*chest); line.claimStatus == line.CannotReceive)
            shut.insert(line.lineRewardIndex);
    ShowLineRewards();
    for (View* chest : lineRewardParent.Views())
        if (const auto& line = lineRewardParent.RecordOf(*chest);
            line.claimStatus == line.CanReceive && shut.contains(line.lineRewardIndex))
            static_cast<BingoShellChest*>(chest)->ShowFilled();
}

void BingoSceneView::ShowReset() {
    shownBlows_ = BingoDetailInfo::GetRemainingTime();
    const bool isUsedUp = shownBlows_ == 0;
    resetBlockObj.SetActive(isUsedUp || BingoDetailInfo::UseNum() == 0);
    resetDesc.SetTerm("Tip/Select single hammer use or 10-hammer use.");
    for (Label* label : {&resetBtnText1, &resetBtnText2}) label->SetTerm(isUsedUp ? "Slime/Reset" : "Home/Start");
}

// Codes without a case here pass without a message.
void BingoSceneView::TellWhyNot(int code) {
    if (code == Reply<Nothing>::NoAnswer) return ShowNoAnswer();
    if (code == MiniGameApi::NotEnough) return TellMissing(Game().ticket);
    if (code == MiniGameApi::IsOver) return ShowTip("Currently in the finished period. Mini-game unavailable.");
    if (code == MiniGameApi::GoHome) ShowTip(MiniGameController::CycleEnded);
}

// ---- a blow

Task<> BingoSceneView::OnClickBlock(int x, int y) {
    // This catches only an empty stock; where a blow costs more than is left, NotEnough comes back
    // as a code.
    if (Hammers() < 1) co_return TellMissing(Game().ticket);
    const engine::ShownWhile board(maskObj);
    const std::pair shell(x, y);
    if (shell != hit_) {  // one that is hit again gets the answer that was lost
        const bool settled = co_await Settle();
        if (!settled) co_return TellWhyNot(Reply<Nothing>::NoAnswer);
    }
    // Settling may have brought in an earlier blow: if 5 are shown and 4 are left, the board is
    // drawn anew and this tap is dropped, so the player chooses again from what is really shut.
    if (shownBlows_ != BingoDetailInfo::GetRemainingTime()) {  // it may be open by now
        ShowBoard();
        co_return ShowReset();
    }
    // Noted before the request goes out, so that a second tap after a lost answer is known as the
    // same blow.
    hit_ = shell;
    co_await MaterialSync::Instance().SendGains(Game().ticket);  // first: it goes on when the page closes
    // Has to be read before Knock, which may change the total; SeenPoints returns this value until
    // isKnocking_ falls, so the page does not give away the result early.
    pointsBefore_ = Game().Points();
    const engine::While knocking(isKnocking_);
    const auto knock = co_await BingoDetailInfo::Knock(x, y);
    if (!knock) co_return TellWhyNot(knock.Code());
    const BingoKnockCellRespDto answer = *knock;
    const std::vector<RewardsDto> rewards = BingoDetailInfo::Arranged(knock.Rewards);
    co_await Reveal(answer, rewards);
}

// Both parameters are taken by value, because the coroutine still needs them after its waits.
Task<> BingoSceneView::Reveal(BingoKnockCellRespDto knock, std::vector<RewardsDto> rewards) {
    constexpr float UntilAllAreOpen = 32 / 30.f;
    for (const BingoCellData& cell : knock.rewardCells)
        if (BingoBlock* block = BlockAt(cell.pos)) block->ShowReward(cell);
    {
        const Unseen won(rewards);
        co_await engine::RealSeconds(UntilAllAreOpen);
    }
    // Cleared ahead of ShowPoints, so that SeenPoints gives the new total by then.
    isKnocking_ = false;
    ShowRewards(std::move(rewards));
    ShowPoints(true);
    const auto isSeen = [] { return !HasUIForm(EnumUIForm::CongratulateCommon); };
    // The lines light up only after the reward window has closed, or it would cover them.
    co_await engine::Until(isSeen);
    const bool hasLines = !knock.lineCells.empty();
    // Not awaited: with blows left, Reveal ends at once and the next tap can come while the lines
    // still glow. After the last blow it waits 40/30 s, longer than the 28/30 s until the chests
    // fill, so the reset panel comes after them.
    if (hasLines) Run(LightLines(knock.lineCells));
    const float untilReset = (hasLines ? 40 : 5) / 30.f;
    if (BingoDetailInfo::GetRemainingTime() == 0) co_await engine::RealSeconds(untilReset);
    ShowReset();
}

Task<> BingoSceneView::LightLines(std::vector<BingoLineCellData> lines) {
    constexpr float PerPlace = 0.05f, UntilChests = 28 / 30.f;
    SoundExtension::PlaySound(LineIsFull);
    for (const BingoLineCellData& line : lines) {
        std::vector<BingoCellPos> places = line.posList;
        // Sorted by row and then column, so the glow runs along the line whatever order the places
        // came in. Five places start at 0 to 0.2 s, and the last glow is out at 0.8 s, before the
        // chests fill.
        std::ranges::sort(places, {}, [](const BingoCellPos& at) { return std::pair(at.y, at.x); });
        for (std::size_t i = 0; i < places.size(); ++i)
            if (BingoBlock* block = BlockAt(places[i])) block->ShowLianjiAnimation(PerPlace * static_cast<float>(i));
    }
    co_await engine::RealSeconds(UntilChests);
    FillChests();
}

Task<> BingoSceneView::OnReceiveLineRewards() {
    const NetWait wait;
    const auto claimed = co_await BingoDetailInfo::ReceiveLineRewards();
    ShowLineRewards();  // also after a refusal: an earlier try may have brought them
    if (!claimed) co_return TellWhyNot(claimed.Code());
    ShowRewards(RewardUtil::MergeRewards(claimed.Rewards));
}

// ---- a new board

Task<> BingoSceneView::CallResetBlock(int useNum) {
    // Eight blows of ten hammers make 80, so 79 lead to the shop without asking the server. A
    // single board is not checked here.
    if (useNum == 10 && Hammers() < FewForTen) co_return OfferHammers();
    const engine::ShownWhile board(maskObj);
    const bool areBlowsKnown = co_await Settle();  // what comes late would change the new board
    const bool areChestsKnown = co_await BingoDetailInfo::SettleLineRewards();
    if (!areBlowsKnown || !areChestsKnown) co_return TellWhyNot(Reply<Nothing>::NoAnswer);
    if (useNum == 10) co_await MaterialSync::Instance().SendGains(Game().ticket);
    if (BingoDetailInfo::GetUnclaimedLineRewardCount() > 0) {  // else they would go with the board
        co_await OnReceiveLineRewards();
        // OnReceiveLineRewards returns no result, so the count is asked again: if something is
        // still unclaimed the board is kept, and a refusal has been told already.
        if (BingoDetailInfo::GetUnclaimedLineRewardCount() > 0) co_return;
    }
    constexpr int TooFewHammers = 412;
    const int code = co_await BingoDetailInfo::ResetBoard(useNum);
    if (code == TooFewHammers) co_return OfferHammers();
    // The end of the run is not an early exit: the board has been cleared by then, so the page
    // goes on to show it empty. Other refusals leave the old shells in place.
    if (code == MiniGameApi::IsOver)
        ShowTip(Game().over);
    else if (code != 0)
        co_return TellWhyNot(code);
    else
        SoundExtension::PlaySound(NewBoard);
    // With the mask up this renews only the labels; the shells are left to the wave below.
    OnRefresh();
    co_await ResetBlockAnimation();
}

void BingoSceneView::OfferHammers() {
    ShowTip("Remaining Magic Hammers are fewer than 80.");
    const bool isOver = MiniGameController::CheckInDelayClose(Game());
    OpenUIForm(EnumUIForm::BingoShop, isOver ? IsLandShopData{IslandShopTypeEnum::Exchange} : UserData());
}

Task<> BingoSceneView::ResetBlockAnimation() {
    constexpr float PerShell = 1 / 30.f, UntilTheLast = 40 / 30.f;
    constexpr int Together = 7, Ahead = 2;  // the first ones shrink at once, and the wave goes on from them
    resetBlockObj.SetActive(false);
    ShowLineRewards();
    int shell = 0;
    for (View* view : blockParent.Views()) {
        auto& block = static_cast<BingoBlock&>(*view);
        // Shells 0 to 6 start at once, shell 7 at 5/30 s and shell 24 at 22/30 s. The last one is
        // swapped 18 frames later, at 40/30 s, which is just UntilTheLast.
        block.Run(block.Renew(shell < Together ? 0 : PerShell * static_cast<float>(shell - Ahead)));
        ++shell;
    }
    co_await engine::RealSeconds(UntilTheLast);
    ShowReset();
}

}  // namespace kelvrax
