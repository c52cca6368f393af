/*
 * Runs the welcome pack in cycles: each start copies what the server offers at that moment into
 * the player's own bags and config, and these stay in use until the cycle is over.
 * OnRemoteConfigLoaded runs at the start of the game and whenever a configuration arrives; it
 * first repairs a missing snapshot and then tries to begin the server's newest cycle. The record's
 * Time links the parts, holding "first" or a server cycle's ResetKey, and LimitedFirstGiftPackRule
 * works out the end from it. Selling out is read from the purchases in the same record.
 */
#include "commerce/offers/LimitedFirstGiftPackController.h"

#include "commerce/offers/LimitedFirstGiftPackConfigKeys.h"
#include "data/player/Value.h"
#include "data/player/gifts/ActivityRule.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/gifts/GiftBags.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/CrossDayComponent.h"
#include "framework/StartStep.h"
#include "framework/events/HomeIconEvents.h"
#include "net/RemoteConfiguration.h"

namespace kelvrax {
namespace {

using Controller = LimitedFirstGiftPackController;
using Keys = LimitedFirstGiftPackConfigKeys;
using Record = MemberGiftActivityDo;

constexpr const char* FirstCycle = "first";
constexpr int FirstDays = 7;
const Value<std::string> SavedCycle{"limited.first.gift.cycle"};
// Set for a ResetKey once its cycle has begun, and asked by MayBegin before it begins again.
const Value<bool> UsedCycle{"gift.act.reset.2001."};  // by the server's key

const Record* WelcomeRecord() {
    return GiftBagDataManager::GetByActId(Controller::ActivityId);
}
// Gives a reference, to an empty list while there is no composite, so callers can loop without a
// check. Pointers and iterators into it are for use at once, not for keeping across a renewal.
const std::vector<GiftActivityResetConfig>& ServerCycles() {
    static const std::vector<GiftActivityResetConfig> none;
    const auto& composite = RemoteConfiguration::Instance().composite;
    return composite ? composite->giftRests : none;
}

// The bags as the server offers them now, so that nothing changes until the player's time is over.
bool SaveProductSnapshot(const std::string& cycle) {
    const auto config = Keys::TryGetRemoteConfig();
    if (!config) return false;
    // Every bag that the table has for this activity must be one of these four, as the lookup
    // below throws for another id.
    const std::map<int, std::pair<std::string, int>> goods = {
        {Controller::TierBagIds[0], {config->tier1, config->tier1Multiple}},
        {Controller::TierBagIds[1], {config->tier2, config->tier2Multiple}},
        {Controller::TierBagIds[2], {config->tier3, config->tier3Multiple}},
        {Controller::BuyAllBagId, {Keys::BuildBuyAllRewardStr(*config), config->buyAllMultiple}}};
    std::vector<RemoteGiftBagDto> bags;
    for (const DRSettingGiftBag* bag : GetData<DataSettingGiftBagLoader>().GetBagsByActivity(Controller::ActivityId)) {
        RemoteGiftBagDto& sent = bags.emplace_back();
        // The table's row is the base, and only the rewards and the multiple are the server's;
        // limits and the rest stay as in the table.
        sent.Bag = *bag;
        std::tie(sent.Bag.MaterialId, sent.Bag.Multiple) = goods.at(bag->Id);
    }
    // Bags and config are written together because HasValidProductSnapshot wants both; with one
    // alone the pack couldn't go on.
    DBComponent::Together([&] {
        GiftBags::Replace(Controller::ActivityId, std::move(bags));
        SavedCycle.Set(cycle);
        Keys::SaveCycleConfigSnapshot(*config);
    });
    return true;
}

bool HasValidProductSnapshot() {
    return GiftBags::AreSent(Controller::ActivityId) && Keys::TryGetCycleConfig();
}

void BeginCycle(const std::string& cycle) {
    SaveProductSnapshot(cycle);
    // From here on EndsAt judges the record by this key, and MayBegin refuses the same cycle while
    // it is there.
    Collection<Record>::Change(Controller::ActivityId, [&](Record& record) { record.Time = cycle; });
}

// Of those that are on the newest one.
const GiftActivityResetConfig* GetAvailableServerResetConfig() {
    const std::int64_t now = GiftBagDataManager::Now();
    const GiftActivityResetConfig* newest = nullptr;
    for (const GiftActivityResetConfig& cycle : ServerCycles()) {
        // An EndTime of 0 means open-ended, and the end itself no longer counts. At 500, a cycle
        // from 300 to 500 is over, while those from 100 with no end and from 400 to 600 are on;
        // the one from 400 is taken.
        const bool isOn = cycle.ResetTime > 0 && cycle.ResetTime <= now && (cycle.EndTime == 0 || cycle.EndTime > now);
        if (cycle.ActivityId != Controller::ActivityId || !isOn) continue;
        if (!newest || cycle.ResetTime > newest->ResetTime) newest = &cycle;
    }
    return newest;
}

// Each cycle of the server's is for once; only who has emptied the very first pack may still take part in one that
// was on by then.
bool MayBegin(const GiftActivityResetConfig& cycle) {
    const Record& record = *WelcomeRecord();
    const bool isFinished = Controller::HasFinishedCurrentCycle();
    // A cycle without a key can't be told from others or marked as used, so it never begins.
    if (cycle.ResetKey.empty() || record.Time == cycle.ResetKey) return false;
    if (UsedCycle.Get(cycle.ResetKey) && !(isFinished && record.Time == FirstCycle)) return false;
    const auto& row = *GetData<DataSettingGiftBagLoader>().GetActivityById(Controller::ActivityId);
    // A pack that still has both time and goods left is not replaced, however new the server's
    // cycle is.
    return isFinished || GiftBagService::IsActEnd(&record, row);
}

void TryTriggerServerCycleUnlock() {
    const GiftActivityResetConfig* cycle = WelcomeRecord() ? GetAvailableServerResetConfig() : nullptr;
    if (!cycle || !MayBegin(*cycle)) return;
    // Asked before anything is cleared: without a config there would be no bags to put in place of
    // the old ones.
    if (!Keys::TryGetRemoteConfig())
        return engine::Log::Warning("LimitedFirstGiftPack cycle unlock skipped: {}", cycle->ResetKey);
    DBComponent::Together([&] {
        GiftBagDataManager::ClearMemberGift(Controller::ActivityId);
        GiftBagDataManager::StartActivity(Controller::ActivityId, GiftBagDataManager::Now() - 1, false);
        // Comes after StartActivity, since HandleActivityStarted writes "first" as the cycle; the
        // server's key has to be the last one written.
        BeginCycle(cycle->ResetKey);
        UsedCycle.Set(cycle->ResetKey, true);
        const auto* module = GetData<DataSettingUnlockModel>().FindByGroup("Gift", Controller::ActivityId);
        if (module) MemberDataManager::delUnlockRecord(std::to_string(module->Id));  // the home presents it anew
    });
    // Sent when the change is done, so that whoever redraws the icon reads the new cycle.
    Fire(RefreshHomeModelIconsEventArg{HomeIconGroupEnum::Gift, Controller::ActivityId});
}

class LimitedFirstGiftPackRule final : public ActivityRule {
    bool Match(int id) const override { return id == Controller::ActivityId; }
    bool CanEnableByDefault(const Row&) const override { return IsReached() && Keys::TryGetRemoteConfig(); }
    // A begun pack needs its own snapshot, where CanEnableByDefault needs the server's config. So
    // what is bought from stays the same when the server changes its offer.
    bool CanGoOn(const Row&) const override {
        return IsReached() && HasValidProductSnapshot() && !Controller::HasFinishedCurrentCycle();
    }
    bool IsActEnd(const Row&) const override { return Controller::HasFinishedCurrentCycle(); }
    // The first one has its week; others the days that the server gives, or until its own end.
    std::optional<std::int64_t> EndsAt(const Record& record) const override {
        // A first pack started at noon on the 1st ends at noon on the 8th, whatever the server's
        // cycles say.
        if (record.Time == FirstCycle) return record.Start + FirstDays * DayMs;
        const auto cycle = std::ranges::find_if(ServerCycles(), [&](const GiftActivityResetConfig& each) {
            return each.ActivityId == Controller::ActivityId && each.ResetKey == record.Time;
        });
        // The server no longer names this cycle, so no end can be worked out.
        if (cycle == ServerCycles().end()) return {};
        // Days go before EndTime: with 3 days, a player who starts an hour before the cycle's
        // EndTime still gets the full three.
        if (cycle->Days.value_or(0) > 0) return record.Start + *cycle->Days * DayMs;
        return cycle->EndTime > 0 ? std::optional(cycle->EndTime) : std::nullopt;
    }
    void HandleActivityStarted(const GiftActivityVo&) const override { BeginCycle(FirstCycle); }

