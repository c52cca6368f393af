// What belongs to the anniversary's fireworks: its packs, chances and past draws, and the rewards for coins that were
// spent.
#include "data/player/rewards/RewardUtil.h"
#include "engine/draw/Bar.h"
#include "engine/ui/ScrollView.h"
#include "events/EventBag.h"
#include "events/gala/GalaFireworkController.h"
#include "framework/text/DateTimeUtility.h"
#include "store/GiftBagController.h"
#include "ui/dialogs/UITip.h"
#include "ui/events/EventForm.h"
#include "ui/ladders/LadderList.h"
#include "ui/rewards/StepGift.h"

namespace kelvrax {
namespace {

// OnOpen starts AskForCounts and does not wait for it, so the form stands open while the counts
// are on their way. They bring a new OnRefresh only when the answer is true.
class GalaFireworkPackage final : public EventForm<> {
    UI_NODE(List<EventBag>, itemContainer);
    std::string Event() const override { return GalaFireworkController::Event; }
    UI_NODE(TimerWrapper, timerWrapper);

    void OnOpen() override {
        EventForm::OnOpen();
        Run(AskForCounts());
    }
    Task<> AskForCounts() {
        const bool isNew = co_await GiftBagController::AskForCounts(GalaFireworkController::ActId);
        if (isNew) OnRefresh();
    }
    void OnRefresh() override {
        if (ThisRun().Now() == EventRun::Late) {  // nobody could use what they buy
            ShowTip("Event Ended");
            return Close();
        }
        std::vector<EventBag> packs = EventBag::Of(GalaFireworkController::ActId);
        // Sorted by the bag's Id, so the packs keep their places from one refresh to the next,
        // whatever order EventBag::Of gives them in.
        std::ranges::sort(packs, {}, [](const EventBag& pack) { return pack.bag.Id; });
        itemContainer.Show(packs);
        timerWrapper.SetEndAtNewDay(TimerWrapper::ClockFormat);  // then the day's packs are back
    }
};
REGISTER_FORM(GalaFireworkPackage);

class GalaFireworkRule final : public EventForm<> {
    UI_NODE(List<RewardProbItemVo>, luckyParent);
    std::string Event() const override { return GalaFireworkController::Event; }
    // Only the first reward group is listed; front() needs the odds to hold at least one.
    void OnRefresh() override { luckyParent.Show(GalaFireworkController::Odds().RewardGroups.front().Items); }
};
REGISTER_FORM(GalaFireworkRule);

class GalaFireworkRecordItem final : public ItemView<GalaFireworkDrawRecordDto> {
    UI_NODE(Label, drawIndexText);
    UI_NODE(Label, timeText);
    UI_NODE(List<RewardsDto>, rewardNode);

    void OnShow() override {
        drawIndexText.SetText(fmt::format("#{}", Data().TotalDrawIndex));
        timeText.SetText(DateTimeUtility::ConvertTimestampToLocalTime(Data().TimestampMs, "yyyy-MM-dd HH:mm", true));
        rewardNode.Show(RewardUtil::Read(Data().Rewards));
    }
};
REGISTER_ITEM(GalaFireworkRecordItem);

class GalaFireworkRecord final : public EventForm<> {
    UI_NODE(List<GalaFireworkDrawRecordDto>, itemContainer);
    UI_NODE(Node, noData);
    std::string Event() const override { return GalaFireworkController::Event; }
    void OnRefresh() override {
        const auto records = GalaFireworkController::GetDrawRecords();
        itemContainer.Show(records);
        noData.SetActive(records.empty());
    }
};
REGISTER_FORM(GalaFireworkRecord);

// One step of the ladder of spent coins. The button and the rewards both call Claim of the list
// that owns the row, without saying which row was pressed, so the list decides what is claimed.
class GalaFireworkRewardItem final : public LadderItem {
    UI_NODE(engine::Bar, rankSlider);
    UI_NODE(Label, rankPointText);
    UI_NODE(List<StepGift>, rewardContainer);
    UI_NODE(Button, unlockObj);
    UI_NODE(Node, lockObj);

    void OnInit() override {
        Click(unlockObj, [this] { Owner<LadderList>().Claim(); });
    }
    void OnShow() override {
        const LadderRow& row = Data();
        rankPointText.SetText(std::to_string(row.step.need));
        ShowWayToNext();
        // A row shows either the button or the lock. The lock also marks a claimed step: with
        // canClaim false, isClaimed turns its picture into the tick.
        unlockObj.GetNode().SetActive(row.canClaim);
        lockObj.SetActive(!row.canClaim);
        Markup::Set(lockObj, "src", row.isClaimed ? "tick" : "lock");
        // Add appends, so what an earlier OnShow put there has to go first, or the rewards would
        // be listed twice.
        rewardContainer.Clear();
        for (const RewardsDto& reward : RewardUtil::Read(row.step.rewards.front()))
            rewardContainer.Add({reward, !row.isReached, row.isClaimed, [this] { Owner<LadderList>().Claim(); }});
    }
    // The bar shows the way from this step to the next. With steps at 100 and 300 and 150 coins
    // spent, the row of 100 stands at 50 / 200 = 0.25; short of 100 it is clamped to 0, past 300
    // to 1.
    void ShowWayToNext() {
        const LadderRow& row = Data();
        const std::vector<LadderStep> steps = GalaFireworkController::Milestones.steps();
        const auto next = static_cast<std::size_t>(row.index) + 1;
        rankSlider.GetNode().SetActive(next < steps.size());
        // The last step has no successor: its bar is hidden, and steps[next] below would lie past
        // the end.
        if (next >= steps.size()) return;
        // At least 1, so two steps that need the same do not lead to a division by zero.
        const auto way = static_cast<float>(std::max<std::int64_t>(steps[next].need - row.step.need, 1));
        rankSlider.SetValue(std::clamp(static_cast<float>(row.reached - row.step.need) / way, 0.0f, 1.0f));
    }
};
REGISTER_ITEM(GalaFireworkRewardItem);

class GalaFireworkReward final : public EventForm<> {
    UI_NODE(Label, curDrawText);
    UI_NODE(LadderList, listView);
    UI_NODE(engine::ScrollView, scroll);

    std::string Event() const override { return GalaFireworkController::Event; }
    void OnOpen() override {
        EventForm::OnOpen();
        // With something to claim the list opens at the first such row, else at the last one
        // reached; without such a row it opens at its start. OnRefresh does not scroll, so a claim
        // leaves the list where the player had it.
        const bool isDue = GalaFireworkController::Milestones.HasReward();
        const View* now = isDue ? listView.FirstDue() : listView.LastReached();
        now ? scroll.ShowFirst(now->GetNode()) : scroll.SetPosition({0, 1});
    }
    void OnRefresh() override {
        curDrawText.SetText(std::to_string(GalaFireworkController::GetTotalCelebrationCoinConsumed()));
        listView.Show(GalaFireworkController::Milestones);
    }
};
REGISTER_FORM(GalaFireworkReward);

}  // namespace
}  // namespace kelvrax
