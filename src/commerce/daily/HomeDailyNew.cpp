/*
 * Fills the sign-in window and leads a tap on a day or a box to the form that claims it. The items
 * of both lists only draw their data and hand the tap to the window that owns them. All that is
 * seen goes through Refresh, which runs at opening, after the boxes were asked for and whenever
 * the player changes. Between those runs only shownDays_ is kept, so that a box the player is
 * looking at stays in view.
 */
#include "commerce/daily/HomeDailyNew.h"

#include "data/player/Dots.h"
#include "data/player/daily/DailyClaim.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/rewards/CommonRewardItem.h"
#include "ui/time/EndTimes.h"

namespace kelvrax {
namespace {

class DailyDayItem final : public ItemView<SignDay> {
    UI_NODE(Button, btnDay);
    UI_NODE(Node, active);
    UI_NODE(Node, claimed);
    UI_NODE(Label, day);
    UI_NODE(List<RewardsDto>, rewardContainer);

    void OnInit() override {
        Click(btnDay, [this] { Owner<HomeDailyNew>().OpenDay(Data()); });
    }
    void OnShow() override {
        day.SetTerm("common.quest.day", Data().Day);
        btnDay.GetNode().SetActive(Data().IsNext);  // over the goods: there a tap takes them
        active.SetActive(Data().IsNext);
        claimed.SetActive(Data().IsTaken);
        rewardContainer.Show(SignIn::RewardsOf(Data().Day));
    }
};
REGISTER_ITEM(DailyDayItem);

class HomeDailyBox final : public ItemView<DailyBoxDto> {
    UI_NODE(Button, BoxBtn);
    UI_NODE(Node, BoxLight);
    UI_NODE(Node, BoxOpen);
    UI_NODE(Node, BoxUnOpen);
    UI_NODE(Label, BoxOpenText);

    void OnInit() override {
        Click(BoxBtn, [this] { Owner<HomeDailyNew>().OpenBox(Data()); });
    }
    void OnShow() override {
        BoxOpen.SetActive(!Data().ReviceType);
        BoxUnOpen.SetActive(Data().ReviceType);
        // Lit under the same two conditions that let OpenBox go on towards a claim.
        BoxLight.SetActive(Data().CanRevcice && !Data().ReviceType);
        BoxOpenText.SetText(std::to_string(Data().Days));
    }
};
REGISTER_ITEM(HomeDailyBox);

// One dot for both halves of the window. DailyLoginIcon finds it by this text, so the two have to
// be changed together.
const Dot dailyLogin("dailyLogin", [] { return SignIn::CanSign() || DailyController::HasReward(); });

class DailyLoginIcon final : public SpecialUnlockHandler {
    std::string DotName() const override { return "dailyLogin"; }
};
REGISTER_HOME_ICON(DailyLoginIcon, "Common", 135);

}  // namespace

REGISTER_FORM(HomeDailyNew);

void HomeDailyNew::OnInit() {
    Click(again, &HomeDailyNew::AskAgain);
}

void HomeDailyNew::OnOpen() {
    Bind<DailyNewReward>("DailyNewReward");
    shownDays_ = 0;
    // Drawn once with what is known already, so the week is there before the answer about the
    // boxes comes.
    Refresh();
    Run(AskForBoxes());
    Dot::Watch();
    On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { Refresh(); });
}

Task<> HomeDailyNew::AskForBoxes() {
    co_await DailyController::refreshDailyBox();
    Refresh();
}
// Only a retry by hand tells of a failure with a tip. At opening the NotConnection node has to do.
Task<> HomeDailyNew::AskAgain() {
    co_await AskForBoxes();
    if (DailyController::Boxes().empty()) ShowNoAnswer("Not connected to internet! Please connect and retry!");
}

void HomeDailyNew::Refresh() {
    dayList.Show(SignIn::Week());
    const std::vector<DailyBoxDto> boxes = DailyController::Boxes();
    boxNode.SetActive(!boxes.empty());
    NotConnection.SetActive(boxes.empty());
    // Everything below needs at least one box, boxes.back() above all.
    if (boxes.empty()) return;
    boxList.Show(boxes);
    totalDays.SetText(std::to_string(DailyController::Days()));
    // The last box is the full length of the bar: if it stands at 28 days, 7 days fill a quarter,
    // and 30 are held at 1.
    progress.SetValue(
        std::min(1.f, static_cast<float>(DailyController::Days()) / static_cast<float>(boxes.back().Days)));
    const auto shown = std::ranges::find(boxes, shownDays_, &DailyBoxDto::Days);
    // The box the player tapped stays in view only while it can't be claimed yet. Once it can, or
    // when shownDays_ fits no box, the goods of the next one are shown.
    const bool looksAhead = shown != boxes.end() && !shown->CanRevcice;
    ShowGoods(looksAhead ? *shown : *DailyController::Next());
    // Must come after ShowGoods, which has just set shownDays_ to the days of the next box.
    if (!looksAhead) shownDays_ = 0;  // the next cycle has a box of as many days, too
}

void HomeDailyNew::ShowGoods(const DailyBoxDto& box) {
    shownDays_ = box.Days;
    description.SetTerm("shops.signin.days", box.Days);
    // A copy, because the counts are multiplied: the window shows what an advert would bring,
    // while the box keeps its plain counts.
    std::vector<RewardsDto> rewards = box.RewardsDtos;
    for (RewardsDto& reward : rewards) reward.SetCount(reward.GetCount() * DailyClaim::ForAdvert);
    rewardList.Show(rewards);
}

void HomeDailyNew::OpenDay(const SignDay& day) {
    OpenUIForm(EnumUIForm::DailyGift, DailyClaim::Of(day));
}

// A box already taken or not yet reached only shows its goods. One that is reached but not next in
// turn gives a tip, and the rest open the form.
void HomeDailyNew::OpenBox(const DailyBoxDto& box) {
    if (box.ReviceType || !box.CanRevcice) return ShowGoods(box);
    if (!DailyController::CanClaim(box)) return ShowTip("Please claim the previous reward first");
    OpenUIForm(EnumUIForm::DailyBoxGift, DailyClaim::Of(box));
}

}  // namespace kelvrax