    static bool IsReached() { return Keys::IsClientVersionAllowed() && MemberDataManager::IsUnlocked("Slime"); }
};
REGISTER_INSTANCE(ActivityRule, LimitedFirstGiftPackRule);

// A failed renewal is only logged, and the next new day asks again. Nothing is returned, because
// OnRemoteConfigLoaded hears of new configurations through its own event.
engine::Task<> AskForNext() {
    try {
        co_await RemoteConfiguration::Instance().Renew();
    } catch (const std::exception& error) {
        engine::Log::Warning("Whether there is a new welcome pack isn't known: {}", error.what());
    }
}

// The server only names the cycle that is on, so who stays in the game asks each day.
struct WelcomeCycles : engine::Singleton<WelcomeCycles> {
    engine::Routines asking;
    const engine::Subscription dayBegan =
        engine::Events::Subscribe<NewDayEventArgs>([this](const NewDayEventArgs&) { asking.Start(AskForNext()); });
    const engine::Subscription renewed = engine::Events::Subscribe<RemoteConfigurationEventArgs>(
        [](const RemoteConfigurationEventArgs&) { Controller::OnRemoteConfigLoaded(); });
};
const StartStep welcome(StartTurn::Repairs, "the welcome pack", [] {
    // The first use creates the singleton and with it both subscriptions. The direct call after it
    // deals with what is already loaded.
    WelcomeCycles::Instance();
    Controller::OnRemoteConfigLoaded();
});

}  // namespace

void Controller::OnRemoteConfigLoaded() {
    const Record* record = WelcomeRecord();
    // Uses what is on offer now, as the old snapshot can't be had back. If that fails too, the
    // next configuration brings another try.
    if (record && !HasValidProductSnapshot()) {
        const std::string cycle = record->Time.empty() ? FirstCycle : record->Time;
        if (!SaveProductSnapshot(cycle)) engine::Log::Warning("LimitedFirstGiftPack snapshot repair failed.");
    }
    TryTriggerServerCycleUnlock();
}

bool Controller::HasFinishedCurrentCycle() {
    const Record* record = WelcomeRecord();
    if (!record) return false;
    // A bag that isn't in the table, or has no entry among the purchases, counts as not sold out.
    const auto isSoldOut = [&](int id) {
        const DRSettingGiftBag* bag = GetData<DataSettingGiftBagLoader>().GetBagById(id);
        const auto bought = record->Purchase.find(id);
        return bag && bought != record->Purchase.end() && bought->second >= bag->LimitCount;
    };
    // Two of three tiers are not enough, but the bag with everything is by itself, even if no tier
    // was bought singly.
    return isSoldOut(BuyAllBagId) || std::ranges::all_of(TierBagIds, isSoldOut);
}

}  // namespace kelvrax
