// The arena's home: the season and the player's place in it, the ways to defend, to challenge others and to see what
// came of it.
#include "data/player/Dots.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/MemberInfoUtil.h"
#include "data/player/Value.h"
#include "engine/draw/Bar.h"
#include "engine/motion/Puppet.h"
#include "events/StarChest.h"
#include "framework/ConfigComponent.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/ArenaEvents.h"
#include "framework/events/NavigationEvents.h"
#include "modes/arena/ArenaGuide.h"
#include "modes/arena/ArenaPass.h"
#include "modes/arena/ArenaRankViews.h"
#include "modes/arena/ArenaReports.h"
#include "modes/arena/ArenaSeason.h"
#include "modes/arena/ArenaTeams.h"
#include "modes/arena/ArenaTickets.h"
#include "modes/arena/PvpController.h"
#include "modes/arena/PvpWeatherIcon.h"
#include "ui/Ask.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/home/HomeLink.h"
#include "ui/items/SlimePicture.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

void GoToArena() {
    constexpr int Home = 900;
    CATransition::Show([] { Fire(ChangeSceneEventArgs{.SceneId = Home, .CurrentWorldId = 1}); });
}
REGISTER_HOME_LINK(Arena, "Arena", GoToArena);

// Holds the text built in ClaimFirstWin from the day of the win. It bridges the gap between giving
// the chest and the server hearing of it, so that a restart in between doesn't give it again.
const Value<std::string> OpenedFirstWin{"pvp.first.win"};  // whose chest was opened last

// Opening draws what ArenaSeason already knows, then Load asks the server and draws again. Taps
// that need the season go through Knows, which asks on its own if Load hasn't succeeded yet. After
// loading, ShowRankChange plays what is new, one step after another.
class PvpHome final : public Form<> {
    UI_NODE(Button, btnReturn);
    UI_NODE(Button, btnPreset);
    UI_NODE(Button, btnChallenge);
    UI_NODE(Button, btnRecord);
    UI_NODE(Button, btnRule);
    UI_NODE(Button, btnRank);
    UI_NODE(Button, btnExchangeShop);
    UI_NODE(Button, btnMonsterDetail);
    UI_NODE(Button, btnPass);
    UI_NODE(Button, btnFirstWinChest);
    UI_NODE(Label, seasonText);
    UI_NODE(Node, phase);
    UI_NODE(Label, timeNameText);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(Label, curPointText);
    UI_NODE(Label, curRankText);
    UI_NODE(Node, nextRankTips);
    UI_NODE(Label, nextRankText);
    UI_NODE(Label, ticketText);
    UI_NODE(engine::Bar, rankSlider);
    UI_NODE(Label, sliderValueText);
    UI_NODE(Button, pvpRankBtn);
    UI_NODE(Node, ownRank);
    UI_NODE(Node, ownPoints);
    UI_NODE(Node, pvpRankLoop);
    UI_NODE(Node, pvpRankLoopSkeleton);
    UI_NODE(PvpRankAnimation, maskObj);
    UI_NODE(PvpRankLevelRewardBtn, rankLevelRewardBtn);
    UI_NODE(Node, battleGrey);
    UI_NODE(Node, blacklistNode);
    UI_NODE(Node, passTipNode);
    UI_NODE(PvpWeatherIcon, pvpWeather);

    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override;

    void Restart();
    Task<> Load();
    static Task<bool> Learn();
    Task<bool> Knows();
    Task<> ShowRankChange();
    Task<> ClaimFirstWin();
    void InitUI();
    void ShowOwnRank(bool isShown);
    void ShowPhase();
    void ShowDefenders();
    void ShowCounts();
    void SetRestricted(bool isRestricted);

    Task<> OnPresetClick();
    Task<> OnChallengeClick();
    Task<> OnShopClick();
    Task<> OnRecordClick();
    Task<> OnRankClick();
    Task<> OnClickMonsterDetail();

    // Set for as long as ShowRankChange runs from Load, so that a second Load can redraw the
    // screen without starting the same animations beside it.
    bool tells_ = false;  // of a new rank, of the first win, or what is done here
};
REGISTER_FORM(PvpHome);

void PvpHome::OnInit() {
    Click(btnReturn, [this] { OnCloseClick(); });
    Click(btnPreset, &PvpHome::OnPresetClick);
    Click(btnChallenge, &PvpHome::OnChallengeClick);
    Click(btnRecord, &PvpHome::OnRecordClick);
    Click(btnRule, [] { OpenUIForm(EnumUIForm::PVPRule); });
    Click(btnRank, &PvpHome::OnRankClick);
    Click(btnExchangeShop, &PvpHome::OnShopClick);
    Click(btnMonsterDetail, &PvpHome::OnClickMonsterDetail);
    Click(btnPass, [] { OpenUIForm(EnumUIForm::PVPPass); });
    Click(btnFirstWinChest, [] { ShowTip("The day's first win opens this chest."); });
    Click(pvpRankBtn, [] { OpenUIForm(EnumUIForm::PVPRankLevelReward); });
}

