/*
 * Gathers the quests of a seven-day run with the boxes that their points open, and shows them in a
 * panel. QuestWeek holds keys and functions that look things up when asked, so a copy of it stays
 * current. QuestWeekView keeps such a copy and the chosen day, and Refresh rebuilds boxes, days
 * and quests from them. The items at the end reach the view through Owner: a day calls SelectDay,
 * a quest calls Claim, and a box claims through the ladder list or opens its popup.
 */
#include "events/quests/QuestWeek.h"

#include "data/player/events/EventRun.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/tasks/DataSettingTask.h"
#include "engine/base/While.h"
#include "engine/motion/Tween.h"
#include "engine/motion/Waits.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/ShowQuest.h"
#include "ui/rewards/RewardFly.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {

QuestWeek QuestWeek::Of(std::string event, std::string category, std::string boxes, int points) {
    // Captured by value, as the ladder outlives the arguments of Of. Each step gets a list with
    // one rewards string, which QuestWeekBox takes with front().
    const auto steps = [boxes] {
        std::vector<LadderStep> all;
        for (const DRSettingActiveBox* box : GetData<DataSettingActiveBox>().FindByCategory(boxes))
            all.push_back({box->Id, box->Activation, {box->Rewards}});
        return all;
    };
    // The function in reached asks for the material count at each call, so the ladder needs no
    // update when points come in.
    Ladder ladder{.key = boxes + ".boxes",
                  .run = event,
                  .source = {"claim", "home_window", "quest_boxes", boxes, "material"},
                  .steps = steps,
                  .reached = [points] { return std::int64_t{MaterialDataManager::GetMaterialCount(points)}; }};
    return {event, {.category = std::move(category), .run = event}, points, std::move(ladder)};
}

int QuestWeek::Today() const {
    const EventRun run = Runs::Find(event);
    // Day 9 of a longer run gives 7. A run that isn't on gives 0, and the loops over the days then
    // do nothing.
    return run.IsOn() ? std::min(run.Day(), Days) : 0;
}
QuestList QuestWeek::QuestsOf(int day) const {
    QuestList one = quests;
    one.day = day;
    return one;
}
int QuestWeek::CountDone() const {
    std::ptrdiff_t done = 0;
    for (int day = 1, today = Today(); day <= today; ++day)
        done += std::ranges::count_if(QuestController::Find(QuestsOf(day)), &QuestDto::CanClaim);
    return static_cast<int>(done);
}
bool QuestWeek::HasReward() const {
    const int today = Today();
    for (int day = 1; day <= today; ++day)
        if (QuestController::HasReward(QuestsOf(day))) return true;
    // Without the check on today, a box could still count as a reward while the run isn't on.
    return today > 0 && boxes.HasReward();
}
std::vector<RewardsDto> QuestWeek::ClaimQuests() const {
    std::vector<RewardsDto> all;
    for (int day = 1, today = Today(); day <= today; ++day)
        for (RewardsDto& reward : QuestController::ClaimAll(QuestsOf(day))) all.push_back(std::move(reward));
    // The days are claimed one by one, so the same reward can come from several of them.
    return RewardUtil::MergeRewards(all);
}

void QuestWeekView::OnInit() {
    Click(btnCloseBox, [this] { CloseBoxes(); });
}

void QuestWeekView::Show(const QuestWeek& week, bool isForNewcomers) {
    week_ = week;
    isForNewcomers_ = isForNewcomers;
    leaving_ = false;
    // No count of points equals -1, so the next OnUpdate sets the bar even if the points are the
    // same as before.
    points_ = -1;
    day_ = std::max(week_.Today(), 1);
    // Goes back from today and overwrites day_ at each find, so the earliest day wins: on day 5
    // with rewards on days 2 and 4, day_ becomes 4 and then 2. With none it stays on today.
    for (int day = day_; isForNewcomers && day > 0; --day)
        if (QuestController::HasReward(week_.QuestsOf(day))) day_ = day;
    expText.Count(week_.points, expBg);
    Markup::Set(expBg, "src", fmt::format("item.{}", week_.points));
    Refresh();
}

