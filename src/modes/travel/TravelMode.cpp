// The page of the travels: where the slimes go, how many tickets at once, and how far they are.
#include <array>

#include "battle/screens/Onhook.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/AutoBattleCards.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/ModeEvents.h"
#include "framework/events/PurchaseEvents.h"
#include "home/tabs/HomeBottomTab.h"
#include "home/worlds/HomeWorldSelect.h"
#include "modes/travel/TravelBoostCalculator.h"
#include "modes/travel/TravelModeLogic.h"
#include "modes/travel/TravelScene.h"
#include "modes/travel/TravelTeam.h"
#include "store/AutoBattleCardController.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/home/DotView.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/HomeLink.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/rewards/CommonRewardItem.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Shows what TravelModeLogic holds and hands the taps on to it. The logic answers a change with
// TravelIconRefreshEventArgs, and that event brings Refresh, so the handlers of the buttons don't
// redraw anything themselves.
class TravelMode final : public Form<> {
    UI_NODE(TravelScene, stage);
    UI_NODE(Label, textWorldNum);
    UI_NODE(Label, textWorldTitle);
    UI_NODE(TimerWrapper, timeTicker);
    UI_NODE(TimerWrapper, ticketRefreshTimer);
    UI_NODE(Label, nodeFightingText);
    UI_NODE(Label, textBoost);
    UI_NODE(Label, textTickets);
    UI_NODE(Button, btnSubtractTicket);
    UI_NODE(Button, btnAddTicket);
    UI_NODE(Node, btnSubtractGrey);
    UI_NODE(Node, btnAddGrey);
    UI_NODE(Node, yjIconObj);
    UI_NODE(Node, ycxIconObj);
    UI_NODE(Button, btnYjIcon);
    UI_NODE(Button, btnYcxIcon);
    UI_NODE(Label, yjCardText);
    UI_NODE(Label, ycxCardText);
    UI_NODE(Button, btnRewards);
    UI_NODE(DotView, nodeRewardTips);
    UI_NODE(Button, btnVipCard);
    UI_NODE(Node, bgVip);
    UI_NODE(Node, bgNoVip);
    UI_NODE(Label, textNoVip);
    UI_NODE(Button, btnCheckAuto);
    UI_NODE(Node, nodeAuto);
    UI_NODE(Button, btnDoze);
    UI_NODE(Button, btnStart);
    UI_NODE(Button, btnStartGrey);
    UI_NODE(Label, txtStart);
    UI_NODE(Button, btnRule);
    UI_NODE(Button, btnRuleMask);

    static TravelModeLogic& Logic() { return TravelModeLogic::Instance(); }

    void OnInit() override;
    void OnOpen() override;
    void OnClose() override { HomeBottomTab::CheckNextPop("AutoBattle"); }
    void OnUpdate(FrameTime frame) override;

    static Task<> TakeTodaysTickets();
    void ShowWorld();
    void Refresh();
    void ShowTickets(int tickets);
    void ShowCards();
    void ShowScene();

    void OnStartClick();
    Task<> OnStopClick();
    void OnDozeClick();

    // What the stage was last told. It keeps the many refreshes during a run from starting the
    // walk anew.
    bool walks_ = false;
};
REGISTER_FORM(TravelMode);

