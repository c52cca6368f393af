/*
 * Runs the travels as a state machine driven by Tick: from Idle to Running, then Settling, and
 * from there back to Idle or through Countdown into the next run. State changes go through Enter,
 * which sets the end time and tells the listeners. The boost chosen for the next run is kept apart
 * from the one of the current run, and the latter decides about cost and rewards. Tickets are
 * looked at before a start but paid in Settle.
 */
#include "modes/travel/TravelModeLogic.h"

#include <algorithm>
#include <cmath>

#include "battle/level/BattleTasks.h"
#include "battle/level/ThisPlayer.h"
#include "battle/results/AutoBattle.h"
#include "battle/results/BattleRewardCalculator.h"
#include "data/TaskEnums.h"
#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/slimes/BusySlimes.h"
#include "data/player/store/AutoBattleCards.h"
#include "data/player/store/LifetimeSupplyCard.h"
#include "data/player/tasks/Deeds.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/BattleEvents.h"
#include "framework/events/HomeIconEvents.h"
#include "framework/events/ModeEvents.h"
#include "heroes/team/ChapterStart.h"
#include "modes/travel/TravelBoostCalculator.h"
#include "modes/travel/TravelReports.h"
#include "modes/travel/TravelRewards.h"
#include "modes/travel/TravelTeam.h"
#include "store/AutoBattleCardController.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using Cards = AutoBattleCardController;

constexpr int HomeIcon = 59;
constexpr const char* RegularCard = "9901";
constexpr const char *NoEnoughTicket = "Not Enough Materials",
                     *CantPlayChapter = "Slime is traveling and cannot challenge the chapter.",
                     *CantPlayChapterTips = "Pass current chapter to enter travel mode";
const Value<int> ChosenBoost{"travel.boost.def"};

// These three constants exist for their initialisers, which hook the travel into the frame loop,
// the start of chapters and the list of busy slimes.
const bool ticking = PlayerWork::Add([](engine::FrameTime) { TravelModeLogic::Instance().Tick(); });
const bool asked = ChapterStart::Add("travel", [] { return TravelModeLogic::Instance().CheckCanFight(); });
const bool away = BusySlimes::Add(
    "travel", [] { return TravelModeLogic::Instance().Fighting() ? TravelTeam.Get().Ids() : std::vector<int>{}; });

int WavesOf(int worldId) {
    return static_cast<int>(GetData<DataWorldLevel>().getWorldLevelByWorldId(worldId).size());
}

// Which card allows more than this; none: there is nothing better.
const char* CardTip(int maxBoost) {
    // Takes a limit, not a wish: at 5 the Honor Card is named, at 10 the Supreme Card. From 35 on
    // the result is null, so callers have to test it.
    return maxBoost >= 35   ? nullptr
           : maxBoost >= 10 ? "Subscribe Supreme Card to unlock higher multipliers"
           : maxBoost >= 5  ? "Subscribe Honor Card to unlock higher multipliers"
                            : "Subscribe Regular Card to unlock higher multipliers";
}

void Changed() {
    engine::Fire(TravelIconRefreshEventArgs{});
}

// Gathers the deeds of one run into a single event, so listeners get them together.
void UpdateTasks(const BattleRewardCalculator& run, GameMode mode, int waves) {
    TaskRenewEventArgs done;
    for (const BattleDeeds& deeds :
         {BossesKilled(run.BossCount()),
          EnemiesKilled(run.NormalEnemiesCount(), run.EliteEnemiesCount(), run.EnemyTotalCount()),
          WavesWon(mode, waves), Played()})
        done.FireTaskConditionDtos.insert(done.FireTaskConditionDtos.end(), deeds.begin(), deeds.end());
    if (mode != GameMode::Normal) done.FireTaskConditionDtos.push_back({1, TaskEnums::WeeklyTotalUnlockChapterByGroup});
    engine::Fire(std::move(done));
}

}  // namespace

// ---- where they go