void QuestWeekView::Refresh() {
    // A rebuild would pull away the claimed row while it fades; Claim refreshes when that is over.
    // The event is empty until the first Show.
    if (leaving_ || week_.event.empty()) return;
    boxBtnList.Show(week_.boxes, {.stays = true});
    dayBtnList.Clear();
    for (int day = 1; day <= QuestWeek::Days; ++day) dayBtnList.Add(day);
    for (View* view : dayBtnList.Views()) view->Bind<Node>("SelectBtn").SetActive(dayBtnList.RecordOf(*view) == day_);
    dayContent.Show(QuestController::Find(week_.QuestsOf(day_)));
    txtLeft.SetEndAt(Runs::Find(week_.event).EndsAt());
}

// The bar grows as the points arrive.
void QuestWeekView::OnUpdate(FrameTime) {
    const std::int64_t points = expText.Seen();
    // Notes the count and stops if it is the old one, so the ladder is copied only when the bar
    // has to move.
    if (week_.event.empty() || std::exchange(points_, points) == points) return;
    Ladder boxes = week_.boxes;
    // Filled() should go by the count on display. The ladder's own function gives what the player
    // already has, and the bar would run ahead of the points still arriving.
    boxes.reached = [points] { return points; };
    expSlider.SetValue(boxes.Filled());
}

void QuestWeekView::SelectDay(int day) {
    if (day == day_ || day > week_.Today()) return;
    day_ = day;
    Refresh();
    // The old scroll position belonged to the other day's list.
    dayContent.GetNode().GetInParents<engine::ScrollView>()->SetPosition({0, 1});
}

// A newcomer's single one sends its points to the bar and makes room; others are shown together.
Task<> QuestWeekView::Claim(Node& row) {
    // Asked before ClaimQuests, which takes the done quests of all days so far and not just this
    // row's; afterwards the count would be another.
    const bool flies = isForNewcomers_ && week_.CountDone() == 1;
    const Ref<Node> leaves(row);
    const engine::Vec2 from = row.WorldMatrix() * row.LocalRect().Center();
    // Set before the claim, so a Refresh that comes during it leaves the row in place.
    engine::While leaving(leaving_);
    const std::vector<RewardsDto> rewards = week_.ClaimQuests();
    if (!flies) {
        ShowRewards(rewards);
    } else if (leaves) {
        if (week_.tellTaken) week_.tellTaken(day_, rewards);
        PlaySound(EnumSound::tf_addcoin);
        const engine::Vec2 bar = expBg.WorldMatrix() * expBg.LocalRect().Center();
        for (const RewardsDto& reward : rewards)
            OpenUIForm(EnumUIForm::RewardFly,
                       UIFlyMaterialParam{.RewardsDtos = reward, .BeginPos = from, .EndPos = bar});
        constexpr float Seconds = 0.25f;
        engine::Tween::Fade(*leaves, 0, Seconds).SetRealTime();
        co_await engine::RealSeconds(Seconds);
    }
    // Refresh returns at once while leaving_ is set, so this has to come first.
    leaving.End();
    Refresh();
    if (!flies) co_return;
    // The next one has come under the finger: a second tap would leave for where that is done.
    for (Button* button : dayContent.GetNode().GetAllInChildren<Button>()) button->Rest(1);
}

void QuestWeekView::CloseBoxes() {
    // Views without such a popup are passed over.
    for (View* box : boxBtnList.GetNode().GetAllInChildren<View>())
        if (Node* popup = box->Find<Node>("BoxRewardOne")) popup->SetActive(false);
    btnCloseBox.GetNode().SetActive(false);
}

namespace {

class QuestWeekDay final : public ItemView<int> {
    UI_NODE(Label, txtDay);
    UI_NODE(Node, LockNode);
    UI_NODE(Node, TipNode);

