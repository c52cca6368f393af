/*
 * Runs the seven-day login week of a player and watches the server's cycle from which that week is
 * started. Two runs carry the state: one is computed from the first day stored in GameInfo, the
 * other from the cycle in the remote configuration. An answer of the server replaces the sevenDay
 * part of the configuration and then goes through CheckSevenDayEventActive, which stores days,
 * start date and cycle id in one transaction. A ladder built from the stored days and claims then
 * serves the login week, the bought pass and the dot, while the home icon goes by the runs.
 */
#include "events/login/SevenDayEventController.h"

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/Dots.h"
#include "data/player/GameInfo.h"
#include "data/player/analytics/ReportCounters.h"
#include "data/player/events/EventRun.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/offers/SevenDayEvent.h"
#include "data/player/store/OrderDataManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/Events.h"
#include "engine/app/Registry.h"
#include "engine/base/Log.h"
#include "events/login/LoginWeek.h"
#include "framework/AppMetricaUtility.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "net/Endpoint.h"
#include "net/RemoteConfiguration.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

using Day = SevenDayEventRewardDto;
using Controller = SevenDayEventController;

// In milliseconds, 604,800,000, like the starts and ends of the runs.
constexpr std::int64_t WeekLength = 7 * 86'400'000LL;
constexpr EnumStore Pass = EnumStore::SevendaySpecialEvent2;

// Null when there is no configuration, no reward flag, no cycle or an empty reward list. The
// pointer leads into the live configuration, so it mustn't be kept across a new answer, which
// assigns over sevenDay.
const SettingSevenDayRewardDto* Offered() {
    const auto& config = RemoteConfiguration::Instance().composite;
    const bool isOffered = config && config->sevenDay && config->sevenDay->hasReward;
    const auto* cycle = isOffered && config->sevenDay->settingSevenDayRewardDto
                            ? &*config->sevenDay->settingSevenDayRewardDto
                            : nullptr;
    return cycle && !cycle->reward.empty() ? cycle : nullptr;
}

// An empty run while no first day is stored or its text can't be read. Seconds become
// milliseconds: a first day at second 1,700,000,000 starts the run at 1,700,000,000,000 and ends
// it at 1,700,604,800,000.
EventRun Week() {
    const GameInfoDto& game = GameInfo::Get();
    DateTime first;
    if (!DateTimeUtility::TryParse(game.NewSevenDayEventRecordFirstDayDate, first)) return {};
    const std::int64_t start = DateTimeUtility::TotalSecondsLong(first) * 1000;
    return EventRun::Of(std::to_string(game.SevenDayEventId), start, start + WeekLength);
}
// The server's own time for it. When that is over it offers the next one, also to who stays at home.
EventRun Cycle() {
    const SettingSevenDayRewardDto* cycle = Offered();
    DateTime start, end;
    if (!cycle || !DateTimeUtility::TryParse(cycle->startTimeStr, start) ||
        !DateTimeUtility::TryParse(cycle->endTimeStr, end))
        return {};
    return EventRun::Of(std::to_string(cycle->id), start.time_since_epoch().count(), end.time_since_epoch().count());
}

struct SevenDayAsk {
    std::string channel;
    FIELDS(channel)
};
constexpr Endpoint<SevenDayAsk, SevenDayEventResponeDto> FindNowSevenDayReward{"/sevenDay/findNowSevenDayReward",
                                                                               AsForm};

engine::Task<> GetSevenDayEventData() {
    const SevenDayAsk ask{CurrentUserInfoManager::Instance().Channel};
    const auto answer = co_await FindNowSevenDayReward(ask);
    // Without an answer the configuration stays as it was, so a cycle known before goes on being
    // offered.
    if (!answer) co_return engine::Log::Error("GetSevenDayEventData 网络请求异常");
    auto& config = RemoteConfiguration::Instance().composite;
    // The answer may find no configuration at all; the assignment below needs one to write into.
    if (!config) config.emplace();
    config->sevenDay = *answer;
    Controller::CheckSevenDayEventActive();
}
constexpr const char* Offer = "sevenDayCycle";
// Runs::Find(Event) gives the player's own week and Runs::Find(Offer) the server's cycle. Mixing
// up the two names would end a player's week together with the cycle.
const RunSource runs(Controller::Event, Week, GetSevenDayEventData), cycles(Offer, Cycle, GetSevenDayEventData);

