/*
 * Shows the daily, weekly, sign-in and achievement pages and passes claims on to the controllers.
 * ShowAll rebuilds the rows of all pages from the controllers' state, on opening, on a new day and
 * when the player changes, and ShowChanges compares them by Look. Taps on items come back through
 * the public methods. Quests and activity boxes are claimed at once and end in ShowTaken, while
 * the sign-in and its day boxes open a form of their own for the claim.
 */
#include "home/quests/HomeQuest.h"

#include "data/player/Dots.h"
#include "data/player/daily/DailyClaim.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/draw/Bar.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/HomeIconEvents.h"
#include "home/quests/QuestItems.h"
#include "ui/OpenUIForm.h"
#include "ui/ShowChanges.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// The page is shown anew once a minute and more. What looks the same stays, with the contents that the player has
// opened.
struct Look {
    // The overload is chosen by the type of the row, so one Look serves each list that goes
    // through ShowChanges. Progress and claim state are part of the key, so a change in them makes
    // the row count as different.
    auto operator()(const QuestRow& row) const {
        const QuestDto& quest = row.Quest;
        return std::tuple(quest.TaskId, quest.NowCondition, quest.TotalCondition, quest.ReceiveType,
                          Goods(quest.RewardsDtos));
    }
    auto operator()(const QuestBoxRow& row) const {
        return std::tuple(row.Box.Row, row.Box.HasClaimed, row.Box.CanClaim, Goods(row.Box.RewardsDtos));
    }
    auto operator()(const DailyBoxDto& box) const {
        return std::tuple(box.Index, box.Days, box.ReviceType, box.CanRevcice, Goods(box.RewardsDtos));
    }
    // Turns the rewards into one string, which the tuples can compare directly.
    static std::string Goods(const std::vector<RewardsDto>& rewards) { return RewardUtil::ToConfigStr(rewards); }
};

}  // namespace

REGISTER_FORM(HomeQuest);

void HomeQuest::OnInit() {
    Click(btnSign, [this] { Sign(); });
}

void HomeQuest::OnOpen() {
    engine::PageTab* const tabs[] = {&tabDaily, &tabWeekly, &tabSign, &tabFeats};
    // Keeps the index inside tabs: a Type of 7 gives 3, and -1 gives 0.
    const int asked = Param() ? std::clamp(Param()->Type, 0, 3) : 0;
    // 0 stands for no particular wish, so FirstDue decides then. If only the weekly page has a
    // reward, that page opens.
    tabs[asked > 0 ? asked : FirstDue()]->Select();
    ShowAll();
    On<NewDayEventArgs>([this](const NewDayEventArgs&) { ShowAll(); });
    Dot::Watch();
    On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { ShowAll(); });
}

// The first page with something to take, else the first of all.
int HomeQuest::FirstDue() {
    // The checks follow the order of the tabs, and the results are indexes into the array in
    // OnOpen.
    if (QuestController::HasReward(QuestPeriod::Day)) return 0;
    if (QuestController::HasReward(QuestPeriod::Week)) return 1;
    if (SignIn::CanSign() || DailyController::HasReward()) return 2;
    return QuestController::HasReward(Achievements) ? 3 : 0;
}

void HomeQuest::ShowAll() {
    ShowQuests(QuestPeriod::Day, "Daily");
    ShowQuests(QuestPeriod::Week, "Weekly");
    ShowSignIn();
    ShowFeats();
}

// The page name is the end of the node names: "Daily" leads to listDaily, boxesDaily, txtDaily,
// barDaily and tipDaily. The markup has to use the same names.
void HomeQuest::ShowQuests(QuestPeriod period, const std::string& page) {
    std::vector<QuestRow> rows;
    for (const QuestDto& quest : QuestController::FindQuests(period)) rows.push_back({period, quest});
    ShowChanges(Bind<List<QuestRow>>("list" + page), rows, Look());
    std::vector<QuestBoxRow> boxes;
    for (const ActiveBoxDto& box : QuestController::FindBoxes(period)) boxes.push_back({period, box});
    ShowChanges(Bind<List<QuestBoxRow>>("boxes" + page), boxes, Look());
    const int points = QuestController::Points(period);
    Bind<Label>("txt" + page).SetText(std::to_string(points));
    // The need of the last box is the full length of the bar, so the boxes have to come in rising
    // order. With 45 points and a last box at 100 the bar stands at 0.45. Without boxes, 1 avoids
    // a division by zero.
    const int all = boxes.empty() ? 1 : boxes.back().Box.Row->Activation;
    Bind<engine::Bar>("bar" + page).SetValue(std::min(1.f, static_cast<float>(points) / static_cast<float>(all)));
    Bind<Node>("tip" + page).SetActive(QuestController::HasReward(period));
}

void HomeQuest::ShowSignIn() {
    // The days have no overload in Look, so this list is shown without a comparison.
    listSign.Show(SignIn::Week());
    ShowChanges(boxesSign, DailyController::Boxes(), Look());
    tipSign.SetActive(SignIn::CanSign() || DailyController::HasReward());
    signOff.SetActive(!SignIn::CanSign());
}

void HomeQuest::ShowFeats() {
    std::vector<QuestRow> rows;
    // The empty period marks the row as an achievement, and Claim goes by that.
    for (const QuestDto& quest : QuestController::Find(Achievements)) rows.push_back({{}, quest});
    ShowChanges(listFeats, rows, Look());
    tipFeats.SetActive(QuestController::HasReward(Achievements));
}

void HomeQuest::Claim(const QuestRow& row) {
    // For a daily or weekly quest just this one is claimed, but a tap on any achievement claims
    // all that are ready.
    ShowTaken(row.Period ? QuestController::Claim(*row.Period, row.Quest.TaskId)
                         : QuestController::ClaimAll(Achievements));
}

void HomeQuest::OpenBox(QuestPeriod period, int boxId) {
    ShowTaken(QuestController::OpenBox(period, boxId));
}

void HomeQuest::Sign() {
    const std::vector<SignDay> week = SignIn::Week();
    // Both the button and a tap on a day lead here, so the day is looked up again at this moment.
    // Without a next day there is only a tip.
    const auto next = std::ranges::find_if(week, &SignDay::IsNext);
    if (next == week.end()) return ShowTip("No Reward!");
    OpenUIForm(EnumUIForm::DailyGift, DailyClaim::Of(*next));
}

void HomeQuest::OpenDayBox(const DailyBoxDto& box) {
    if (!DailyController::CanClaim(box)) return ShowTip("Please claim the previous reward first");
    OpenUIForm(EnumUIForm::DailyBoxGift, DailyClaim::Of(box));
}

void HomeQuest::ShowTaken(const std::vector<RewardsDto>& rewards) {
    constexpr int Quests = 6;
    // The pages are redrawn first, so they already show the new state behind the rewards.
    ShowAll();
    Fire(RefreshHomeModelIconsEventArg::Create4Unlock(Quests));
    rewards.empty() ? ShowTip("No Reward!") : ShowRewards(rewards);
}

}  // namespace kelvrax
