// A newcomer's first week: the quests of each day, the boxes that their points open, and gifts for what was paid.
#include "commerce/packs/RewardChoice.h"
#include "data/EnumMaterial.h"
#include "data/player/offers/MemberRechargeController.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/draw/Bar.h"
#include "engine/motion/Tween.h"
#include "engine/motion/Waits.h"
#include "engine/ui/ScrollView.h"
#include "events/newcomer/NewcomerEvent.h"
#include "framework/events/NavigationEvents.h"
#include "ui/Ask.h"
#include "ui/OpenUIForm.h"
#include "ui/events/EventForm.h"
#include "ui/home/DotView.h"
#include "ui/items/ShowQuest.h"
#include "ui/ladders/LadderList.h"
#include "ui/rewards/RewardFly.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

using TopUpTier = RechargeActivityItemDto;

class HomeNewBie final : public EventForm<> {
public:
    void SelectDay(int day);
    Task<> ClaimQuests(const QuestDto& quest, Node& row);
    Task<> ClaimTopUpReward(const TopUpTier& tier);
    void CloseBoxes();
    void GoTo(const std::string& page, const std::string& section = {}) {
        Close();
        Fire(QuestGoToPagesEventArgs{.PageType = page, .Section = section});
    }

private:
    enum class Tab { Quest, TopUp };

    UI_NODE(Button, questBtn);
    UI_NODE(Node, questDiBg);
    UI_NODE(Node, questChoiceBtn);
    UI_NODE(DotView, questTip);
    UI_NODE(Node, questNode);
    UI_NODE(Button, topUpBtn);
    UI_NODE(Node, topUpDiBg);
    UI_NODE(Node, topUpChoiceBtn);
    UI_NODE(DotView, topUpTip);
    UI_NODE(Node, topUpNode);
    UI_NODE(Node, expBg);
    UI_NODE(MaterialCounter, expText);
    UI_NODE(engine::Bar, expSlider);
    UI_NODE(LadderList, boxBtnList);
    UI_NODE(List<int>, dayBtnList);
    UI_NODE(List<QuestDto>, dayContent);
    UI_NODE(List<TopUpTier>, topUpContent);
    UI_NODE(TimerWrapper, txtLeft);
    UI_NODE(TimerWrapper, topUpTime);
    UI_NODE(Button, btnCloseBox);

    std::string Event() const override { return NewcomerEvent::Event; }
    void OnInit() override;
    void OnOpen() override;
    void OnRefresh() override;
    void Show(Tab tab);
    Task<> OnTopUpTabBtnClick();

    int day_ = 1;
    bool leaving_ = false;  // a row that was claimed
};
REGISTER_FORM(HomeNewBie, "HomeNewbie");

void HomeNewBie::OnInit() {
    expText.Count(EnumMaterial::Activation, expBg);
    questTip.Follow("newbie.quests");
    topUpTip.Follow("newbie.topUp");
    Click(questBtn, [this] { Show(Tab::Quest); });
    Click(topUpBtn, &HomeNewBie::OnTopUpTabBtnClick);
    Click(btnCloseBox, [this] { CloseBoxes(); });
}

// On the first day with something to take, else on today's
void HomeNewBie::OnOpen() {
    NewcomerEvent::Begin();
    day_ = std::clamp(ThisRun().Day(), 1, NewcomerEvent::Days);
    for (int day = day_; day > 0; --day)
        if (QuestController::HasReward(NewcomerEvent::QuestsOf(day))) day_ = day;
    leaving_ = false;
    EventForm::OnOpen();
    Show(Tab::Quest);
    Run(MemberRechargeController::RefreshPanelData());
}

void HomeNewBie::OnRefresh() {
    if (leaving_) return;
    CloseBoxes();
    boxBtnList.Show(NewcomerEvent::Boxes);
    expSlider.SetValue(NewcomerEvent::Boxes.Filled());
    dayBtnList.Clear();
    for (int day = 1; day <= NewcomerEvent::Days; ++day) dayBtnList.Add(day);
    for (View* view : dayBtnList.Views())
        view->Bind<Node>("SelectBtn").SetActive(dayBtnList.RecordOf(*view) == day_);
    dayContent.Show(QuestController::Find(NewcomerEvent::QuestsOf(day_)));
    for (TimerWrapper* time : {&txtLeft, &topUpTime}) time->SetEndAt(ThisRun().EndsAt());

    std::vector<TopUpTier> tiers = MemberRechargeController::Panel().itemList;
    std::ranges::stable_sort(tiers, {}, [](const TopUpTier& tier) {
        const int turn = tier.status == TopUpStatusCanClaim ? 0 : tier.status == TopUpStatusNotDone ? 1 : 2;
        return std::pair(turn, tier.amount);
    });
    topUpContent.Show(tiers);
}

void HomeNewBie::SelectDay(int day) {
    if (day == day_ || day > ThisRun().Day()) return;
    day_ = day;
    OnRefresh();
    dayContent.GetNode().GetInParents<engine::ScrollView>()->SetPosition({0, 1});
}

void HomeNewBie::Show(Tab tab) {
    const bool isQuest = tab == Tab::Quest;
    for (Node* node : {&questNode, &questChoiceBtn, &topUpDiBg}) node->SetActive(isQuest);
    for (Node* node : {&topUpNode, &topUpChoiceBtn, &questDiBg}) node->SetActive(!isQuest);
}

