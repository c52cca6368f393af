#include "events/newcomer/NewcomerEvent.h"

#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/MemberInfo.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/offers/MemberRechargeController.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/tasks/DataSettingTask.h"
#include "engine/app/Events.h"
#include "framework/AppMetricaUtility.h"
#include "framework/ServerTimeComponent.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax::NewcomerEvent {
namespace {

constexpr const char* Category = "NewbieQuest";

// The text is a date, and may have a time behind it that doesn't count.
EventRun Week() {
    constexpr std::int64_t Day = 24 * 3600 * 1000;
    DateTime began;
    if (!DateTimeUtility::TryParse(MemberInfo::Get().NewBieUnlockDate, began)) return {};
    const std::int64_t start = DateTimeUtility::TotalSecondsLong(began) * 1000 / Day * Day;
    return EventRun::Of(std::to_string(start / Day), start, start + Days * Day);
}
const RunSource runs(Event, Week);

std::vector<LadderStep> BoxSteps() {
    std::vector<LadderStep> steps;
    for (const DRSettingActiveBox* box : GetData<DataSettingActiveBox>().FindByCategory(Category))
        steps.push_back({box->Id, box->Activation, {box->Rewards}});
    return steps;
}

void newbie_quest_action(const std::vector<RewardsDto>& rewards) {
    const EventRun week = Runs::Find(Event);
    ReportEvent("newbie_quest_action",
                {{"action", "take_reward"},
                 {"day_number", week.Day()},
                 {"rewards", MaterialDataManager::GetRewardStr(rewards)},
                 {"event_time", week.EndsAt() / 1000 - static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds())},
                 {"xp", MaterialDataManager::GetMaterialCount(EnumMaterial::Activation)}});
}

bool HasQuestReward() {
    for (int day = 1; day <= std::min(Runs::Find(Event).Day(), Days); ++day)
        if (QuestController::HasReward(QuestsOf(day))) return true;
    return false;
}
const Dot quests("newbie.quests", [] { return HasQuestReward() || (Runs::Find(Event).IsOn() && Boxes.HasReward()); });

class NewbieDailyUnlockHandler final : public SpecialUnlockHandler {
    std::string DotName() const override { return Event; }
    void HandleUnlock() override { Begin(); }
    bool IsShown() override { return MemberInfo::Get().NewBieUnlockDate.empty() || Runs::Find(Event).IsOn(); }
    void Refresh(HomeIconButton& icon) override {
        if (const EventRun week = Runs::Find(Event); week.IsOn()) icon.SetEndTime(week.EndsAt());
    }
};
REGISTER_HOME_ICON(NewbieDailyUnlockHandler, "Common", 5);

}  // namespace

const Ladder Boxes{.key = "newbie.quest.index",
                   .run = Event,
                   .source = {"claim", "home_window", "newbie_quest", "active", "material"},
                   .steps = BoxSteps,
                   .reached = [] { return std::int64_t{MaterialDataManager::GetMaterialCount(EnumMaterial::Activation)}; }};

void Begin() {
    if (!MemberInfo::Get().NewBieUnlockDate.empty()) return;
    MemberInfo::Change([](MemberInfoDto& member) { member.NewBieUnlockDate = ServerTimeComponent::GetServerDateStr(); });
    MemberRechargeController::RefreshPanelData().Start();
    engine::Fire(DotsChanged{});
}

QuestList QuestsOf(int day) {
    return {.category = Category, .run = Event, .day = day};
}

std::vector<RewardsDto> ClaimQuests() {
    std::vector<RewardsDto> all;
    for (int day = 1; day <= std::min(Runs::Find(Event).Day(), Days); ++day)
        for (RewardsDto& reward : QuestController::ClaimAll(QuestsOf(day))) all.push_back(std::move(reward));
    if (!all.empty()) newbie_quest_action(all);
    return RewardUtil::MergeRewards(std::move(all));
}

}  // namespace kelvrax::NewcomerEvent