void TravelMode::OnInit() {
    Click(btnSubtractTicket, [] { Logic().ChangeBoostTicket(false); });
    Click(btnAddTicket, [] { Logic().ChangeBoostTicket(true); });
    // The same button starts and cancels. The cast to void gives both branches of the conditional
    // one type.
    Click(btnStart, [this] { Logic().Fighting() ? void(Run(OnStopClick())) : OnStartClick(); });
    // The grey button shares the handler on purpose: the checks in there tell the player what is
    // missing.
    Click(btnStartGrey, &TravelMode::OnStartClick);
    ClickOnce(btnCheckAuto, [] { Logic().TrySetAutoFight(!Logic().AutoRestart()); });
    Click(btnRewards, [] { OpenUIForm(EnumUIForm::AutoBattleReward); });
    Click(btnVipCard, [] { OpenUIForm(EnumUIForm::AutoGrindCardSubscribe); });
    Click(btnYjIcon, [] {
        const int tickets = AutoBattleCardController::getpermanentCardCount();
        ShowRewardDetail(RewardUtil::GetMaterialReward(EnumMaterial::AutoGrindTicket, tickets));
    });
    Click(btnYcxIcon, [] {
        const int tickets = AutoBattleCardController::getLimitedCardCount();
        ShowRewardDetail(RewardUtil::GetMaterialReward(EnumMaterial::DailyAutoGrindTicket, tickets));
    });
    Click(btnDoze, &TravelMode::OnDozeClick);
    Click(btnRule, [this] { btnRuleMask.GetNode().SetActive(true); });
    Click(btnRuleMask, [this] { btnRuleMask.GetNode().SetActive(false); });
}

// The logic is initialised before anything is drawn, since world, mode and boost are read from it.
// The page subscribes further down, so it draws itself once here instead of relying on the event
// that Init fires.
void TravelMode::OnOpen() {
    const HomeWorldSelect* worlds = HomeWorldSelect::Instance();
    btnRuleMask.GetNode().SetActive(false);
    nodeRewardTips.Follow("autoBattle.wins");
    Logic().Init(worlds ? worlds->GetSelectedWorldId() : 0);
    stage.Camp();
    // Has to go with Camp. If a run is under way, Refresh then sees a change from false to true
    // and sends the slimes walking; a leftover true would leave them in the camp.
    walks_ = false;
    ShowWorld();
    ShowCards();
    Refresh();
    // Refresh may only read from the logic. A call in it that fires this event would lead back
    // here without end.
    On<TravelIconRefreshEventArgs>([this](const auto&) { Refresh(); });
    On<AutoBattleTicketGrantedEventArgs>([](const auto&) { Logic().RefreshBoostChange(); });
    On<PurchaseAutoBattleCardEventArgs>([this](const auto&) { ShowCards(); });
    On<NewDayEventArgs>([this](const auto&) { Run(TakeTodaysTickets()); });
    // Comes last, as its answer arrives later and reaches the page through the refresh event.
    Run(Logic().BeginRefreshTickets());
}

// Static, so nothing of the page is touched after the wait; the new count comes back through the
// logic's event.
Task<> TravelMode::TakeTodaysTickets() {
    co_await AutoBattleCardController::UpdateTodayTicket();
    Logic().RefreshBoostChange();  // in any case yesterday's are gone
}

void TravelMode::ShowWorld() {
    const GameMode mode = Logic().CurDifficultyMode();
    Bind<Node>("diffNormal").SetActive(mode == GameMode::Normal);
    Bind<Node>("diffHard").SetActive(mode == GameMode::Hard);
    Bind<Node>("diffHell").SetActive(mode == GameMode::Hell);
    const GameWorldData* world = Logic().World();
    // Without data for the world the texts and the stage stay as they were; the difficulty is set
    // already.
    if (!world) return;
    textWorldNum.SetText(std::to_string(world->Row.RealWorldId));
    textWorldTitle.SetTerm(fmt::format("Home/World{}", world->Row.RealWorldId));
    stage.SetWorld(world->Row.RealWorldId);
}

void TravelMode::Refresh() {
    const bool travels = Logic().Fighting();
    const int tickets = AutoBattleCardController::GetAutoBattleTicketCount(), boost = Logic().BoostMultiple();
    // At the highest step this is the boost itself: 35 gives 35.
    const int next = TravelBoostCalculator::GetAdjacentBoost(boost, true);
    btnSubtractGrey.SetActive(travels || boost < 2);
    // Plus is grey when the tickets don't reach the next step or the cards allow no more. With
    // boost 5 and 8 tickets the next step is 10, so it is grey whatever the card.
    btnAddGrey.SetActive(travels || tickets < next || boost >= TravelModeLogic::GetMaxBoost());
    ShowTickets(tickets);

    // Exactly one of the two start buttons is visible. During a travel it is the active one, even
    // with too few tickets, because it cancels then.
    btnStart.GetNode().SetActive(travels || tickets >= boost);
    btnStartGrey.GetNode().SetActive(!travels && tickets < boost);
    txtStart.SetTerm(travels ? "Popup/Cancel Travel" : "Home/Start");
    btnDoze.GetNode().SetActive(travels);
    nodeAuto.SetActive(Logic().AutoRestart());

    // Zero outside a run, also in the countdown, so the clock then ends at once. The ticker wants
    // a moment in server milliseconds: 84.5 seconds left become now plus 84500.
    const double left = Logic().TravelTimer();
    timeTicker.SetEndAt(ServerTimeComponent::GetMillisecondTimestamp() + static_cast<std::int64_t>(left * 1000), {},
                        TimerWrapper::ClockFormat);
    ShowScene();
}