Task<> HomeNewBie::OnTopUpTabBtnClick() {
    const auto panel = co_await Ask(MemberRechargeApi::GetPanel());
    if (!panel) co_return;
    Show(Tab::TopUp);
}

// A single one sends its points to the bar and makes room; several are shown together.
Task<> HomeNewBie::ClaimQuests(const QuestDto& quest, Node& row) {
    const Ref<Node> leaves(row);
    const engine::Vec2 from = row.WorldMatrix() * row.LocalRect().Center();
    leaving_ = true;
    const std::vector<RewardsDto> rewards = NewcomerEvent::ClaimQuests();
    if (rewards.size() > quest.RewardsDtos.size()) {
        ShowRewards(rewards);
    } else if (leaves) {
        for (const RewardsDto& reward : rewards)
            OpenUIForm(EnumUIForm::RewardFly, UIFlyMaterialParam{.RewardsDtos = reward, .BeginPos = from});
        constexpr float Seconds = 0.25f;
        engine::Tween::Fade(*leaves, 0, Seconds).SetRealTime();
        co_await engine::RealSeconds(Seconds);
    }
    leaving_ = false;
    OnRefresh();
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

void HomeNewBie::CloseBoxes() {
    for (View* box : boxBtnList.GetNode().GetAllInChildren<View>())
        if (Node* popup = box->Find<Node>("BoxRewardOne")) popup->SetActive(false);
    btnCloseBox.GetNode().SetActive(false);
}

// ---- its rows

class HomeNewBieDayBtn final : public ItemView<int> {
    UI_NODE(Label, txtDay);
    UI_NODE(Node, LockNode);
    UI_NODE(Node, TipNode);

    void OnInit() override {
        Click(*GetNode().Get<Button>(), [this] { Owner<HomeNewBie>().SelectDay(Data()); });
    }
    void OnShow() override {
        const bool hasCome = Data() <= Runs::Find(NewcomerEvent::Event).Day();
        txtDay.SetText(std::to_string(Data()));
        LockNode.SetActive(!hasCome);
        TipNode.SetActive(hasCome && QuestController::HasReward(NewcomerEvent::QuestsOf(Data())));
    }
};
REGISTER_ITEM(HomeNewBieDayBtn);

// One that is still shut shows what is in it.
class HomeNewBieBox final : public LadderItem {
    UI_NODE(Button, BoxBtn);
    UI_NODE(Node, BoxLight);
    UI_NODE(Node, BoxOpen);
    UI_NODE(Node, BoxUnOpen);
    UI_NODE(Label, boxExpNum);
    UI_NODE(Node, BoxRewardOne);
    UI_NODE(List<CommonItemData>, BoxRewardOneItem);

    void OnInit() override { Click(BoxBtn, &HomeNewBieBox::OnBoxBtnClick); }
    void OnShow() override {
        const LadderRow& row = Data();
        const int big = row.index == 7 ? 2 : row.index == 2 || row.index == 4 ? 1 : 0;
        Markup::Set(BoxOpen, "src", fmt::format("item.{}", 3001 + big));
        BoxOpen.SetAlpha(row.isClaimed ? 0.5f : 1);
        BoxLight.SetActive(row.canClaim);
        BoxUnOpen.SetActive(row.isClaimed);
        boxExpNum.SetText(std::to_string(row.step.need));
    }
    void OnBoxBtnClick() {
        auto& form = Owner<HomeNewBie>();
        const bool wasOpen = BoxRewardOne.Active();
        if (Data().canClaim) return Owner<LadderList>().Claim();
        form.CloseBoxes();
        if (wasOpen || Data().isClaimed) return;
        BoxRewardOneItem.Clear();
        for (const RewardsDto& reward : RewardUtil::coverReward(Data().step.rewards.front()))
            BoxRewardOneItem.Add(GoodsOf(reward));
        BoxRewardOne.SetActive(true);
        form.Bind<Node>("btnCloseBox").SetActive(true);
    }
};
REGISTER_ITEM(HomeNewBieBox);

class HomeNewBieItem final : public ItemView<QuestDto> {
    UI_NODE(Button, claimBtn);
    UI_NODE(Button, goNowBtn);

    void OnInit() override {
        Click(claimBtn, &HomeNewBieItem::OnClaimBtnClick);
        Click(goNowBtn, [this] { Owner<HomeNewBie>().GoTo(std::string(Data().GoNowCategory)); });
    }
    void OnShow() override {
        GetNode().SetAlpha(1);
        ShowQuest(*this, Data());
    }
    Task<> OnClaimBtnClick() {
        const QuestDto quest = Data();
        co_await Owner<HomeNewBie>().ClaimQuests(quest, GetNode());
    }
};
REGISTER_ITEM(HomeNewBieItem);

class HomeNewBieTopUpItem final : public ItemView<TopUpTier> {
    UI_NODE(Button, claimBtn);
    UI_NODE(Button, goNowBtn);

    void OnInit() override {
        Click(claimBtn, &HomeNewBieTopUpItem::OnClaimBtnClick);
        Click(goNowBtn, [this] { Owner<HomeNewBie>().GoTo("Shop", "diamonds"); });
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