void PvpHome::OnOpen() {
    // If an earlier showing was cut off, the flag could still be set, and Load would then skip the
    // rank change.
    tells_ = false;
    SoundExtension::PlayMusic(EnumSound::bgmusic_Arena);
    // Going by what it does, a true value here restricts the player: the challenge button goes
    // away, shop and rank button stop reacting, and the blacklist node appears.
    SetRestricted(KeyValueDataManager::IsVipPlus());
    // Puts the emblem back to rest: an animation that was interrupted may have left it scaled or
    // hidden.
    engine::Tween::KillOf(pvpRankLoop);
    pvpRankLoop.SetScale(1);
    ShowOwnRank(true);
    Dot::Watch();
    On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) {
        ShowCounts();
        ShowDefenders();
    });
    On<RefreshPvpDataEventArgs>([this](const RefreshPvpDataEventArgs&) { Restart(); });
    On<RunEventArgs>([this](const RunEventArgs& changed) {
        // Other runs send the same event, and their changes don't concern this screen.
        if (changed.run == "arena") Restart();
    });
    // Other weather, free battles, and a chest for the first win.
    On<NewDayEventArgs>([this](const NewDayEventArgs&) { Run(Load()); });
    // Drawn once before the request, so the screen isn't blank while waiting; Load draws it again
    // with the answer.
    InitUI();
    Run(Load());
}

void PvpHome::OnCloseClick() {
    CATransition::Show([] {
        // Two lookups: the member's game mode gives the name of a setting, and that setting holds
        // the number of the scene.
        const int home = ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene());
        Fire(ChangeSceneEventArgs{.SceneId = home, .CurrentWorldId = 1});
    });
}

// Whoever was offered before may no longer be challenged, and a team against them may have other places.
void PvpHome::Restart() {
    // Both forms depend on the opponents offered earlier. Either may not be open, in which case
    // there is nothing to close.
    for (const EnumUIForm form : {EnumUIForm::SlimeTeam, EnumUIForm::PVPChallenge})
        if (auto* offered = GetUIForm(form)) offered->Close();
    Run(Load());
}

// Brings the season and then the teams from the server. True means that both steps were gone
// through and the arena is open; callers draw or open forms on nothing less.
Task<bool> PvpHome::Learn() {
    const NetWait wait(0.5f);
    // 0 is success. A missing answer gets its own message, while other codes just end in false.
    const int code = co_await ArenaSeason::InitUserArchive();
    if (code == Reply<Nothing>::NoAnswer) ShowNoAnswer("Not connected to internet! Please connect and retry!");
    if (code != 0) co_return false;
    // The request can succeed and the arena still be closed, so this is tested apart from the
    // code.
    const bool isOpen = ArenaSeason::Instance().IsValid();
    if (!isOpen) ShowTip("The Arena is under maintenance and temporarily closed.");
    if (isOpen) co_await ArenaTeams::Prepare();
    co_return isOpen;
}

// For what is tapped before there was an answer
Task<bool> PvpHome::Knows() {
    // A season that is already valid costs no request, so a tap normally goes straight through.
    if (ArenaSeason::Instance().IsValid()) co_return true;
    const bool isKnown = co_await Learn();
    if (isKnown) InitUI();
    co_return isKnown;
}

Task<> PvpHome::Load() {
    const bool isKnown = co_await Learn();
    if (!isKnown) co_return;
    InitUI();
    // The exchange sets the flag and returns its old value in one step. If it was already true,
    // this Load stops after redrawing and leaves the flag for the first one to clear.
    if (std::exchange(tells_, true)) co_return;  // loaded anew while the guide still speaks
    co_await ShowRankChange();
    tells_ = false;
}

// ---- what it shows

void PvpHome::SetRestricted(bool isRestricted) {
    // The challenge button disappears, whereas the other two stay visible and merely stop
    // reacting.
    btnChallenge.GetNode().SetActive(!isRestricted);
    btnExchangeShop.SetInteractable(!isRestricted);
    pvpRankBtn.SetInteractable(!isRestricted);
    for (Node* node : {&battleGrey, &blacklistNode}) node->SetActive(isRestricted);
}

