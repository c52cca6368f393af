/*
 * Runs the page of the league: it shows the season, the group, the time left and the buttons, and
 * leads into a battle or to the reward. Cached data is shown first and GetChampionInfo then brings
 * it up to date; both go through ShowSeason, which sets the visible nodes that later steps read
 * back. A start goes from the choice of the team through DoBattle or QuickStart to
 * ChampionController, and only a start that was granted reaches LeagueBattles. Dialogs may outlive
 * the page, so what they call back holds a Ref to it.
 */
#include "modes/league/League.h"

#include "data/player/Dots.h"
#include "data/player/MemberInfoUtil.h"
#include "data/player/events/EventRun.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "framework/ConfigComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/NavigationEvents.h"
#include "framework/text/DateTimeUtility.h"
#include "framework/text/I2LocalizeController.h"
#include "framework/text/NumberUtil.h"
#include "modes/league/ChampionDefinitions.h"
#include "modes/league/LeagueBattles.h"
#include "modes/league/LeagueForms.h"
#include "modes/league/LeagueGuide.h"
#include "modes/league/LeagueReports.h"
#include "modes/league/SlimeChoiceChampionHandler.h"
#include "net/login/GuestFeatureGuard.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/HomeLink.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

using Mode = ChampionStartModeEnum;

void GoHome(std::string page) {
    // The page's name is captured by value, since the transition may call this after GoHome has
    // returned.
    CATransition::Show([page] {
        Fire(ChangeSceneEventArgs{.SceneId = ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene()),
                                  .GoToPage = page,
                                  .CurrentWorldId = 1});
    });
}

void GoToLeague() {
    constexpr int Home = 700;
    CATransition::Show([] { Fire(ChangeSceneEventArgs{.SceneId = Home, .CurrentWorldId = 1}); });
}
REGISTER_HOME_LINK(League, "Champion", GoToLeague);

bool IsBlocked() {
    const auto* known = ChampionController::RefreshedCache();
    // A player about whom nothing is known yet doesn't count as blocked.
    return known && known->userType != UserBlockType::Normal;
}

}  // namespace

REGISTER_FORM(League);

League* League::Instance() {
    return GetUIForm<League>(EnumUIForm::League);
}

void League::OnInit() {
    Click(btnReturn, [this] { OnCloseClick(); });
    Click(btnModeChange, [] { OpenUIForm(EnumUIForm::ModeChange); });
    Click(btnPointsStore, [] { OpenUIForm(EnumUIForm::PointsStore); });
    Click(ExpressTicketShopBtn, [] { OpenUIForm(EnumUIForm::ExpressTicketShop); });
    Click(historyBtn, &League::ShowHistory);
    Click(redTip, [this] { detailNode.GetNode().SetActive(true); });
    Click(detailNode, [this] { detailNode.GetNode().SetActive(false); });
    Click(openWorldEffectBtn, [this] { worldEffectUI.SetActive(true); });
    Click(closeWorldEffectBtn, [this] { worldEffectUI.SetActive(false); });
    Click(retryConnectionBtn, &League::GetChampionInfo);
    Click(battleBtn, [this] { OnBattleBtnClick(); });
    Click(battleGrey, [this] { TellWhyNot(); });
    Click(quickStartBtn, [this] { ChooseTeam("Start", [this] { QuickStart(); }); });
    Click(claimBtn, &League::Claim);
    Click(OnMaskClose, [this] {
        for (Node* node : {&OnMaskClose.GetNode(), &claimHand}) node->SetActive(false);
    });
    Click(TestBattleBtn, [this] { return LeagueBattles::TestBattle(std::atoll(TestInputField.Text().c_str())); });
}

void League::OnOpen() {
    // Overlays and hints start hidden, and so do the three main views below, until ShowSeason
    // picks one of them.
    for (Node* node : {&detailNode.GetNode(), &worldEffectUI, &matchNode, &forbidNode, &handNode, &claimHand,
                       &OnMaskClose.GetNode()})
        node->SetActive(false);
    for (Node* view : {&haveJoinNode.GetNode(), &noJoinNode.GetNode(), &noNetNode}) view->SetActive(false);
    testPanel.SetActive(engine::Device::DevelopmentBuild());
    Dot::Watch();
    On<RunEventArgs>([this](const RunEventArgs& changed) {
        if (changed.run == "league") Restart();
    });
    On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { RefreshBtnStatus(); });
    // What is cached is shown at once, so the page isn't empty while the request runs.
    if (ChampionController::RefreshedCache()) ShowSeason(true);
    Run(GetChampionInfo());
}