// The chapter that the home shows, or the one before while that isn't won. Without a chapter won there is no way yet.
void TravelModeLogic::Init(int selectedWorld) {
    // World, mode and boost of a run under way must not change when the page is opened.
    if (Fighting()) return Changed();
    const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorld();
    world_ = furthest ? furthest->WorldId : 1;
    if (selectedWorld > 0) world_ = std::min(world_, selectedWorld);
    // Say the furthest world is 7 with 12 of 20 waves won. If the home shows 7, it is new and the
    // travel goes to 6; if it shows 3, that one is taken as it is.
    const bool isNew = !furthest || (world_ == furthest->WorldId && furthest->MaxWave < WavesOf(world_));
    canTravel_ = !isNew || (furthest && furthest->RealWorldId > 1);
    if (isNew && canTravel_) --world_;
    mode_ = rec::FromName<GameMode>(MemberInfo::Get().DifficultyMode).value_or(GameMode::Normal);
    const int tickets = std::max(Cards::GetAutoBattleTicketCount(), 1);
    // With a choice of 35, cards up to 10 and 7 tickets, the smaller number is 7 and the step
    // below it 5. It is assigned directly, not by SetBoost, so the stored choice of 35 survives
    // for a day with more tickets.
    boost_ = TravelBoostCalculator::CalculateSelectableLimit(std::min(ChosenBoost.Get(), GetMaxBoost()), tickets);
    // Drops the automatic restart if the tickets are gone, and fires the change for all of the
    // above.
    TrySetAutoFight(autoRestart_);
}

int TravelModeLogic::GetWaveCount() const {
    return WavesOf(world_);
}

bool TravelModeLogic::CheckCanTravel() const {
    if (!canTravel_) ShowTip(CantPlayChapterTips);
    return canTravel_;
}

engine::Task<> TravelModeLogic::BeginRefreshTickets() {
    const NetWait wait(0.5f);
    const bool claimed = co_await Cards::UpdateTodayTicket();
    if (!claimed) ShowNoAnswer("No internet connection. Please connect and retry!");
    // Needed after a failed claim too, since the count may differ from what was last shown.
    RefreshBoostChange();
}

// ---- how many tickets at once

int TravelModeLogic::GetMaxBoost() {
    using CardData = AutoBattleCardDataManager;
    // The lifetime privilege counts like a regular card; without it the start is 1, and running
    // cards can only raise that.
    int boost = LifetimeSupplyCardController::HasRegularAutoBattlePrivilege()
                    ? CardData::GetMaxBoostByProductId(RegularCard)
                    : 1;
    for (const AutoBattleCardDto& card : CardData::CardInfo())
        if (card.Status > 0) boost = std::max(boost, CardData::GetMaxBoostByProductId(card.ProductId));
    return boost;
}

// Stores the choice but tells nobody; the callers fire the change when they are done.
void TravelModeLogic::SetBoost(int boost) {
    if (boost == boost_) return;
    boost_ = boost;
    ChosenBoost.Set(boost);
}

void TravelModeLogic::ChangeBoostTicket(bool increase) {
    if (Fighting()) return;
    const int next = TravelBoostCalculator::GetAdjacentBoost(boost_, increase), most = GetMaxBoost();
    // The card limit comes before the tickets, so a player at the limit hears about cards even if
    // tickets are short as well.
    if (increase && boost_ >= most) {
        if (const char* tip = CardTip(boost_)) ShowTip(tip);
        return;
    }
    if (increase && Cards::GetAutoBattleTicketCount() < next) return ShowTip(NoEnoughTicket);
    SetBoost(next);
    Changed();
}

bool TravelModeLogic::CheckEnoughTicket() const {
    const bool enough = Cards::GetAutoBattleTicketCount() >= boost_;
    if (!enough) ShowTip(NoEnoughTicket);
    return enough;
}

void TravelModeLogic::RefreshBoostChange() {
    const int tickets = Cards::GetAutoBattleTicketCount();
    if (!Fighting())
        SetBoost(std::min(boost_, TravelBoostCalculator::CalculateSelectableLimit(GetMaxBoost(), tickets)));
    if (tickets < 1) TrySetAutoFight(false);
    Changed();
}

// ---- the run

double TravelModeLogic::Left() const {
    // One end time serves run and countdown; the two methods below answer 0 in the other's state.
    return std::max(until_ - ServerTimeComponent::GetServerTimeTotalSeconds(), 0.0);
}
double TravelModeLogic::TravelTimer() const {
    return state_ == State::Running ? Left() : 0;
}
double TravelModeLogic::RestartIn() const {
    return state_ == State::Countdown ? Left() : 0;
}

void TravelModeLogic::Enter(State state, double seconds) {
    state_ = state;
    // State and time are both set before the events go out, because listeners read them right
    // away.
    until_ = ServerTimeComponent::GetServerTimeTotalSeconds() + seconds;
    engine::Fire(RefreshHomeModelIconsEventArg::Create4Unlock(HomeIcon));
    Changed();
}