void PvpHome::InitUI() {
    const ArenaSeason& arena = ArenaSeason::Instance();
    seasonText.SetText(fmt::format("{} {}", Texts::Get("Common/Season"), arena.ArenaId()));
    curRankText.SetTerm("Arena/" + std::string(rec::NameOf(arena.CurrentRankEnum())));
    const std::string& next = arena.NextRankArenaName();
    // The last arena has no next name, so the hint and its text are left out.
    nextRankTips.SetActive(!next.empty());
    if (!next.empty()) nextRankText.SetText(Texts::Get("Arena/Next Arena:") + " " + Texts::Get("Arena/" + next));
    curPointText.SetText(std::to_string(arena.CurrentPoints()));
    rankSlider.GetNode().SetActive(!next.empty());  // behind the last arena there is none to reach
    rankSlider.SetValue(arena.CurrentRankPointSlider());
    sliderValueText.SetText(arena.CurrentRankPointProgressText());
    Markup::Set(pvpRankLoopSkeleton, "src", ArenaSeason::IconOf(arena.CurrentRankEnum()));
    // As used here and in ClaimFirstWin, 1 is a win whose chest is waiting and 2 a chest already
    // claimed. Anything below 2 keeps the chest in sight.
    btnFirstWinChest.GetNode().SetActive(arena.FirstVictoryClaimStatus() < 2);
    ShowPhase();
    pvpWeather.ShowPicture();
    ShowDefenders();
    ShowCounts();
}

void PvpHome::ShowOwnRank(bool isShown) {
    for (Node* part : {&ownRank, &ownPoints}) part->SetActive(isShown);
}

void PvpHome::ShowPhase() {
    const ArenaSeason& arena = ArenaSeason::Instance();
    const std::string_view text = arena.TimeText(false);
    // Without a text for the phase the whole block is hidden, and the timer is left untouched.
    phase.SetActive(!text.empty());
    if (text.empty()) return;
    timeNameText.SetTerm("Home/" + std::string(text));
    timerWrapper.SetEndAt(arena.Run().EndsAt());
}

// The strongest place is in the middle. A new season may allow fewer than the defence still has.
void PvpHome::ShowDefenders() {
    const ArenaSeason& arena = ArenaSeason::Instance();
    // A copy, because the next step removes entries and the season's own defence must keep them.
    auto slimes = arena.Defence().presetSlimeDefender;
    // Sockets count from 0: with 3 slimes allowed, sockets 0, 1 and 2 stay and 3 is dropped.
    std::erase_if(slimes, [&](const auto& slime) { return slime.socketId >= arena.DeployableSlimeCount(); });
    // The layout has hero1 to hero3. With two slimes the third is hidden, and slimes beyond the
    // third aren't drawn.
    for (std::size_t i = 0; i < 3; ++i) {
        auto& hero = Bind<engine::Puppet>("hero" + std::to_string(i + 1));
        hero.GetNode().SetActive(i < slimes.size());
        if (i < slimes.size())
            hero.SetSprite(engine::Sprites::Find(PictureOfSlime(slimes[i].towerId, slimes[i].skinId)));
    }
}

void PvpHome::ShowCounts() {
    const ArenaSeason& arena = ArenaSeason::Instance();
    const auto& pass = arena.CurrentSeasonInfo().passDto;
    ticketText.SetText(ArenaTickets::Text());
    rankLevelRewardBtn.Init();
    // The button's parent is switched, so everything around it goes too. The pass is tested before
    // its list is read, since a season may come without one.
    btnPass.GetNode().Parent()->SetActive(pass && !pass->passRewardList.empty() && !arena.IsEnded());
    passTipNode.SetActive(ArenaPass::Rewards().HasReward());
}

Task<> PvpHome::ShowRankChange() {
    ArenaSeason& arena = ArenaSeason::Instance();
    const bool isRestricted = KeyValueDataManager::IsVipPlus();
    // Both ranks are taken before RememberRank below; afterwards the old one would be gone and no
    // step could be found.
    const RankSeen last{arena.LastRankEnum(), arena.LastRankLevel()},
        now{arena.CurrentRankEnum(), arena.CurrentRankLevel()};
    const auto step = isRestricted ? std::nullopt : last.StepTo(now);
    // Noted before the animation plays, so leaving midway doesn't bring it back at the next visit.
    // For restricted players nothing is noted, and the change remains to be shown later.
    if (!isRestricted) arena.RememberRank();
    if (step) {
        // InitUI has already drawn the new emblem, so the old one is put back as the starting
        // point.
        Markup::Set(pvpRankLoopSkeleton, "src", ArenaSeason::IconOf(step->from));
        if (step->isNext) co_await engine::Seconds(1);
        ShowOwnRank(false);  // else the emblem is seen twice
        co_await maskObj.Play(*step);
        ShowOwnRank(true);
        Markup::Set(pvpRankLoopSkeleton, "src", ArenaSeason::IconOf(step->to));
    }
    // Comes after the emblem so that the two don't overlap, and runs whether or not the rank
    // changed.
    co_await ClaimFirstWin();
    // The guide is left out after a fall in rank; with no change, or after a rise, it may speak.
    if (!step || step->isUp) co_await GuideThroughArena(btnChallenge, btnPreset);
}

