// The runs that the server has set for gift activities.
#include "data/player/Value.h"
#include "data/player/gifts/ActivityRule.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/app/Session.h"

namespace kelvrax {
namespace {

using Row = GiftBagService::Row;
using Record = GiftBagService::Record;
using Config = GiftActivityResetConfig;

const Value<bool> ResetDone{"gift.act.reset."};

struct ServerRuns : engine::Singleton<ServerRuns> {
    std::vector<Config> configs;
};

void ForgetRun(const Row& row) {
    for (const DRSettingUnlockModel* module : GetData<DataSettingUnlockModel>().FindAll())
        if (module->Group == "Gift" && module->GroupParam == row.Id)
            MemberDataManager::delUnlockRecord(std::to_string(module->Id));
    if (!GiftBagDataManager::ClearMemberGift(row.Id)) return;
    GiftBagService::ResetRelatedTask(row);
    ActivityRule::Each(row.Id, [&](const ActivityRule& rule) { rule.HandleActivityReset(row.Id); });
}

// False: something of its group still runs, so it has to wait.
bool DoResetAct(const Config& config) {
    const auto group = GetData<DataSettingGiftBagLoader>().ListGroupByActId(config.ActivityId);
    const Record* record = GiftBagDataManager::GetByActId(config.ActivityId);
    if (record && record->Start + 1 >= config.ResetTime) return true;  // it belongs to this run
    const auto isRunning = [](const Row* row) {
        const Record* begun = GiftBagDataManager::GetByActId(row->Id);
        return begun && !GiftBagService::IsActEnd(begun, *row);
    };
    if (std::ranges::any_of(group, isRunning)) return false;
    for (const Row* row : group) ForgetRun(*row);
    return true;
}

}  // namespace

void GiftBagService::SetResetConfigs(std::vector<Config> configs) {
    ServerRuns::Instance().configs = std::move(configs);
}

// Of the gala's events the run that is on, or the next one; of the others the one that ends last.
const GiftActivityResetConfig* GiftBagService::FindGiftActivityResetConfig(int activityId) {
    const bool isGala = activityId >= 52 && activityId <= 55;
    const std::int64_t now = GiftBagDataManager::Now();
    const Config *running = nullptr, *next = nullptr;
    const auto endOf = [now](const Config& config) { return config.EndTime ? config.EndTime : now; };
    for (const Config& config : ServerRuns::Instance().configs) {
        if (config.ActivityId != activityId || config.ResetTime == 0) continue;
        if (config.ResetTime > now) {
            if (!next || config.ResetTime < next->ResetTime) next = &config;
        } else if (isGala) {
            const bool isOver = now >= config.EndTime + config.DelayCloseTime;
            if (!isOver && (!running || config.ResetTime > running->ResetTime)) running = &config;
        } else if (!running || endOf(config) > endOf(*running)) {
            running = &config;
        }
    }
    return isGala && !running ? next : running;
}

void GiftBagService::ResetActs() {
    constexpr int WelcomePack = 2001;  // has cycles of its own
    for (const Config& config : ServerRuns::Instance().configs) {
        if (config.ResetTime == 0 || config.ResetTime > GiftBagDataManager::Now() || config.ActivityId == WelcomePack)
            continue;
        const std::string run = fmt::format("{}.{}", config.ActivityId, config.ResetKey);
        // A clock that was ahead may have seen to it before the run that the player's record is of.
        const Record* record = GiftBagDataManager::GetByActId(config.ActivityId);
        const bool isOlder = record && record->Start > 0 && record->Start + 1 < config.ResetTime;
        if (ResetDone.Get(run) && !isOlder) continue;
        DBComponent::DoSaveInTrans([&] {
            if (DoResetAct(config)) ResetDone.Set(run, true);
        });
    }
}

}  // namespace kelvrax