void TravelMode::ShowTickets(int tickets) {
    const int limited = AutoBattleCardController::getLimitedCardCount(),
              permanent = AutoBattleCardController::getpermanentCardCount();
    // The permanent icon appears just when there are no daily tickets but some permanent ones.
    // With none of either, the daily icon stays with a 0.
    const bool onlyPermanent = limited < 1 && permanent > 0;
    textTickets.SetText(fmt::format("{}/{}", Logic().BoostMultiple(), tickets));
    ycxCardText.SetText(std::to_string(limited));
    yjCardText.SetText(std::to_string(permanent));
    yjIconObj.SetActive(onlyPermanent);
    ycxIconObj.SetActive(!onlyPermanent);

    constexpr std::string_view place = "#number#";
    std::string reward = Texts::Get("Travel/#number# Reward");
    // With boost 5 the placeholder becomes "5x ". A translation without the placeholder is shown
    // unchanged.
    if (const std::size_t at = reward.find(place); at != reward.npos)
        reward.replace(at, place.size(), fmt::format("{}x ", Logic().BoostMultiple()));
    textBoost.SetText(reward);

    // The wait for the new day matters only to somebody who has no ticket left and isn't
    // travelling; otherwise the timer gets no end.
    if (tickets < 1 && !Logic().Fighting())
        ticketRefreshTimer.SetEndAtNewDay(TimerWrapper::ClockFormat);
    else
        ticketRefreshTimer.SetEndAt({});
}

// The best card that runs; without one, what the second brings.
void TravelMode::ShowCards() {
    // A card ranks by its position in Cards, the later the better; -1 stands for no running card.
    int best = -1;
    for (const AutoBattleCardDto& card : AutoBattleCardDataManager::CardInfo()) {
        const auto& all = AutoBattleCardDataManager::Cards;
        const auto place = std::ranges::find(all, card.ProductId, &AutoBattleCard::ProductId) - all.begin();
        if (card.Status > 0) best = std::max(best, static_cast<int>(place));
    }
    textNoVip.SetTerm(best < 0 ? "Home/Subscribe" : "Travel/Subscribed");
    bgNoVip.SetActive(best < 0);
    bgVip.SetActive(best >= 0);
    for (int i = 0; i < 3; ++i) Bind<Node>(fmt::format("vipNode{}", i)).SetActive(i == (best < 0 ? 1 : best));
    // Runs again as long as a card is active. Once none is, the chain ends, and a purchase starts
    // it again through its event.
    if (best >= 0)  // one may run out meanwhile
        DoDelay(1, [this] { ShowCards(); }).SetRealTime();
}

void TravelMode::ShowScene() {
    // Stores the new state and compares it with the old one in one go. Settling and countdown
    // count as Fighting too, so the slimes walk on from one run to the next.
    if (std::exchange(walks_, Logic().Fighting()) == Logic().Fighting()) return;
    walks_ ? stage.Walk(TravelTeam.Get().Ids()) : stage.Rest();
}

