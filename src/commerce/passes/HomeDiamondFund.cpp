/*
 * Shows one stage of a fund as a ladder of levels, with a tab for each stage and a button to buy
 * the chosen one. The page keeps the chosen stage and a copy of its levels, and Refresh draws
 * everything anew from the controller when the page is shown, another stage is picked or a fund is
 * bought. Tabs and level rows work through their owners: a tab hands its number to the page, and a
 * row asks the page for the level after its own. Claims go to the ladder list instead, which takes
 * what the whole stage has to give.
 */
#include "commerce/passes/HomeDiamondFund.h"

#include "commerce/passes/PassRewardItem.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/ui/Layout.h"
#include "framework/events/PurchaseEvents.h"
#include "store/MyIAPManager.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

using Funds = DiamondFundController;

REGISTER_ITEM(HomeDiamondFund);

void HomeDiamondFund::OnInit() {
    Click(btnBuy, &HomeDiamondFund::OnBuyClick);
}

void HomeDiamondFund::OnShow() {
    // A copy, since tabs change the number later. Showing the page again begins with the stage it
    // was given.
    stage_ = Data();
    On<PurchaseDiamondFundEventArgs>([this](const auto&) { Refresh(); });
    Refresh();
}

void HomeDiamondFund::Refresh() {
    // A stage that isn't open gives way to the first, not to the nearest open one: asked for 3
    // while 2 is still to be climbed, the page shows 1. This has to come first, as ladder, price
    // and tabs all follow from the number.
    if (!Funds::IsStageUnlocked(stage_)) stage_.Number = 1;
    const Ladder ladder = Funds::LadderOf(stage_);
    const bool isBought = Funds::IsStagePurchased(stage_);
    // Filled before the list is shown, because each row calls Next while it draws itself.
    levels_ = ladder.steps();
    cardPrice.SetActive(!isBought);
    card.SetActive(isBought);
    // The store may not know the product; the price then stays blank.
    const IAPSkuItem* product = MyIAPManager::GetProduct(Funds::StoreIdOf(stage_));
    txtPrice.SetText(product ? product->formatPrice : "");

    std::vector<FundStageData> stages;
    const int count = GetData<DataSettingDiamondFund>().GetMaxStage(static_cast<int>(stage_.Fund));
    for (int number = 1; number <= count; ++number) stages.push_back({{stage_.Fund, number}, number == stage_.Number});
    stageTabs.Show(stages);

    loopList.Show(ladder);
    // The rows are new, so their places have to be worked out before the view can scroll to one of
    // them. If nothing is due, the scroll is left where it is.
    engine::Layout::RebuildNow(GetNode());
    if (const View* next = loopList.FirstDue()) levelScroll.Show(next->GetNode());
}

// With three levels, index 1 gives the third and index 2 gives none. The pointer leads into
// levels_ and holds only until the next Refresh.
const LadderStep* HomeDiamondFund::Next(int index) const {
    const auto next = static_cast<std::size_t>(index + 1);
    return next < levels_.size() ? &levels_[next] : nullptr;
}

void HomeDiamondFund::OnStageTab(int stage) {
    // A closed stage leaves the page as it is and names the stage to finish first: a press on 3
    // tells of 2.
    if (!Funds::IsStageUnlocked({stage_.Fund, stage})) {
        const std::string before[] = {std::to_string(stage - 1)};
        const std::string& tip = Texts::Get("Tip/Unlock by upgrading Phase #num# to max level.");
        ShowTipText(Texts::Fill(tip, before));
        return;
    }
    stage_.Number = stage;
    Refresh();
}

void HomeDiamondFund::OnBuyClick() {
    // Asked again at the press, so a stage already bought isn't ordered a second time.
    if (!Funds::IsStagePurchased(stage_)) MyIAPManager::Purchase(Funds::StoreIdOf(stage_));
}

namespace {

class FundStage final : public ItemView<FundStageData> {
    UI_NODE(Button, stageTab);
    UI_NODE(Node, stageTabNormal);
    UI_NODE(Node, stageTabSelected);
    UI_NODE(Node, stageTabLock);
    UI_NODE(Node, stageUnlockAnimation);
    UI_NODE(Node, stageTabRed);
    UI_NODE(Label, name);

