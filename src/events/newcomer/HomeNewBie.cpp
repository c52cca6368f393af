// A newcomer's first week: the quests of each day, the boxes that their points open, and gifts for what was paid.
#include "data/player/offers/MemberRechargeController.h"
#include "events/newcomer/NewcomerEvent.h"
#include "events/recharge/TopUpItem.h"
#include "framework/ServerTimeComponent.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/events/EventForm.h"
#include "ui/home/DotView.h"

namespace kelvrax {
namespace {

constexpr const char* NotConnected = "Not connected to internet! Please connect and retry!";

// A failed request and an answer without rewards both give an empty list, but only the first shows
// a message. In both cases the panel is loaded anew before the caller goes on, so that the rows
// can show where the tier really stands.
Task<std::vector<RewardsDto>> ClaimTopUpReward(std::int32_t tier, std::vector<RewardsDto> chosen) {
    const auto given = co_await MemberRechargeController::ClaimTopUpReward(tier, chosen);
    if (!given) ShowNoAnswer();
    const std::vector<RewardsDto> rewards = given.value_or(std::vector<RewardsDto>());
    if (rewards.empty()) co_await MemberRechargeController::RefreshPanelData();
    co_return rewards;
}

// Opening and the Again button both lead to AskForTime, which hides both halves of the page. The
// answer then shows one of them: Normal, filled by Begin, or NotConnect with the button to try
// again.
class HomeNewBie final : public EventForm<> {
    enum class Tab { Quest, TopUp };

    UI_NODE(Label, titleText);
    UI_NODE(Node, Normal);
    UI_NODE(Node, NotConnect);
    UI_NODE(Button, Again);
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
        Click(Again, [this] { AskForTime(); });
    }
    // EventForm::OnOpen isn't called here but in Begin, once the time has come.
    void OnOpen() override { AskForTime(); }
    void OnRefresh() override;
    void AskForTime();
    void SetConnectedUI(bool connected);
    void Begin();
    void Show(Tab tab);
    Task<> OnTopUpTabBtnClick();
};
REGISTER_FORM(HomeNewBie);

// Which day it is only the server knows. Mostly it has said so before.
void HomeNewBie::AskForTime() {
    for (Node* node : {&Normal, &NotConnect}) node->SetActive(false);
    // The answer may arrive when the page is already closed; the Ref is then empty and nothing is
    // touched.
    const auto answer = [form = Ref<HomeNewBie>(this)](bool connected) {
        if (form) form->SetConnectedUI(connected);
    };
    ServerTimeComponent::GetServerTime([answer](DateTime) { answer(true); },
                                       [answer](std::string_view) { answer(false); });
}

void HomeNewBie::SetConnectedUI(bool connected) {
    Normal.SetActive(connected);
    NotConnect.SetActive(!connected);
    connected ? Begin() : ShowNoAnswer(NotConnected);
}

void HomeNewBie::Begin() {
    // Comes first, since the first visit stores the start date here, and the run behind the quests
    // and the end time is computed from it.
    NewcomerEvent::Begin();
    questNode.Show(NewcomerEvent::Week(), true);
    EventForm::OnOpen();
    Show(Tab::Quest);
    MemberRechargeController::RefreshPanelData().Start();  // the dots wait for it, too, also when the page has gone
}

void HomeNewBie::OnRefresh() {
    questNode.Refresh();
    topUpTime.SetEndAt(ThisRun().EndsAt());
    const RechargeMemberPanelResp& panel = MemberRechargeController::Panel();
    // The rows get the claim function handed in, so a claim from a row runs through the handling
    // of failures above.
    topUpContent.Show(TopUpRow::Of(panel.itemList, panel.totalCharge, ClaimTopUpReward));
}

void HomeNewBie::Show(Tab tab) {
    const bool isQuest = tab == Tab::Quest;
    // The choice node marks the open tab and the DiBg node the other one, which is why topUpDiBg
    // goes with the quests. Each of the six nodes stands in exactly one of the two lists, so every
    // call sets them all.
    for (Node* node : {&questNode.GetNode(), &questChoiceBtn, &topUpDiBg}) node->SetActive(isQuest);
    for (Node* node : {&topUpNode, &topUpChoiceBtn, &questDiBg}) node->SetActive(!isQuest);
    titleText.SetTerm(isQuest ? "Home/Newbie Quest" : "Home/Event Top-up");
}

// The tab changes only when a fresh panel has arrived; without one the player stays where they
// were and gets the message. The panel is stored before Show, so the page never opens on top-up
// data older than this click.
Task<> HomeNewBie::OnTopUpTabBtnClick() {
    // Lives as long as the coroutine, so the wait ends on the early return as well.
    const NetWait wait(0.5f);
    const auto panel = co_await MemberRechargeApi::GetPanel();
    if (!panel) co_return ShowNoAnswer(NotConnected);
    MemberRechargeController::UpdateFromPanelData(*panel);
    Show(Tab::TopUp);
    topUpContent.GetNode().GetInParents<engine::ScrollView>()->SetPosition({0, 1});
}

}  // namespace
}  // namespace kelvrax