    void OnInit() override {
        Click(*GetNode().Get<Button>(), [this] { Owner<QuestWeekView>().SelectDay(Data()); });
    }
    void OnShow() override {
        const QuestWeek& week = Owner<QuestWeekView>().Week();
        const bool hasCome = Data() <= week.Today();
        txtDay.SetText(std::to_string(Data()));
        LockNode.SetActive(!hasCome);
        TipNode.SetActive(hasCome && QuestController::HasReward(week.QuestsOf(Data())));
    }
};
REGISTER_ITEM(QuestWeekDay);

// One that is still shut shows what is in it.
class QuestWeekBox final : public LadderItem {
    UI_NODE(Button, BoxBtn);
    UI_NODE(Node, BoxLight);
    UI_NODE(Node, BoxOpen);
    UI_NODE(Node, BoxUnOpen);
    UI_NODE(Label, boxExpNum);
    UI_NODE(Node, BoxRewardOne);
    UI_NODE(List<RewardsDto>, BoxRewardOneItem);

    void OnInit() override { Click(BoxBtn, &QuestWeekBox::OnBoxBtnClick); }
    // The index counts from 0: of 5 steps, the last has index 4.
    bool IsLast() const { return Data().index + 1 == std::ssize(Owner<QuestWeekView>().Week().boxes.steps()); }
    bool IsBig() const { return IsLast() || Data().step.rewards.front().find("&Equip") != std::string::npos; }
    void OnShow() override {
        // Redrawing one box shuts the popups of all, as an open one may show what no longer holds.
        Owner<QuestWeekView>().CloseBoxes();
        const LadderRow& row = Data();
        // IsLast is asked first, because IsBig is true for the last box as well.
        Markup::Set(BoxOpen, "src", fmt::format("item.{}", IsLast() ? 3003 : IsBig() ? 3002 : 3001));
        BoxOpen.SetAlpha(row.isClaimed ? 0.5f : 1);
        BoxLight.SetActive(row.canClaim);
        BoxUnOpen.SetActive(row.isClaimed);
        boxExpNum.SetText(std::to_string(row.step.need));
    }
    void OnBoxBtnClick() {
        auto& week = Owner<QuestWeekView>();
        // Read before CloseBoxes hides the popup; otherwise a second tap would open it again
        // instead of shutting it.
        const bool wasOpen = BoxRewardOne.Active();
        if (Data().canClaim) return Owner<LadderList>().Claim();
        week.CloseBoxes();
        if (Data().isClaimed && IsBig()) ShowTip("Reward has been claimed!");
        if (wasOpen || Data().isClaimed) return;
        BoxRewardOneItem.Show(RewardUtil::Read(Data().step.rewards.front()));
        BoxRewardOne.SetActive(true);
        week.ShowMask();
    }
};
REGISTER_ITEM(QuestWeekBox);

class QuestWeekItem final : public ItemView<QuestDto> {
    UI_NODE(Button, claimBtn);
    UI_NODE(Button, goNowBtn);

    void OnInit() override {
        Click(claimBtn, &QuestWeekItem::OnClaimBtnClick);
        ClickOnce(goNowBtn, [this] {  // or the second tap beside an open box would leave
            // Copied, because the item belongs to the form that closes before GoToQuest needs the
            // quest.
            const QuestDto quest = Data();
            Owner<engine::UIForm>().Close("");
            GoToQuest(quest);
        });
    }
    void OnShow() override {
        // Claim fades a row to 0, and a view that is used again would stay invisible.
        GetNode().SetAlpha(1);
        const EventRun run = Runs::Find(Owner<QuestWeekView>().Week().event);
        ShowQuest(*this, Data(), run.Now() != EventRun::Late);
    }
    Task<> OnClaimBtnClick() { co_await Owner<QuestWeekView>().Claim(GetNode()); }
};
REGISTER_ITEM(QuestWeekItem);

}  // namespace
}  // namespace kelvrax