    void OnInit() override {
        Click(stageTab, [this] { Owner<HomeDiamondFund>().OnStageTab(Data().Stage.Number); });
    }
    void OnShow() override {
        const auto& stage = Data().Stage;
        const bool isOpen = Funds::IsStageUnlocked(stage);
        if (isOpen)
            name.SetTerm("Home/Phase #num#", stage.Number);
        else
            name.SetTerm("Home/UNLOCK");
        // A closed stage shows no red dot, even if its ladder has a reward.
        stageTabRed.SetActive(isOpen && Funds::LadderOf(stage).HasReward());
        ShowLock(!isOpen);
        stageUnlockAnimation.SetActive(false);
        // This has to follow ShowLock, as PlayUnlock puts the lock back for the length of the
        // animation. Asking also uses up the one time it is played, so later refreshes show the
        // open tab at once.
        if (Funds::TryMarkStageUnlockAnimationPlayed(stage)) PlayUnlock();
    }
    // Selected and normal exclude each other. A closed tab has the lock on top of the normal look,
    // even if it is the one shown.
    void ShowLock(bool isLocked) {
        stageTabLock.SetActive(isLocked);
        stageTabSelected.SetActive(!isLocked && Data().IsShown);
        stageTabNormal.SetActive(isLocked || !Data().IsShown);
    }
    void PlayUnlock() {
        ShowLock(true);
        stageUnlockAnimation.SetActive(true);
        // It grows from nothing to 1.6 in the same 0.6 s after which the lock goes. Both run on
        // real time, so they end together even if the game's clock is slowed or stopped.
        stageUnlockAnimation.SetScale(0);
        Tweens().Register(engine::Tween::Scale(stageUnlockAnimation, 1.6f, 0.6f).SetRealTime());
        DoDelay(0.6f, [this] {
            stageUnlockAnimation.SetActive(false);
            ShowLock(false);
        }).SetRealTime();
    }
};
REGISTER_ITEM(FundStage);

class DiamondFundListItem final : public ItemView<LadderRow> {
    UI_NODE(Label, txtThreshold);
    UI_NODE(Node, bg1);  // the way to it, and from it to the next
    UI_NODE(Node, bg2);
    UI_NODE(Node, bgGrey1);
    UI_NODE(Node, bgGrey2);
    UI_NODE(Button, btnFreeClaim);
    UI_NODE(Button, btnPaidClaim);
    UI_NODE(Node, freeReceived);
    UI_NODE(Node, paidReceived);
    UI_NODE(Node, paidLock);
    UI_NODE(List<PassReward>, freeRewardItem);
    UI_NODE(List<PassReward>, paidRewardItem0);
    UI_NODE(List<PassReward>, paidRewardItem1);

    void OnInit() override {
        Click(btnFreeClaim, [this] { return OnClaim(false); });
        Click(btnPaidClaim, [this] { return OnClaim(true); });
    }
    void OnShow() override {
        const LadderStep& step = Data().step;
        const int index = Data().index;
        const std::int64_t reached = Data().reached;
        const LadderStep* next = Owner<HomeDiamondFund>().Next(index);
        txtThreshold.SetText(std::to_string(step.need));
        // The grey ways show where a neighbour exists, the coloured ones how far the player has
        // come. With levels at 10 and 20 and 15 reached, the row of 10 has its first way coloured
        // and its second still grey. The first row has no way to it, the last none from it.
        bg1.SetActive(index > 0 && reached >= step.need);
        bg2.SetActive(next && reached >= next->need);
        bgGrey1.SetActive(index > 0);
        bgGrey2.SetActive(next != nullptr);
        const PassRewardState free = StateOf(false), paid = StateOf(true);
        freeReceived.SetActive(free == PassRewardState::Claimed);
        paidReceived.SetActive(paid == PassRewardState::Claimed);
        paidLock.SetActive(paid == PassRewardState::Locked);
        // The first text is the free reward and the last the paid one, so a step must have at
        // least one. With a single text both tracks would show the same.
        Show({&freeRewardItem}, step.rewards.front(), free);
        Show({&paidRewardItem0, &paidRewardItem1}, step.rewards.back(), paid);
    }
    PassRewardState StateOf(bool paid) const {
        return Funds::GetClaimState(*GetData<DataSettingDiamondFund>().Find(Data().step.id), paid);
    }
    // Deals the rewards out to the cells in order. A cell left over is emptied and hidden, so one
    // paid reward fills the first of two cells; rewards beyond the number of cells aren't shown.
    static void Show(std::initializer_list<List<PassReward>*> cells, const std::string& text, PassRewardState state) {
        const std::vector<RewardsDto> rewards = RewardUtil::Read(text);
        std::size_t place = 0;
        for (List<PassReward>* cell : cells) {
            cell->Clear();
            cell->GetNode().SetActive(place < rewards.size());
            if (place < rewards.size()) cell->Add({rewards[place], state});
            ++place;
        }
    }
    bool OnClaim(bool paid) {
        // The state is worked out afresh at the press. Only a claimable track passes; a locked or
        // claimed one does nothing.
        if (StateOf(paid) != PassRewardState::Claimable) return false;
        Owner<LadderList>().Claim();  // all of the stage
        return true;
    }
};
REGISTER_ITEM(DiamondFundListItem);

}  // namespace
}  // namespace kelvrax