void TravelModeLogic::OnStartClick() {
    // Asked again, as the player may have spent a while in the team form since the first check.
    if (Fighting() || !CheckEnoughTicket()) return;
    const int most = GetMaxBoost();
    if (most >= boost_) return Begin();
    if (const char* tip = CardTip(most)) ShowTip(tip);  // a card has run out
    // With boost 10 and cards that now allow 5, the boost falls to 5 and nothing starts; the
    // player has to confirm the smaller run himself.
    SetBoost(TravelBoostCalculator::NormalizeBoost(most));
    Changed();
}

void TravelModeLogic::Begin() {
    fightingBoost_ = boost_;
    Enter(State::Running, OneTravelTime());
    engine::Fire(GameStateUpdateEventArgs{"Fighting", static_cast<float>(OneTravelTime()), fightingBoost_});
    TravelReports::travel_start(fightingBoost_, world_, OneTravelTime());
}

void TravelModeLogic::CancelFight() {
    if (!Fighting()) return;
    // Read before the state changes, since TravelTimer gives 0 once it is idle. Of 240 seconds
    // with 90.5 left, 149 are reported.
    const double spent = std::floor(OneTravelTime() - TravelTimer());
    settling_.StopAll();
    Enter(State::Idle);
    // Only after Idle, because the boost isn't adjusted during a travel.
    RefreshBoostChange();
    TravelReports::travel_finish(fightingBoost_, world_, spent, "cancel_exit", {});
}

bool TravelModeLogic::CheckCanFight() const {
    if (Fighting()) ShowTip(CantPlayChapter);
    return !Fighting();
}

void TravelModeLogic::TrySetAutoFight(bool autoFight) {
    autoRestart_ = autoFight && Cards::GetAutoBattleTicketCount() > 0;
    // Switching it off ends a countdown, but a run under way goes on to its end.
    if (!autoRestart_ && state_ == State::Countdown) Enter(State::Idle);
    Changed();
}

void TravelModeLogic::Tick() {
    if ((state_ != State::Running && state_ != State::Countdown) || Left() > 0) return;
    if (state_ == State::Countdown) return Begin();
    // Entered before Settle starts: Tick ignores this state, so the next frame can't settle the
    // same run twice.
    Enter(State::Settling);
    engine::Fire(GameStateUpdateEventArgs{"Complete"});
    settling_.Start(Settle());
}

// Tickets and rewards in one transaction; without the tickets there is nothing.
engine::Task<> TravelModeLogic::Settle() {
    const bool isSeen = HasUIForm(EnumUIForm::TravelMode);
    try {
        Payment tickets = co_await TakeTickets(fightingBoost_, "travel", isSeen);
        if (!tickets) {
            ShowTip(NoEnoughTicket);
            Enter(State::Idle);
            co_return RefreshBoostChange();
        }
        const BattleRewardCalculator run(RatesOfPlayer(), world_);
        AutoBattleToClaimDto toClaim;
        tickets.Use([&] {
            toClaim = SaveRealRewards(run.Rewards(), world_, fightingBoost_);
            AutoTravels.Set(AutoTravels.Get() + 1);
            Cards::Count(fightingBoost_);
        });
        // Tasks and reports follow the transaction, so they speak of what has been stored.
        UpdateTasks(run, mode_, GetWaveCount());
        Did(Deed::Travel, fightingBoost_);
        TravelReports::travel_finish(fightingBoost_, world_, OneTravelTime(), "success", toClaim);
    } catch (const std::exception&) {  // nothing was stored, and the tickets are still there
        // Left in Settling, the travel would count as going on, and Tick would not end it.
        Enter(State::Idle);
        throw;
    }
    Check4Restart();
}

void TravelModeLogic::Check4Restart() {
    const int tickets = Cards::GetAutoBattleTicketCount();
    const bool goesOn = autoRestart_ && tickets > 0;
    // With 7 tickets after a run of 10 the next one goes with 5. It must happen here: in the
    // countdown RefreshBoostChange leaves the boost alone.
    if (goesOn && tickets < fightingBoost_)
        SetBoost(TravelBoostCalculator::CalculateSelectableLimit(GetMaxBoost(), tickets));
    // The seconds matter to the countdown; in Idle nothing reads them.
    Enter(goesOn ? State::Countdown : State::Idle, RestartSec);
    RefreshBoostChange();
}

}  // namespace kelvrax