// Adds up frame.real until it reaches Interval, then starts from zero whether it asks or not.
// While a cycle is open no request goes out from here. One long frame of 900 leads to a single
// request, not to three.
const bool askingAgain = PlayerWork::Add([waited = 0.0f](engine::FrameTime frame) mutable {
    constexpr float Interval = 300;
    if ((waited += frame.real) < Interval) return;
    waited = 0;
    if (!Controller::CheckSevenDayEventOpenDate()) GetSevenDayEventData().Start();
});

// The steps come out by rising need, whatever order the collection has.
std::vector<LadderStep> Days() {
    std::vector<LadderStep> days;
    for (const auto& [id, day] : Collection<Day>::All())
        days.push_back({day.Index, day.Id, {day.FreeReward, day.PayReward}});
    std::ranges::sort(days, {}, &LadderStep::need);
    return days;
}

// Only the value "1" counts as taken. With "1" at index 1 and "0" at index 2 of the free track,
// the result is the single claim {1, Free}.
std::vector<Ladder::Claim> Claimed() {
    std::vector<Ladder::Claim> claims;
    for (const int track : {LoginWeek::Free, LoginWeek::Paid})
        for (const auto& [index, value] : SevenDayEventRewards::Get(track == LoginWeek::Free))
            if (value == "1") claims.push_back({std::atoi(index.c_str()), track});
    return claims;
}
// A clock that was ahead may have paid for later weeks.
OrderRecord LastOrder() {
    OrderRecord last;
    // The last fitting order in the list wins; without one a default OrderRecord comes back.
    // RechargeTime is in seconds and the end of the week in milliseconds, hence the factor.
    for (const OrderRecord* order : OrderDataManager::GetStanding(GetData<DataStore>().GetData(Pass)->ProductId))
        if (order->RechargeTime * 1000 < Week().EndsAt()) last = *order;
    return last;
}
// Since the last week was over.
bool IsPaidAhead() {
    const std::int64_t since = MemberDataManager::SevenDayEventPaidSince();
    // A since of 0 means that no such moment is stored. Without the first test an order of any age
    // would count as paid ahead.
    return since > 0 && LastOrder().RechargeTime * 1000 >= since;
}

void Record(const Ladder::Claim& claim) {
    const bool isFree = claim.track == LoginWeek::Free;
    const std::string index = std::to_string(claim.id);
    // The entry is put in with "0" and then raised to "1", the value that Claimed looks for.
    SevenDayEventRewards::Add(isFree, {{index, "0"}});
    SevenDayEventRewards::Update(isFree, index, "1");
}
// The third claim of the paid track in event 12 gives "sevenDayEvent.12.pay.3". With the event id
// in it, the same day of another cycle has another code.
std::string CodeOf(const Ladder::Claim& claim) {
    return fmt::format("sevenDayEvent.{}.{}.{}", GameInfo::Get().SevenDayEventId,
                       claim.track == LoginWeek::Free ? "free" : "pay", claim.id);
}

// Its state comes through functions that read the stored data at each call, so this constant
// ladder follows the player into a new week. The paid track is owned once SevenDayEventBuyType is
// not zero, and its claims carry the transaction id of the week's order.
const Ladder rewards{.key = "sevenDayEvent",
                     .run = Controller::Event,
                     .source = {"get", "home_window", "seven_day_activity", "seven_day_activity", "material"},
                     .steps = Days,
                     .reached = [] { return std::int64_t{Runs::Find(Controller::Event).Day()}; },
                     .areDays = true,
                     .owns = [](int track) { return track == LoginWeek::Free || GameInfo::Get().SevenDayEventBuyType; },
                     .order = [](int track) { return track == LoginWeek::Free ? "" : LastOrder().TransactionID; },
                     .claimed = Claimed,
                     .record = Record,
                     .code = CodeOf};
