// Who comes back after a week away gets a week of login rewards, once. The server sends them; they are kept with the
// player when the week begins. Who has bought its pass may take everything also after the seven days.
#include "data/player/Dots.h"
#include "data/player/MemberInfo.h"
#include "data/player/RemoteSettings.h"
#include "data/player/Value.h"
#include "data/player/events/EventRun.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/Registry.h"
#include "engine/base/Log.h"
#include "engine/record/Json.h"
#include "events/login/LoginWeek.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/events/HomeIconEvents.h"
#include "framework/events/ModeEvents.h"
#include "framework/storage/DBComponent.h"
#include "net/archive/BuiltinDataComponent.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

// Gives a player who was away for at least seven days one week of login rewards, and connects it
// to the shared form, the store and the home icon. One stored record carries it all: NoteAbsence
// sets ChurnAnchorTime, TryActivate trades that for Triggered, a first day and the rewards, and
// ReturnWeek derives the run from them. Claims and purchases write to the same record, which
// ladder, dot and icon read. NoteAbsence must run before the present login is counted, or the
// absence can no longer be seen.
struct LordReturnRewardDto {
    std::int32_t Id = 0, Index = 0;  // the day, and what its claims are known by
    std::string FreeReward, PayReward;
    FIELDS(Id, Index, FreeReward, PayReward)
};
// Moves through three stages: nothing noted, ChurnAnchorTime set, then Triggered with Rewards
// filled. Nothing here sets Triggered back, so a later absence starts no second week. The records
// map a day's Index, as text, to "1".
struct LordReturnStateDto {
    bool Triggered = false;  // for ever
    std::string FirstDayDate;
    bool BuyType = false;
    std::string ChurnAnchorTime;  // the login before the long absence; the rewards may come later
    std::map<std::string, std::string> FreeRecord, PayRecord;
    std::vector<LordReturnRewardDto> Rewards;
    FIELDS(Triggered, FirstDayDate, BuyType, ChurnAnchorTime, FreeRecord, PayRecord, Rewards)

    auto& RecordOf(int track) { return track == LoginWeek::Free ? FreeRecord : PayRecord; }
    const auto& RecordOf(int track) const { return track == LoginWeek::Free ? FreeRecord : PayRecord; }
    bool IsClaimed(const Ladder::Claim& claim) const {
        // Looks up with find, so asking adds no entry; a missing entry or another value than "1"
        // counts as unclaimed.
        const auto& record = RecordOf(claim.track);
        const auto found = record.find(std::to_string(claim.id));
        return found != record.end() && found->second == "1";
    }
    bool AreAllRewardsClaimed() const {
        // Paid gifts count only with the pass. An empty list gives true, but ReturnWeek has no run
        // to show then.
        return std::ranges::all_of(Rewards, [this](const LordReturnRewardDto& day) {
            return IsClaimed({day.Index, LoginWeek::Free}) && (!BuyType || IsClaimed({day.Index, LoginWeek::Paid}));
        });
    }
};
const Value<LordReturnStateDto> State{"lord.return.state"};

constexpr const char* Event = "lordReturn";
// ReturnDays serves three rules: the least absence, the length of the week, and the highest day
// the ladder reaches, so that a run's day 12 still counts as 7.
constexpr int ReturnDays = 7, HomeIcon = 2002;
constexpr EnumStore ReturnPass = EnumStore::LordReturnLoginPack;

// ---- when it begins

// Old files know only the day, and of who plays on for days it is the day that counts.
bool GetLastLoginDateTime(DateTime& last) {
    const MemberInfoDto& member = MemberInfo::Get();
    DateTime day;
    // Both texts are parsed before either result is used, as the later moment wins: a time on
    // Monday and a day on Wednesday give Wednesday. The value in last means something only if the
    // method returns true.
    const bool knowsTime = DateTimeUtility::TryParse(member.NewMemberLoginCurrentTime, last),
               knowsDay = DateTimeUtility::TryParse(member.NewMemberLoginCountDate, day);
    if (knowsDay) last = knowsTime ? std::max(last, day) : day;
    return knowsTime || knowsDay;
}