// What is still being chosen was for the season that has ended; who has played goes on in the locked hours.
void League::Restart() {
    // Only players with a group may keep their open choice when the season freezes. In all other
    // cases the dialogs are closed, because the team or wave in them may no longer fit.
    const bool goesOn = ChampionController::Status() == ChampionStatus::Frozen && ChampionController::InGroup();
    for (const EnumUIForm form : {EnumUIForm::SlimeTeam, EnumUIForm::UseQuickTicket, EnumUIForm::LeagueTicketTip})
        if (auto* choice = GetUIForm(form); choice && !goesOn) choice->Close();
    ShowSeason(true);
}

Task<> League::GetChampionInfo() {
    {
        constexpr float Unseen = 0.5f;
        const NetWait wait(Unseen);
        const bool answered = co_await ChampionController::GetDetail();
        ShowSeason(answered);
    }
    // This asks for the cache and not for the answer, so an interrupted battle can be offered even
    // when the request has failed but older data is there.
    if (ChampionController::RefreshedCache()) {
        Run(OfferToResume());
        LeagueGuide::Begin(*this);
    }
}

// A battle that nobody returns to may change the places, also one whose waves the start couldn't send.
Task<> League::OfferToResume() {
    // The pair changes if a further wave was recorded or if a waiting one was sent: from (20,
    // true) to (20, false) the best wave is the same, yet the page is refreshed.
    const auto waves = [] {
        const MemberChampionDO* mine = ChampionDataManager::Last();
        return mine ? std::pair(mine->MaxWave, mine->ToSync) : std::pair(0, false);
    };
    const auto before = waves();
    co_await LeagueBattles::OfferToResume();
    if (waves() != before) RefreshUI();
}

void League::OnCloseClick() {
    GoHome("");
}

void League::GoToShop() {
    GoHome("ShopDiamonds");
}

// ---- what it shows

void League::ShowSeason(bool answered) {
    const auto* told = ChampionController::RefreshedCache();
    // Old data alone isn't enough: without an answer the page shows that there is no connection,
    // even if something is cached.
    const bool isKnown = answered && told;
    if (!isKnown) ShowNoAnswer();
    const auto* group = isKnown && told->groupInfoDto ? &*told->groupInfoDto : nullptr;
    const SeasonTimeInfoDto* season = ChampionController::Current();
    // Exactly one of the three views is visible: no connection, a group, or a season without a
    // group. This comes before the calls below, because ShowLevel, ShowTime and RefreshBtnStatus
    // take noNetNode as the sign of whether the data is known.
    noNetNode.SetActive(!isKnown);
    haveJoinNode.GetNode().SetActive(group != nullptr);
    noJoinNode.GetNode().SetActive(isKnown && !group);
    for (Button* button : {&historyBtn, &ExpressTicketShopBtn}) button->GetNode().SetActive(isKnown);
    const bool isTest = isKnown && season && season->championType == 1 && !IsBlocked();
    for (Node* node : {&bateTestTitle, &bateTestBottom}) node->SetActive(isTest);
    openWorldEffectBtn.GetNode().SetActive(isKnown && season && season->HasRules());
    if (season) effectsChampionUI.ShowRulesOf(*season);
    if (group)
        haveJoinNode.RefreshGroupInfo(*group, told->championUserInfoDto ? told->championUserInfoDto->memberId : "");
    if (isKnown && !group) noJoinNode.ShowSeason(*told);
    ShowLevel();
    ShowRules();
    ShowTime();
    RefreshBtnStatus();
}