const bool weekPassKnown = BoughtPass::Add([] { return rewards; });

const bool known = engine::Registry<LoginWeek>::Add(
    "SevenDayEvent", {.event = [] { return std::string(Controller::Event); },
                      .rewards = [] { return rewards; },
                      .pass =
                          [] {
                              // The row is dereferenced unchecked, so the store table must contain
                              // the Pass product.
                              const StoreData& row = *GetData<DataStore>().GetData(Pass);
                              return LoginWeek::Pass{row.ProductId, static_cast<double>(row.DiscountRate)};
                          },
                      .passForm = EnumUIForm::SevenDayEvnetPass,
                      .popup = "SevenDayEvent",
                      .tempts = true});

// Rewards left over from a week that has ended light no dot.
const Dot dot(Controller::Event, [] { return Runs::Find(Controller::Event).IsOn() && rewards.HasReward(); });

// CanUnlock goes by the server's cycle, IsShown and the end time by the player's week. IsShown
// therefore stays true for a week in progress when the cycle has closed.
class SevenDayIcon final : public SpecialUnlockHandler {
    std::optional<bool> CanUnlock() override {
        return Controller::CheckSevenDayEventOpenDate() ? std::nullopt : std::optional(false);
    }
    void Renew() override { Controller::CheckSevenDayEventActive(); }  // who comes home meets what is on
    bool IsShown() override { return Runs::Find(Controller::Event).IsOn(); }
    std::string DotName() const override { return Controller::Event; }
    void Refresh(HomeIconButton& icon) override { icon.SetEndTime(Runs::Find(Controller::Event).EndsAt()); }
};
REGISTER_HOME_ICON(SevenDayIcon, "Common", 13);

}  // namespace

bool SevenDayEventController::CheckSevenDayEventOpenDate() {
    return Runs::Find(Offer).IsOn();
}

void SevenDayEventController::CheckSevenDayEventActive() {
    // This runs after each answer and from the icon's Renew, so it must leave without a trace when
    // there is nothing to begin. A week in progress is never cut short by a new cycle.
    if (!CheckSevenDayEventOpenDate() || !MemberDataManager::IsUnlocked("SevenDayEvent") || Week().IsOn()) return;
    // Cycle gives an empty run whenever Offered() is null; the dereference rests on that.
    const SettingSevenDayRewardDto& cycle = *Offered();
    const bool hadThis = GameInfo::Get().SevenDayEventId == cycle.id;
    // The same id with a stored first day means that the player has already had this cycle. With a
    // stored id of 12, cycle 13 counts as another one; with a stored id of 0 it is the player's
    // first.
    if (hadThis && !GameInfo::Get().NewSevenDayEventRecordFirstDayDate.empty()) return;
    const bool isAnother = GameInfo::Get().SevenDayEventId != 0 && !hadThis;
    DBComponent::Transaction([&] {
        std::vector<Day> days;
        for (const SevenDayRewardItemDto& row : cycle.reward)
            days.push_back({{}, row.id, row.index, row.freeReward, row.payReward});
        Collection<Day>::Replace(std::move(days));
        // Has to come before the check of Week(), which reads its start and id from GameInfo.
        MemberDataManager::ReflashMemberSevenDayEvent(ServerTimeComponent::GetServerDateStr(), cycle.id);
        if (!Week().IsOn()) return;  // the player had it; the clock was ahead since, and another one had begun
        if (isAnother) MemberDataManager::delSevendayEventRecord();  // the home presents it like the first one
        if (IsPaidAhead() || SevenDayEventGift.Get()) MemberDataManager::SetSevenDayEventOrder();
        // Removed in the transaction that uses it, so one gift pays for one week.
        SevenDayEventGift.Remove();
    });
    ReportEvent("seven_day_event", {{"action", "start"}, {"event_number", SevenDayEvents::Get().EventNumber}});
    // Fired after the transaction, so that listeners read the stored week and not a half-changed
    // one.
    if (isAnother) engine::Fire(RunEventArgs{Event});
    engine::Fire(DotsChanged{});
}

}  // namespace kelvrax