void NoteAbsence() {
    DateTime last;
    const bool known = GetLastLoginDateTime(last);
    const LordReturnStateDto state = State.Get();
    // An anchor already set is kept: the rewards may be sent days later, and a newer login must
    // not replace the one before the absence.
    if (state.Triggered || !state.ChurnAnchorTime.empty() || !known) return;
    // Exactly seven days are enough, an hour less is not. A last login that lies ahead gives a
    // negative difference and also ends here.
    if (ServerTimeComponent::GetServerTime() - last < std::chrono::days(ReturnDays)) return;
    State.Change([&](LordReturnStateDto& changed) { changed.ChurnAnchorTime = DateTimeUtility::Format(last); });
}
// Before this day is counted as well, also where the game slept with its computer.
const StartStep away(StartTurn::Member, "4 how long the player was away", [] {
    NoteAbsence();
    CrossDayComponent::Instance().AddCrossDayAction("how long the player was away", NoteAbsence);
});

// To a clock that is behind right days lie ahead as well: it must have gone on for a while since the last start.
const StartStep ahead(StartTurn::Member, "4 a welcome that a clock that was ahead has begun", [] {
    const std::string today = ServerTimeComponent::GetServerDateStr();
    DateTime last;
    // Dates are compared as text, which follows the calendar only with the year first and leading
    // zeros. Before a week has begun FirstDayDate is empty and sorts before today, so nothing
    // happens.
    if (State.Get().FirstDayDate <= today || !GetLastLoginDateTime(last)) return;
    // A clock set back a moment ago gives a small or negative difference, and the first day is
    // left alone.
    if (ServerTimeComponent::GetServerTime() - last < std::chrono::hours(6)) return;
    // The week begins again at day 1 today; the claims made so far stay recorded.
    State.Change([&](LordReturnStateDto& state) { state.FirstDayDate = today; });
});

// Nothing sent and something unreadable both give an empty list, so the caller needs one test and
// can try again later.
std::vector<LordReturnRewardDto> SentRewards() {
    const std::string& sent = RemoteGameConfigController::Get("LordReturnLoginReward");
    if (sent.empty()) return {};
    try {
        return rec::FromJson<std::vector<LordReturnRewardDto>>(sent);
    } catch (const std::exception& error) {
        engine::Log::Warning("Parse LordReturnLoginReward failed: {}", error.what());
        return {};
    }
}

// The server may send them only after the start.
void TryActivate() {
    const LordReturnStateDto state = State.Get();
    if (state.Triggered || state.ChurnAnchorTime.empty()) return;
    auto rewards = SentRewards();
    // The state is still untouched here: the anchor stays, and the next start or look at the home
    // icon tries again.
    if (rewards.empty()) return;
    // All fields change in one step, so there is no Triggered without its rewards. They are copied
    // into the record, and what the server sends later doesn't alter a week that has begun.
    State.Change([&](LordReturnStateDto& changed) {
        changed.Triggered = true;
        changed.FirstDayDate = ServerTimeComponent::GetServerDateStr();
        changed.ChurnAnchorTime.clear();
        changed.FreeRecord.clear();
        changed.PayRecord.clear();
        changed.Rewards = std::move(rewards);
    });
    BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
}
const StartStep welcome(StartTurn::Loads, "who comes back", TryActivate);

// A pass that was paid for has no end.
EventRun ReturnWeek() {
    // Both are 64-bit, since 36500 days are 3,153,600,000,000 ms, far more than an int holds.
    constexpr std::int64_t Day = 86'400'000, NoEnd = 36500 * Day;
    const LordReturnStateDto state = State.Get();
    DateTime first;
    // Returns an empty run for a week that hasn't begun, has no rewards or whose first day can't
    // be read.
    if (!state.Triggered || state.Rewards.empty() || !DateTimeUtility::TryParse(state.FirstDayDate, first)) return {};
    const std::int64_t start = DateTimeUtility::TotalSecondsLong(first) * 1000;
    // The open phase lasts 7 times 86,400,000, that is 604,800,000 ms. What follows it depends on
    // BuyType, so buying or cancelling the pass changes the run at once, without a further field.
    return EventRun::Of("1", start, start + ReturnDays * Day, state.BuyType ? NoEnd : 0);
}
const RunSource returnRuns(Event, ReturnWeek);

// Until all of it was taken, if the player has paid for it.
bool IsActivityVisible() {
    const LordReturnStateDto state = State.Get();
    // Without the pass the icon stays to the end of the run, even if all free gifts were taken, as
    // the paid ones can still be bought.
    return Runs::Find(Event).IsOn() && !(state.BuyType && state.AreAllRewardsClaimed());
}

// ---- what it brings