// The group's level while there is one; the player's own may have changed with its end.
void League::ShowLevel() {
    const bool isKnown = !noNetNode.Active();
    badgeGlow.SetActive(isKnown && ChampionController::Status() != ChampionStatus::None);
    if (!isKnown) {
        topLevelIconNode.GetOrAdd<List<RankEnum>>().Show("IconNoNetwork", std::vector{RankEnum::Bronze});
        return topLevelText.SetTerm("Home/The League");
    }
    // ShowSeason hides noNetNode only if the cache is there, so told isn't null here.
    const auto* told = ChampionController::RefreshedCache();
    RankEnum level = RankEnum::Bronze;
    if (told->championUserInfoDto) level = told->championUserInfoDto->Level();
    if (told->groupInfoDto) level = told->groupInfoDto->Level();
    ChampionDefinitions::ShowRankIcon(topLevelIconNode, level);
    ChampionDefinitions::ShowLevelName(topLevelText, level);
}

void League::ShowRules() {
    constexpr std::int64_t Hour = 3600, Day = 24 * Hour;
    const SeasonTimeInfoDto* season = ChampionController::Current();
    // Between seasons the rules of the next one are shown, if it is known.
    if (!season) season = ChampionController::Next();
    redTip.GetNode().SetActive(season != nullptr);
    if (!season) return;
    const std::int64_t plays = season->SettleAtSec() - season->StartAtSec();  // the last day ends an hour early
    // Half a day is added so that the division rounds to the nearest day. 6 days and 23 hours are
    // shown as 7, where plain division would give 6. The hours for the reward are cut off, not
    // rounded.
    const I2ParamDto times{.ParamStr13 = std::to_string((plays + Day / 2) / Day),
                           .ParamStr14 = std::to_string((season->EndAtSec() - season->RewardAtSec()) / Hour)};
    ruleText.SetText(I2LocalizeController::ReplaceSetParam(Texts::Get("Home/League Rules"), times));
}

void League::ShowTime() {
    const auto [label, from, to] = ChampionController::GetEndInStrAndCountDown();
    const bool isCounted = !label.empty() && !noNetNode.Active();
    topTimeNode.GetNode().SetActive(isCounted);
    if (!isCounted) return;
    // Once the end has passed, the time left stays at 0 until new data arrives.
    const double left = std::max(static_cast<double>(to) - ServerTimeComponent::GetServerTimeTotalSeconds(), 0.0);
    topTimeNode.SetLeagueText(label);
    topTimeNode.SetLeagueTime(DateTimeUtility::RefreshTimeLeftLastFormat(left));
    // The bar fills as time passes: with 25 of 100 seconds left it stands at 0.75. The span is at
    // least 1, so equal ends don't divide by zero.
    timeBgProgress.SetValue(1 - static_cast<float>(left / static_cast<double>(std::max<std::int64_t>(to - from, 1))));
}

void League::OnUpdate(FrameTime frame) {
    constexpr float Second = 1;
    // The time is written about once a second, not with every frame. It counts real time, so the
    // pace doesn't depend on the speed of the game.
    if ((sinceTime_ += frame.real) < Second) return;
    sinceTime_ = 0;
    ShowTime();
}

