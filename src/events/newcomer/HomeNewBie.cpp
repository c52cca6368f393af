// A newcomer's first week: the quests of each day, the boxes that their points open, and gifts for what was paid.
#include "data/player/offers/MemberRechargeController.h"
#include "events/newcomer/NewcomerEvent.h"
#include "events/recharge/TopUpItem.h"
#include "ui/Ask.h"
#include "ui/events/EventForm.h"
#include "ui/home/DotView.h"

namespace kelvrax {
namespace {

Task<std::vector<RewardsDto>> ClaimTopUpReward(std::int32_t tier, std::vector<RewardsDto> chosen) {
    const auto rewards = co_await MemberRechargeController::ClaimTopUpReward(tier, chosen);
    if (rewards.empty()) co_await MemberRechargeController::RefreshPanelData();
    co_return rewards;
}

class HomeNewBie final : public EventForm<> {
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
    UI_NODE(List<TopUpRow>, topUpContent);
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
        questNode.Show(NewcomerEvent::Week(), true);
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
    const RechargeMemberPanelResp& panel = MemberRechargeController::Panel();
    topUpContent.Show(TopUpRow::Of(panel.itemList, panel.totalCharge, ClaimTopUpReward));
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

}  // namespace
}  // namespace kelvrax