const Ladder returnRewards{
    .key = "lordReturn",
    .run = Event,
    .source = {"get", "home_window", "seven_day_activity", "seven_day_activity", "material"},
    .steps =
        [] {
            // Index becomes the step's id and Id the day it needs: a row with Id 3 and Index 2
            // opens on day 3 and is recorded as "2". Mixing them up would detach claims already
            // stored.
            std::vector<LadderStep> days;
            for (const LordReturnRewardDto& day : State.Get().Rewards)
                days.push_back({day.Index, day.Id, {day.FreeReward, day.PayReward}});
            // The rows may be sent in any order, while the form draws the steps as they come.
            std::ranges::sort(days, {}, &LadderStep::need);
            return days;
        },
    .reached = [] { return std::int64_t{std::min(Runs::Find(Event).Day(), ReturnDays)}; },
    .owns = [](int track) { return track == LoginWeek::Free || State.Get().BuyType; },
    .order =
        [](int track) {
            return track == LoginWeek::Free
                       ? ""
                       : OrderDataManager::IdOfLast(GetData<DataStore>().GetData(ReturnPass)->ProductId);
        },
    .claimed =
        [] {
            std::vector<Ladder::Claim> claims;
            const LordReturnStateDto state = State.Get();
            for (const LordReturnRewardDto& day : state.Rewards)
                for (const int track : {LoginWeek::Free, LoginWeek::Paid})
                    if (state.IsClaimed({day.Index, track})) claims.push_back({day.Index, track});
            return claims;
        },
    .record =
        [](const Ladder::Claim& claim) {
            State.Change(
                [&](LordReturnStateDto& state) { state.RecordOf(claim.track)[std::to_string(claim.id)] = "1"; });
            // Waits for the commit, so that the icon is judged by the new record: with the pass,
            // the last claim makes it go.
            DBComponent::AfterCommit([] { engine::Fire(RefreshHomeModelIconsEventArg::Create4Unlock(HomeIcon)); });
        },
    .code =
        [](const Ladder::Claim& claim) {
            return fmt::format("lordReturn.{}.{}", claim.track == LoginWeek::Free ? "free" : "pay", claim.id);
        }};

// Because passForm is set, LoginWeekForm claims one track at a time, opens that form to sell the
// pass and reports the offer.
const bool returnKnown = engine::Registry<LoginWeek>::Add(
    "LordReturnLogin", {.event = [] { return std::string(Event); },
                        .rewards = [] { return returnRewards; },
                        .pass =
                            [] {
                                const StoreData& row = *GetData<DataStore>().GetData(ReturnPass);
                                return LoginWeek::Pass{row.ProductId, static_cast<double>(row.DiscountRate)};
                            },
                        .passForm = EnumUIForm::LordReturnLoginPass,
                        .popup = "LordReturnLoginCNS",
                        .timeFormat = TimerWrapper::ClockFormat});

void SetBuyOrder(const PaidGoods&) {
    // This flag alone opens the paid track and lengthens the run, as both are worked out from it
    // when asked for.
    State.Change([](LordReturnStateDto& state) { state.BuyType = true; });
    // Window and events come after the commit, so whoever reacts to them reads the pass as bought.
    DBComponent::AfterCommit([] {
        OpenUIForm(EnumUIForm::CongratulateBattlePass, MerchandiseOpenParam{"LordReturnLogin"});
        engine::Fire(LordReturnLoginResetEventArgs{});
        engine::Fire(DotsChanged{});
    });
}
// Clears the paid claims along with the flag, so that a pass bought again starts with all its
// gifts. The free claims stay, and the week ends after its seven days again.
void CancelOrder(const PaidGoods&) {
    State.Change([](LordReturnStateDto& state) {
        state.BuyType = false;
        state.PayRecord.clear();
    });
}
REGISTER_GOODS(LordReturnLogin, SetBuyOrder, CancelOrder, ForGood);

// Asks for the run as well, so gifts left over from a week that has ended don't light the dot.
const Dot returnDot(Event, [] { return Runs::Find(Event).IsOn() && returnRewards.HasReward(); });

class LordReturnIcon final : public SpecialUnlockHandler {
    std::optional<bool> CanUnlock() override {
        // The rewards may have arrived since the start, so the week is begun here if it can be,
        // before the icon is judged.
        TryActivate();
        return IsActivityVisible();
    }
    bool IsShown() override { return IsActivityVisible(); }
    std::string DotName() const override { return Event; }
    void Refresh(HomeIconButton& icon) override {
        const EventRun week = Runs::Find(Event);
        // A countdown makes sense only in the seven days; after them the pass keeps the week on
        // for what amounts to a century.
        icon.SetEndTime(week.Now() == EventRun::Open ? std::optional(week.EndsAt()) : std::nullopt);
    }
};
REGISTER_HOME_ICON(LordReturnIcon, "Common", HomeIcon);

}  // namespace
}  // namespace kelvrax
