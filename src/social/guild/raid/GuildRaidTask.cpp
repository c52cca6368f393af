// What the guild's damage of the week brings each member, step by step.
#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "data/tables/tasks/DataSettingTask.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "social/guild/raid/GuildRaid.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/ShowQuest.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Turns the guild's weekly raid damage into a list of tasks and claims those that are reached.
// GuildRaidTask builds the list from the settings table, the damage it was opened with and the ids
// in RaidTasksTaken. The claim button calls the form's Claim, which has RewardsOf write each task
// as a request and sends them one after another. TaskPaid grants what was paid and marks the task
// as taken. An event at the end makes the form rebuild its list, or close once the week has
// changed.
constexpr const char *KeyBegins = "Task_GuildCoin_", *Coin = "GuildCoin";  // "Task_GuildCoin_TASK_WEEK"

// The task and the week are read back out of the key that RewardsOf wrote. In
// "Task_GuildCoin_12_30" atoi starts behind the prefix and stops at the underscore, giving 12, and
// the part after the last underscore gives 30. The entries of one request share their key, so the
// first is enough, but there must be one.
void TaskPaid(const std::vector<AddMemberGuildCoinDto>& ask, const AddGuildMaterialRespDto& answer, Grant& grant) {
    for (const AddMemberGuildCoinDto& reward : ask)
        grant.Add(reward.AddType == Coin ? EnumMaterial::GuildCoin : MaterialDataManager::MaterialOf(reward.AddType),
                  reward.AddNum);
    const std::string& key = ask.front().AddKey;
    const int task = std::atoi(key.c_str() + std::string_view(KeyBegins).size()),
              week = std::atoi(key.c_str() + key.rfind('_') + 1);
    grant.SetItemId(fmt::format("Task.{}", task));
    grant.With([task, week, coins = answer.guildCoins] {
        // The week can turn while the request is under way, and a task of the old week must not
        // count as taken in the new one.
        if (GuildRaid::Week.Get() == week)
            RaidTasksTaken.Change([task](std::vector<std::int32_t>& taken) { taken.push_back(task); });
        // The answer's balance replaces the held one, whatever the week.
        if (auto& guild = GuildControl::Instance().GuildDetail) guild->guildCoins = coins;
    });
}
const Trade claim(GuildApi::AddGuildMaterials, TaskPaid, {"get", "guild_window", "guild_raid_task", "", "material"});

std::vector<AddMemberGuildCoinDto> RewardsOf(const QuestDto& task, int week) {
    std::vector<AddMemberGuildCoinDto> rewards;
    for (const RewardsDto& reward : task.RewardsDtos)
        rewards.push_back({fmt::format("{}{}_{}", KeyBegins, task.TaskId, week),
                           static_cast<std::int32_t>(reward.GetCount()),
                           reward.Id() == EnumMaterial::GuildCoin
                               ? Coin
                               : MaterialDataManager::RemoteMaterialPrefix + std::to_string(reward.Id())});
    return rewards;
}

class GuildRaidTask final : public Form<GuildRaidTaskInfoDto> {
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(List<QuestDto>, listView);

    void OnOpen() override {
        // Kept from the opening on, because the keys are made with it and Claim compares it with
        // the current week.
        week_ = GuildRaid::Week.Get();
        timerWrapper.SetEndAt(Param().endTime);
        Refresh();
        On<GuildRaidTaskEventArgs>([this](const GuildRaidTaskEventArgs& told) {
            if (told.State == GuildRaidTaskState::Close) return Close();
            Refresh();
        });
    }
    void OnClose() override { FireNow(GuildRedPointEventArgs{}); }

    void Refresh() {
        // While no raid detail is loaded this is false, which hides the tasks that pay ether.
        const bool hasEther =
            GuildControl::Instance().RaidDetail && GuildControl::Instance().RaidDetail->etherStatus == 1;
        const std::vector<std::int32_t> taken = RaidTasksTaken.Get();
        tasks_.clear();
        for (const DRSettingTask* row : GetData<DataSettingTask>().FindAllTaskByCategory("GuildRaid")) {
            QuestDto task{.TaskId = row->Id,
                          .TaskName = row->TaskName,
                          .NowCondition = Param().totalDamage,
                          .TotalCondition = row->TaskCondition,
                          .RewardsDtos = RewardUtil::Read(row->TaskReward),
                          .ReceiveType = std::ranges::count(taken, row->Id) > 0};
            // One EtherEssence among the rewards is enough to leave the whole task out.
            const auto ether = std::ranges::count(task.RewardsDtos, int{EnumMaterial::EtherEssence}, &RewardsDto::Id);
            if (!hasEther && ether > 0) continue;
            tasks_.push_back(std::move(task));
        }
        // Claimable tasks come first, then unreached ones, then taken ones, by id within each
        // group. With 1 unreached, 2 claimable and 3 taken the order is 2, 1, 3.
        std::ranges::stable_sort(tasks_, {}, [](const QuestDto& task) {
            return std::pair(task.ReceiveType ? 2 : task.CanClaim() ? 0 : 1, task.TaskId);
        });
        listView.Show(tasks_);
    }

    std::vector<QuestDto> tasks_;
    int week_ = 0;  // that they are of: the next one may have begun

public:
    // All that are reached. Each is an exchange of its own, so one that was paid before holds up none of the others.
    Task<> Claim() {
        const NetWait wait;
        std::vector<RewardsDto> all;
        bool wasClaimed = false;
        // A copy, since an event can make Refresh rebuild tasks_ during an await, which would
        // leave the loop on destroyed elements.
        const std::vector<QuestDto> tasks = tasks_;
        for (const QuestDto& task : tasks) {
            if (!task.CanClaim()) continue;
            const auto paid = co_await claim(RewardsOf(task, week_));
            wasClaimed |= paid.Code() == GuildCode::Claimed;
            if (paid.Code() == GuildCode::Claimed && GuildRaid::Week.Get() == week_)
                RaidTasksTaken.Change([&](std::vector<std::int32_t>& taken) { taken.push_back(task.TaskId); });
            else if (!paid)
                GuildControl::OnRefusal(paid.Code());
            // The tasks after this one are left for another claim, while rewards already paid are
            // still shown below.
            if (paid.Code() == paid.NoAnswer) break;  // asked again by itself
            all.insert(all.end(), paid.Rewards.begin(), paid.Rewards.end());
        }
        if (!all.empty())
            ShowRewards(RewardUtil::MergeRewards(all));
        else if (wasClaimed)
            ShowTip("The reward has been claimed.");
        // List, damage and week_ belong to the week of the opening, so in a new week the form
        // closes instead of refreshing.
        const bool isOver = GuildRaid::Week.Get() != week_;
        FireNow(GuildRaidTaskEventArgs{isOver ? GuildRaidTaskState::Close : GuildRaidTaskState::Rfresh});
    }
};
REGISTER_FORM(GuildRaidTask);

// The claim button of one row claims every reached task, not just its own. The other button
// reaches the form through the same event that Claim fires.
class GuildRaidTaskItem final : public ItemView<QuestDto> {
    UI_NODE(Button, btnClaim);
    UI_NODE(Button, btnGoNow);

    void OnInit() override {
        Click(btnClaim, [this] { return Owner<GuildRaidTask>().Claim(); });
        Click(btnGoNow, [] { FireNow(GuildRaidTaskEventArgs{GuildRaidTaskState::Close}); });
    }
    void OnShow() override { ShowQuest(*this, Data()); }
};
REGISTER_ITEM(GuildRaidTaskItem);

}  // namespace
}  // namespace kelvrax