void League::RefreshBtnStatus() {
    using enum ChampionStatus;
    const ChampionStatus status = ChampionController::Status();
    const ChampionStaticConfigDto& runs = ChampionController::Config();
    const bool isKnown = !noNetNode.Active(), inGroup = ChampionController::InGroup(), isBlocked = IsBlocked();
    const bool isOver = status == Rewarding || status == Rewarded || status == RewardNone;
    const bool isLocked = status == Frozen && !inGroup;
    // The same condition as for a start in ChampionController, with blocked players left out as
    // well.
    const bool canPlay = !isBlocked && (status == Playing || (status == Frozen && inGroup));
    const bool hasAdvert = canPlay && inGroup && ChampionController::Runs().Next() == Attempts::Advert;

    topPointNum.SetText(NumberUtil::Short(MaterialDataManager::GetMaterialCount(EnumMaterial::LeaguePoint)));
    topTicketNum.SetText(NumberUtil::Short(MaterialDataManager::GetMaterialCount(EnumMaterial::ExpressTicket)));
    blacklistNode.SetActive(isKnown && isBlocked);
    claimNode.SetActive(isKnown && !isBlocked && isOver);
    // Claim reads this node to decide whether there is anything to claim, so it has to follow the
    // status and not just the looks.
    claimGrey.SetActive(status != Rewarding);
    Markup::SetOn(claimGrey, status == RewardNone);
    gameLockDescNode.SetActive(isKnown && !isBlocked && isLocked);
    // A blocked player still sees the battle node, but with the grey button over it. In the locked
    // hours a player without a group sees the text about the lock instead. While a match is sought
    // the node is hidden, so no second start can be pressed.
    battleNode.SetActive(isKnown && (isBlocked || (!isOver && !isLocked)) && !matchNode.Active());
    battleGrey.GetNode().SetActive(!canPlay);
    battleTextHasTicket.SetActive(!isBlocked && runs.freeCount > 0);
    // The price in gems is shown only when neither a free start nor an advert is left.
    battleTextNoTicket.SetActive(!isBlocked && runs.freeCount < 1 && !hasAdvert);
    ticketNumText.SetText(fmt::format("{}/1", runs.freeCount));
    battleGemText.SetText(std::to_string(runs.gemCost));
    battleAd.SetActive(hasAdvert);
    battleAdTicket.SetActive(MaterialDataManager::HasAdTicketMaterial());
    battleAdVideo.SetActive(!MaterialDataManager::HasAdTicketMaterial());
    battleAdText.SetText(fmt::format("{}/1", runs.adCount));
    RefreshQuickStartNode(canPlay && inGroup);
}

void League::RefreshQuickStartNode(bool canPlay) {
    const int tickets = MaterialDataManager::GetMaterialCount(EnumMaterial::ExpressTicket);
    // Besides a ticket, the best wave must be high enough; Check4Start asks for the same before a
    // ticket is taken.
    expressTicketNode.SetActive(canPlay && tickets > 0 && ChampionController::CanQuickStart());
    expressTicketText.SetText(fmt::format("{}/1", tickets));
}

void League::ShowClaimHand() {
    for (Node* node : {&OnMaskClose.GetNode(), &claimHand}) node->SetActive(true);
}

// ---- into a battle

void League::ChooseTeam(std::string button, std::function<void()> then) {
    // The callers pass functions that hold a bare pointer to the page. The Ref is tested before
    // they are called, so a choice confirmed after the page has closed does nothing.
    const auto goOn = [page = Ref<League>(*this), then = std::move(then)] {
        if (page) then();
    };
    OpenUIForm(EnumUIForm::SlimeTeam,
               MultiStartData{std::make_shared<SlimeChoiceChampionHandler>(goOn), std::move(button)});
}

void League::OnBattleBtnClick() {
    handNode.SetActive(false);
    ChooseTeam("Start", [this] { DoBattle(); });
}

void League::TellWhyNot() {
    const ChampionStatus status = ChampionController::Status();
    const char* why = status == ChampionStatus::Settlement ? "The current league has ended and is now being settled"
                      : status == ChampionStatus::Frozen   ? "The league is in a locked period."
                                                           : nullptr;
    if (why) ShowTip(why);
}

void League::DoBattle() {
    // The order sets what a battle costs. Without a group the match comes first and brings its own
    // start; after that a free run is used before an advert, and the dialog about tickets opens
    // only when both are gone.
    if (!ChampionController::InGroup())
        Run(MatchAndPlay());
    else if (ChampionController::Runs().Next() == Attempts::Start)
        Run(TryStart(Mode::Free, 1));
    else if (ChampionController::Runs().Next() == Attempts::Advert)
        Run(TryStart(Mode::Ad, 1));
    else
        OpenUIForm(EnumUIForm::LeagueTicketTip);
}

void League::QuickStart() {
    OpenUIForm(EnumUIForm::UseQuickTicket, WaveChoice{[page = Ref<League>(*this)](int wave) {
                   // The task is run by the page itself, and only if the page still exists when
                   // the wave is chosen.
                   if (page) page->Run(page->TryStart(Mode::Quick, wave));
               }});
}

