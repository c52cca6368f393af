// A newcomer's first week: the quests of each day, the boxes that their points open, and gifts for what was paid.
#include "commerce/packs/RewardChoice.h"
#include "data/player/offers/MemberRechargeController.h"
#include "data/player/rewards/RewardUtil.h"
#include "events/newcomer/NewcomerEvent.h"
#include "framework/events/NavigationEvents.h"
#include "ui/Ask.h"
#include "ui/events/EventForm.h"
#include "ui/home/DotView.h"
#include "ui/items/ShowQuest.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

using TopUpTier = RechargeActivityItemDto;

class HomeNewBie final : public EventForm<> {
public:
    Task<> ClaimTopUpReward(const TopUpTier& tier);
    void GoToShop() {
        Close();
        Fire(QuestGoToPagesEventArgs{.PageType = "Shop", .Section = "diamonds"});
    }

private:
    enum class Tab { Quest, TopUp };

    UI_NODE(Button, questBtn);
    UI_NODE(Node, questDiBg);
    UI_NODE(Node, questChoiceBtn);
    UI_NODE(DotView, questTip);
    UI_NODE(QuestWeekView, questNode);
    UI_NODE(Button, topUpBtn);
    UI_NODE(Node, topUpDiBg);
    UI_NODE(Node, topUpChoiceBtn);
    UI_NODE(DotView, topUpTip);
    UI_NODE(Node, topUpNode);
    UI_NODE(List<TopUpTier>, topUpContent);
    UI_NODE(TimerWrapper, topUpTime);

    std::string Event() const override { return NewcomerEvent::Event; }
    void OnInit() override {
        questTip.Follow("newbie.quests");
        topUpTip.Follow("newbie.topUp");
        Click(questBtn, [this] { Show(Tab::Quest); });
        Click(topUpBtn, &HomeNewBie::OnTopUpTabBtnClick);
    }
    void OnOpen() override {
        NewcomerEvent::Begin();
        questNode.Show(NewcomerEvent::Week());
        EventForm::OnOpen();
        Show(Tab::Quest);
        Run(MemberRechargeController::RefreshPanelData());
    }
    void OnRefresh() override;
    void Show(Tab tab);
    Task<> OnTopUpTabBtnClick();
};
REGISTER_FORM(HomeNewBie, "HomeNewbie");

void HomeNewBie::OnRefresh() {
    questNode.Refresh();
    topUpTime.SetEndAt(ThisRun().EndsAt());
    std::vector<TopUpTier> tiers = MemberRechargeController::Panel().itemList;
    std::ranges::stable_sort(tiers, {}, [](const TopUpTier& tier) {
        const int turn = tier.status == TopUpStatusCanClaim ? 0 : tier.status == TopUpStatusNotDone ? 1 : 2;
        return std::pair(turn, tier.amount);
    });
    topUpContent.Show(tiers);
}

void HomeNewBie::Show(Tab tab) {
    const bool isQuest = tab == Tab::Quest;
    for (Node* node : {&questNode.GetNode(), &questChoiceBtn, &topUpDiBg}) node->SetActive(isQuest);
    for (Node* node : {&topUpNode, &topUpChoiceBtn, &questDiBg}) node->SetActive(!isQuest);
}

Task<> HomeNewBie::OnTopUpTabBtnClick() {
    const auto panel = co_await Ask(MemberRechargeApi::GetPanel());
    if (!panel) co_return;
    Show(Tab::TopUp);
}

Task<> HomeNewBie::ClaimTopUpReward(const TopUpTier& tier) {
    constexpr int OfTiers = 9'000'000;  // apart from the bags of packs
    GiftBagVo gift;
    gift.Id = OfTiers + static_cast<int>(tier.configId);
    gift.CanPurchaseCount = 1;
    gift.Rewards = RewardUtil::coverReward(tier.rewards);
    const auto chosen = RewardChoice::ChosenOf(gift);
    if (!chosen) co_return;
    const NetWait wait;
    const auto rewards = co_await MemberRechargeController::ClaimTopUpReward(tier.configId, *chosen);
    if (rewards.empty()) co_await MemberRechargeController::RefreshPanelData();
    ShowRewards(rewards);
}

class HomeNewBieTopUpItem final : public ItemView<TopUpTier> {
    UI_NODE(Button, claimBtn);
    UI_NODE(Button, goNowBtn);

    void OnInit() override {
        Click(claimBtn, &HomeNewBieTopUpItem::OnClaimBtnClick);
        Click(goNowBtn, [this] { Owner<HomeNewBie>().GoToShop(); });
    }
    void OnShow() override {
        const double paid = MemberRechargeController::Panel().totalCharge;
        ShowQuest(*this, {.TaskName = "Cumulative Recharge: USD #num#",
                          .NowCondition = static_cast<std::int64_t>(std::min(paid, static_cast<double>(Data().amount))),
                          .TotalCondition = static_cast<std::int64_t>(Data().amount),
                          .RewardsDtos = RewardUtil::coverReward(Data().rewards),
                          .ReceiveType = Data().status == TopUpStatusClaimed});
    }
    Task<> OnClaimBtnClick() {
        const TopUpTier tier = Data();
        co_await Owner<HomeNewBie>().ClaimTopUpReward(tier);
    }
};
REGISTER_ITEM(HomeNewBieTopUpItem);

}  // namespace
}  // namespace kelvrax