// The chest is given first and noted with the day that it is for. Then the server hears of it, at the next visit if it
// didn't now.
Task<> PvpHome::ClaimFirstWin() {
    constexpr int Stars = 2;
    if (ArenaSeason::Instance().FirstVictoryClaimStatus() != 1) co_return;
    // The day of the win, which can lie before today if the chest wasn't claimed then. It is read
    // before the waits below and serves as the chest's identity.
    const int day = ArenaSeason::Instance().FirstVictoryDate();
    const std::string win = fmt::format("ArenaDailyFirstWin.{}", day);
    const std::function<void()> note = [win] { OpenedFirstWin.Set(win); };
    // If the note already names this win, the chest was given at an earlier visit and just the
    // server is still to be told.
    if (OpenedFirstWin.Get() != win) co_await StarChest::Open(Stars, "", note);
    if (OpenedFirstWin.Get() != win) co_return;  // nobody knows yet what is in it
    const auto told = co_await PvpGameApi::ClaimFirstWinReward();
    // The status stays at 1 and the note remains, so the next visit skips the chest and tries this
    // request again.
    if (!told) co_return;
    const bool isOfToday = day == DateTimeUtility::GetUtcYearMonthDay(ServerTimeComponent::GetServerTime());
    // A win of day 101 claimed on day 102 sets 0 rather than 2, because day 102 still has a first
    // win of its own. The comparison uses the server's time and UTC days.
    ArenaSeason::Instance().SetFirstVictoryClaimStatus(isOfToday ? 2 : 0);
    btnFirstWinChest.GetNode().SetActive(!isOfToday);
}

// ---- where it leads

// Until the server has told of the player, there is no room for the slimes that defend already.
Task<> PvpHome::OnPresetClick() {
    const bool isKnown = co_await Knows();
    if (isKnown) OpenUIForm(EnumUIForm::PVPPreset);
}

Task<> PvpHome::OnChallengeClick() {
    const bool isKnown = co_await Knows();
    if (!isKnown) co_return;
    const ArenaSeason& arena = ArenaSeason::Instance();
    // The same checks as in the opponent's row. Here they spare a request; there they catch a
    // phase that changed while the list was open.
    if (arena.Phase() == ArenaSeason::Freeze) co_return ShowTip("The game is currently locked and unavailable to play");
    if (!arena.IsInBattlePeriod()) co_return ShowTip("The current arena has ended and is now being settled");
    // The purchase form takes the place of the list. After buying, the player has to tap again.
    if (ArenaTickets::GetAvailableTicketCount() < 1) co_return co_await ArenaTickets::TryOpenPurchaseTicketForm();
    const auto players = co_await PvpController::ReqMatchablePlayers();
    // An empty list passes and opens the form, which has its own display for no players.
    if (!players) co_return;
    OpenUIForm(EnumUIForm::PVPChallenge, *players);
    ArenaReports::arena_matchmaking(*players);
}

// It sells for one season.
Task<> PvpHome::OnShopClick() {
    const bool isKnown = co_await Knows();
    if (isKnown) OpenUIForm(EnumUIForm::PVPShop);
}

Task<> PvpHome::OnRecordClick() {
    const PvpGameApi::GetBattleRecordsReq page;
    // The form opens with the answer as its parameter, so without an answer nothing opens. Rank
    // and monsters below work the same way.
    const auto battles = co_await Ask(PvpGameApi::GetBattleRecords(page));
    if (battles) OpenUIForm(EnumUIForm::PVPChallengeRecord, battles->list);
}

Task<> PvpHome::OnRankClick() {
    const auto ranks = co_await Ask(PvpGameApi::GetPvpRank());
    if (ranks) OpenUIForm(EnumUIForm::PVPRank, *ranks);
}

Task<> PvpHome::OnClickMonsterDetail() {
    // Usually answered from what PvpController keeps for the day and arena, so tapping again needs
    // no request.
    const auto monsters = co_await PvpController::GetCurrentDayMonster();
    if (monsters) OpenUIForm(EnumUIForm::PVPMonsterDetails, *monsters);
}

}  // namespace
}  // namespace kelvrax