void TravelMode::OnUpdate(FrameTime) {
    // Rounded up, so 2.1 seconds show as 3 and the number doesn't reach 0 before the time is over.
    const int restart = static_cast<int>(std::ceil(Logic().RestartIn()));
    // One to three dots in turn: at a clock of 2.5 the product is 7.5, cut to 7, and 7 % 3 + 1
    // gives two.
    const auto dots = static_cast<std::size_t>(engine::Clock::RealNow() * 3) % 3 + 1;
    nodeFightingText.SetText(restart > 0          ? std::to_string(restart)
                             : Logic().Fighting() ? Texts::Get("Common/Fighting") + std::string(dots, '.')
                                                  : "");
}

// ---- taps

void TravelMode::OnStartClick() {
    // The first check that fails shows its tip and the second isn't asked, so there is one message
    // at a time.
    if (!Logic().CheckCanTravel() || !Logic().CheckEnoughTicket()) return;
    const GameMode mode = Logic().CurDifficultyMode();
    // Called later from the team form, so it takes the mode by value and holds no pointer to this
    // page.
    const auto start = [mode](const std::vector<int>& towerIds) {
        TravelModeSlimeDto team{std::string(rec::NameOf(mode)), {}};
        for (const int slime : towerIds)
            team.slimeList.push_back({{}, slime, static_cast<int>(team.slimeList.size()) + 1, team.gameMode});
        // The team must be set before the start: the change of state makes the page read its ids
        // for the walk, and BusySlimes asks for them as well.
        TravelTeam.Set(team);
        Logic().OnStartClick();
    };
    OpenUIForm(EnumUIForm::SlimeTeam, MultiStartData{std::make_shared<SlimeChoiceTravelDataHandler>(mode, start)});
}

Task<> TravelMode::OnStopClick() {
    const bool sure = co_await AskPlayer(
        "Cancel Travel", "Canceling travel will not consume Auto Grind Tickets and no rewards will be granted.", "Yes",
        "No", EnumUIForm::PopupTips);
    // The run may have ended while the question was open; CancelFight looks at the state again and
    // does nothing when it is idle.
    if (sure) Logic().CancelFight();
}

void TravelMode::OnDozeClick() {
    // Passes the time left at the moment of the tap, not a running clock.
    OpenUIForm(EnumUIForm::onhook, OnHookData{.GameMode = "TravelMode",
                                              .LeftSec = static_cast<float>(Logic().TravelTimer()),
                                              .TickerCount = Logic().BoostMultiple()});
}

// ---- the way to it

void Open() {
    OpenUIForm(EnumUIForm::TravelMode);
}
REGISTER_HOME_LINK(Travel, "TravelMode", Open);

class TravelIcon final : public SpecialUnlockHandler {
    std::string DotName() const override { return "autoBattle"; }
    void Refresh(HomeIconButton& icon) override;
    bool PreOpenForm(HomeIconButton&, bool) override {
        Open();
        return false;
    }

    Ref<engine::Tween> rocking_;  // while somebody travels
};
// The number has to match HomeIcon in TravelModeLogic.cpp, which names the icon to refresh when
// the state changes.
REGISTER_HOME_ICON(TravelIcon, "Common", 59);

void TravelIcon::Refresh(HomeIconButton& icon) {
    constexpr float Tilt = 12, Seconds = 0.9f;
    Node& picture = icon.Bind<Node>("imgIcon");
    const bool travels = TravelModeLogic::Instance().Fighting();
    // The handle doubles as the memory of whether the icon rocks. Without this test a refresh
    // during a run would start the movement over.
    if (travels == bool(rocking_)) return;
    if (rocking_) rocking_->Kill();
    // A stopped tween leaves the picture at any tilt, so it is set upright.
    picture.SetAngle(0);
    if (!travels) return;
    const auto rock = [&picture](float turn) { picture.SetAngle(Tilt * std::sin(turn)); };
    // One loop runs through a full turn of the sine in 0.9 seconds: from 0 to 12, back through 0
    // to -12 and to 0 again. Start and end meet, so the repetition has no jump.
    rocking_ = icon.Tweens().Register(engine::Tween::To([] { return 0.0f; }, rock, 6.2831853f, Seconds)
                                          .SetTarget(picture)
                                          .SetLoops(-1)
                                          .SetRealTime());
}

}  // namespace
}  // namespace kelvrax
