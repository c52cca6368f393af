#include "home/quests/HomeQuest.h"

#include "engine/draw/Bar.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/HomeIconEvents.h"
#include "home/quests/QuestItems.h"
#include "store/GiftBagController.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {

REGISTER_FORM(HomeQuest);

void HomeQuest::OnInit() {
    Click(btnSign, [this] { Sign(); });
}

void HomeQuest::OnOpen() {
    engine::PageTab* const tabs[] = {&tabDaily, &tabWeekly, &tabSign, &tabFeats};
    const int asked = Param() ? std::clamp(Param()->Type, 0, 3) : 0;
    tabs[asked > 0 ? asked : FirstDue()]->Select();
    ShowAll();
    On<NewDayEventArgs>([this](const NewDayEventArgs&) { ShowAll(); });
}

// The first page with something to take, else the first of all.
int HomeQuest::FirstDue() {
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

void HomeQuest::ShowQuests(QuestPeriod period, const std::string& page) {
    std::vector<QuestRow> rows;
    for (const QuestDto& quest : QuestController::FindQuests(period)) rows.push_back({period, quest});
    Bind<List<QuestRow>>("list" + page).Show(rows);
    std::vector<QuestBoxRow> boxes;
    for (const ActiveBoxDto& box : QuestController::FindBoxes(period)) boxes.push_back({period, box});
    Bind<List<QuestBoxRow>>("boxes" + page).Show(boxes);
    const int points = QuestController::Points(period);
    Bind<Label>("txt" + page).SetText(std::to_string(points));
    const int all = boxes.empty() ? 1 : boxes.back().Box.Row->Activation;
    Bind<engine::Bar>("bar" + page).SetValue(std::min(1.f, static_cast<float>(points) / static_cast<float>(all)));
    Bind<Node>("tip" + page).SetActive(QuestController::HasReward(period));
}

void HomeQuest::ShowSignIn() {
    listSign.Show(SignIn::Week());
    boxesSign.Show(DailyController::Boxes());
    tipSign.SetActive(SignIn::CanSign() || DailyController::HasReward());
    signOff.SetActive(!SignIn::CanSign());
}

void HomeQuest::ShowFeats() {
    std::vector<QuestRow> rows;
    for (const QuestDto& quest : QuestController::Find(Achievements)) rows.push_back({{}, quest});
    listFeats.Show(rows);
    tipFeats.SetActive(QuestController::HasReward(Achievements));
}

void HomeQuest::Claim(const QuestRow& row) {
    ShowTaken(row.Period ? QuestController::Claim(*row.Period, row.Quest.TaskId)
                         : QuestController::ClaimAll(Achievements));
}

void HomeQuest::OpenBox(QuestPeriod period, int boxId) {
    ShowTaken(QuestController::OpenBox(period, boxId));
}

void HomeQuest::Sign() {
    ShowTaken(SignIn::Sign());
}

void HomeQuest::OpenDayBox(const DailyBoxDto& box) {
    if (!DailyController::CanClaim(box)) return ShowTip("Please claim the previous reward first");
    Run(TakeDayBox(box));
}
Task<> HomeQuest::TakeDayBox(DailyBoxDto box) {
    const bool canDraw = co_await GiftBagController::CheckShards(box.RewardsDtos);
    if (canDraw) ShowTaken(DailyController::Claim(box, 1));
}

void HomeQuest::ShowTaken(const std::vector<RewardsDto>& rewards) {
    constexpr int Quests = 6;
    ShowAll();
    Fire(RefreshHomeModelIconsEventArg::Create4Unlock(Quests));
    rewards.empty() ? ShowTip("No Reward!") : ShowRewards(rewards);
}

}  // namespace kelvrax