Task<> League::TryStart(ChampionStartModeEnum mode, int wave) {
    // The team is checked again, since the season's rules or the number of fitting slimes may have
    // changed since it was chosen. If it doesn't fit, the choice opens once more and then repeats
    // this start with the same mode and wave.
    if (!ChampionController::CheckFightSlimes(true)) {
        ChooseTeam("Save", [this, mode, wave] { Run(TryStart(mode, wave)); });
        co_return;
    }
    // The enemies are fetched before ChampionController::TryStart takes a payment and lets the
    // server count the run.
    const auto enemies = co_await ChampionController::GetGameConfig();  // no run is lost for want of them
    if (!enemies) {
        ShowNoAnswer();
        co_return;
    }
    const auto play = co_await ChampionController::TryStart(mode, wave);
    // No value means that no run has begun, and the page stays as it is.
    if (play) co_await LeagueBattles::StartChampionGame(*play);
}

Task<> League::MatchAndPlay() {
    using enum ChampionController::MatchResult;
    // A guest may be stopped here, before the server is asked for a group.
    if (GuestFeatureGuard::TryBlock(GuestRestrictedFeature::Championship)) co_return;
    // NotNow is also what remains if the match throws. None of the three cases at the end then
    // applies, and the page just returns to its buttons.
    ChampionController::Match match{NotNow, {}};
    // matchNode has to be shown before the buttons are refreshed, because RefreshBtnStatus hides
    // the battle node while it is active. The same order applies when both are hidden again.
    for (Node* node : {&matchNode, &forbidNode}) node->SetActive(true);
    RefreshBtnStatus();
    try {
        match = co_await ChampionController::MatchAndPlay();
        // Keeps the search visible for one more second after the answer, however quickly it came.
        co_await engine::RealSeconds(1);
    } catch (const std::exception& error) {  // the page goes on
        engine::Log::Exception("No match of the league", error);
    }
    for (Node* node : {&matchNode, &forbidNode}) node->SetActive(false);
    RefreshBtnStatus();
    if (match.result == Matched) co_await LeagueBattles::StartChampionGame(match.play);
    // The group was already there, so DoBattle now finds it and chooses among the starts instead
    // of matching again.
    if (match.result == AlreadyInGroup) DoBattle();
    if (match.result == NoAnswer) ShowNoAnswer();
}

// ---- what a season leaves

Task<> League::Claim() {
    for (Node* node : {&OnMaskClose.GetNode(), &claimHand}) node->SetActive(false);
    // The grey cover is visible in every status but Rewarding, so a press without a reward to
    // claim ends here.
    if (claimGrey.Active()) co_return;
    const NetWait wait;
    const bool known = co_await ChampionController::GetDetail();
    const auto* told = ChampionController::RefreshedCache();
    if (!known || !told->championUserInfoDto || !told->groupInfoDto) {
        ShowNoAnswer();
        co_return;
    }
    // A copy, because claiming may change the cached data while the answer is awaited, and the
    // dialog needs the level and the result from before.
    const ChampionUserInfoDto mine = *told->championUserInfoDto;
    const auto rewards = co_await ChampionController::ClaimRewards();
    if (!rewards) {
        ShowNoAnswer();
        co_return;
    }
    LeagueReports::league_action_claim_reward(*rewards);
    // The sign decides which dialog opens: above zero the promotion, below zero the relegation,
    // otherwise the one without a change. A missing result counts as Keep.
    const int result = mine.upgradeResult.value_or(UpgradeResultEnum::Keep);
    OpenUIForm(result > 0   ? EnumUIForm::Promotion
               : result < 0 ? EnumUIForm::Relegation
                            : EnumUIForm::NoLadder,
               UILeagueUpgradeParam{Ref<League>(*this), mine.Level(), *rewards});
}

Task<> League::ShowHistory() {
    const NetWait wait;
    const auto seasons = co_await ChampionController::GetHistory();
    // The form opens even without an answer. It then gets an empty list and true as its second
    // value, so it can tell a failed request from a player without past seasons.
    OpenUIForm(EnumUIForm::LeagueHistory,
               LeagueHistoryProp{seasons.value_or(std::vector<ChampionUserHisDto>()), !seasons});
}

}  // namespace kelvrax
