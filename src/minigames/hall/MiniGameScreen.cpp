/*
 * Does what the screens of all games share: binds the widgets that a layout has, leads to other
 * forms and redraws points and time when the player's data or the run changes. A tap goes through
 * Open, which may refuse it during a turn or first wait for Settle and the ranking. Refresh
 * compares the run's phase with phase_, so that OnOver follows a change of phase and not each
 * redraw. ShowPoints remembers the bar and the ranked points, to notice a reward just reached and
 * to ask for places once per total.
 */
#include "minigames/hall/MiniGameScreen.h"

#include "data/player/Dots.h"
#include "engine/draw/Bar.h"
#include "engine/motion/Tween.h"
#include "framework/text/NumberUtil.h"
#include "minigames/hall/IslandShop.h"
#include "minigames/hall/MiniGamePoints.h"
#include "minigames/hall/MiniGameRanks.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/DotView.h"
#include "ui/people/HomeRank.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// The result is dropped: a good answer reaches ShowRanks by its event, and without one the list
// stays as it was.
Task<> AskForRanks(const MiniGame* game) {
    co_await MiniGameRanks::Load(*game);
}

}  // namespace

void MiniGameScreen::OnInit() {
    const MiniGame& game = Game();
    const struct {
        const char *label, *icon;
        int material;
    } counters[] = {{"playsText", "iconTuozi", game.ticket},
                    {"goldTmp", "iconGold", EnumMaterial::gold},
                    {"gemTmp", "iconZuanshi", EnumMaterial::gem}};
    for (const auto& [label, icon, material] : counters)
        if (auto* counter = Find<MaterialCounter>(label)) counter->Count(material, Bind<Node>(icon));
    for (const char* way : {"exitButton", "backButton"})
        if (auto* button = Find<Button>(way))
            Click(*button, [this] {
                if (IsPlaying()) return ShowTip("Please wait until the turn ends to clicked.");
                MiniGameController::GoHome();
            });
    Lead("btnRule", game.forms.rules, Way::Free);
    Lead("btnTask", game.forms.tasks, Way::BetweenTurns);
    if (auto* store = Find<Button>("btnStore"))
        Click(*store, [this] {
            // Asked at the tap, since the run may have ended after OnInit. The exchange data lets
            // the shop open then; without data Open would take it for the gifts and refuse.
            const bool sellsOn = Game().sellsOn && MiniGameController::CheckInDelayClose(Game());
            return Open(Game().forms.shop, Way::Settled,
                        sellsOn ? IsLandShopData{IslandShopTypeEnum::Exchange} : UserData());
        });
    Lead("buyButton", game.forms.shop, Way::Settled);
    Lead("btnExchangeShop", game.forms.shop, Way::BetweenTurns,
         IsLandShopData{IslandShopTypeEnum::Exchange, IsLandShopShowTypeEnum::Current});
    Lead("btnPass", game.forms.pass, Way::Settled);
    Lead("btnRank", game.forms.ranks, Way::Settled);
    if (auto* chest = Find<Button>("btnPointsRewards")) Click(*chest, &MiniGameScreen::ClaimPoints);
}

void MiniGameScreen::Lead(const char* button, std::string_view form, Way way, UserData data) {
    auto* found = Find<Button>(button);
    if (!found) return;
    // A derived screen may lead a button elsewhere after OnInit. Without this both ways would
    // open. The form is kept as a view, so its text must outlive the button.
    found->ClearClicks();
    Click(*found, [this, form, way, data] { return Open(form, way, data); });
}

Task<> MiniGameScreen::Open(std::string_view form, Way way, UserData data) {
    // Told for every way, also a free one that opens all the same.
    if (IsPlaying()) OnDisturbed();
    if (way != Way::Free && IsPlaying()) co_return ShowTip("Please wait until the turn ends to clicked.");
    const bool isGifts = form == Game().forms.shop && !data;  // without data it opens with them
    if (isGifts && MiniGameController::CheckInDelayClose(Game())) co_return ShowTip(Game().giftsOver);
    if (way == Way::Settled) {
        // Lives to the end of this block, so it covers both requests and is gone before the form
        // opens.
        const NetWait wait(0.5f);
        bool known = co_await Settle();
        // Asked after Settle, so that the places take in the points the server has just heard of.
        if (known && form == Game().forms.ranks) known = co_await MiniGameRanks::Load(Game());
        if (!known) co_return ShowNoAnswer("Not connected to internet! Please connect and retry!");
    }
    OpenUIForm(MiniGame::Id(form), std::move(data));
}

void MiniGameScreen::OnOpen() {
    const MiniGame& game = Game();
    // Set before Refresh, which thus sees no change and leaves OnOver alone. A screen opened
    // outside the open phase gets its single call after Refresh.
    phase_ = game.Run().Now();
    // A full bar keeps the first drawing from animating the chest, and an empty ranked_ lets it
    // ask for the places again.
    filled_ = 1;
    ranked_.reset();
    for (const auto& [dot, name] : {std::pair("taskRedTip", "tasks"), {"shopRedTip", "shop"}, {"passRedTip", "pass"}})
        if (auto* view = Find<DotView>(dot)) view->Follow(game.DotName(name));
    On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { Refresh(); });
    On<RunEventArgs>([this](const RunEventArgs& run) {
        if (std::string_view(run.run) == Game().run) Refresh();
    });
    Dot::Watch();
    Refresh();
    if (phase_ != EventRun::Open) OnOver();
    // A layout without the list never listens, which is why ShowRanks uses the list unchecked.
    if (!Find<List<HomeRankData>>("homeRank")) return;
    On<MiniGameRanksToldEventArgs>([this](const MiniGameRanksToldEventArgs&) { ShowRanks(); });
    ShowRanks();
}

void MiniGameScreen::ShowRanks() {
    const RankingData players = MiniGameRanks::Players(Game());
    const auto open = [this] { return Open(Game().forms.ranks, Way::Settled); };
    Find<List<HomeRankData>>("homeRank")->Show(std::vector{HomeRankData{players.rows, players.mine->place, open}});
}

void MiniGameScreen::Refresh() {
    // The old phase is taken out before the drawing, and OnOver comes last because it may leave
    // the screen.
    const std::string_view before = std::exchange(phase_, Game().Run().Now());
    ShowTime();
    ShowPoints();
    if (Node* pass = Find<Node>("passObj")) {
        const MiniGameDetailInfoResp* config = Game().Config();
        pass->SetActive(config && config->passRewardDto && !config->passRewardDto->passRewardList.empty());
    }
    OnRefresh();
    if (before != phase_ && phase_ != EventRun::Open) OnOver();
}

void MiniGameScreen::OnOver() {
    // In the late phase the screen stays open; from the others that lead here it goes home.
    if (phase_ != EventRun::Late) MiniGameController::DoBackHome();
}

void MiniGameScreen::ShowTime() {
    const EventRun run = Game().Run();
    if (Node* row = Find<Node>("timeRow")) row->SetActive(run.IsOn());
    if (Node* time = Find<Node>("timeNode")) time->SetActive(run.Now() == EventRun::Open);
    if (Node* late = Find<Node>("finishNode")) late->SetActive(run.Now() == EventRun::Late);
    if (auto* left = Find<TimerWrapper>("timerWrapper"))
        left->SetEndAt(run.IsOn() ? std::optional(run.EndsAt()) : std::nullopt, [] { return false; });
}

void MiniGameScreen::ShowPoints(bool won) {
    const std::int64_t points = SeenPoints();
    const bool allSeen = points == Game().Points();  // else more arrive in a moment
    // Asks once per total: 120 after 100 asks, 120 again doesn't, and an empty ranked_ differs
    // from any number. While points are still unseen ranked_ isn't touched, so the request waits
    // for them.
    if (allSeen && std::exchange(ranked_, points) != points && Find<List<HomeRankData>>("homeRank"))
        Run(AskForRanks(&Game()));
    auto* bar = Find<engine::Bar>("pointsSlider");
    if (!bar) return;
    const Ladder rewards = PointsRewards(Game());
    const std::vector<LadderStep> steps = rewards.steps();
    std::vector<Ladder::Claim> due = rewards.Due();
    // With 120 points of which 90 are seen, the claim for 100 is held back. A claim whose id is
    // not among the steps stays.
    std::erase_if(due, [&](const Ladder::Claim& claim) {  // the points for it may still be on their way
        const auto step = std::ranges::find(steps, claim.id, &LadderStep::id);
        return step != steps.end() && step->need > points;
    });
    // The goal is the step of the first claim due, else the first one not yet reached. With steps
    // at 100 and 300 and 150 points, an open claim for 100 fills the bar; once it is taken, the
    // bar stands at 150 of 300, or 0.5.
    const auto next = std::ranges::find_if(
        steps, [&](const LadderStep& step) { return due.empty() ? step.need > points : step.id == due.front().id; });
    // After the last step the goal is the points themselves, which shows a full bar. A need of 0
    // is full too, and is never divided by.
    const std::int64_t need = next == steps.end() ? points : next->need;
    const float filled = !due.empty() || need == 0 ? 1 : static_cast<float>(points) / static_cast<float>(need);
    bar->SetValue(filled);
    auto* sum = Find<Label>("pointsTmp");
    if (sum && !sum->GetNode().Get<MaterialCounter>())  // a counter goes by itself
        sum->SetText(NumberUtil::coverNegativeNumber(static_cast<double>(points)));
    if (auto* label = Find<Label>("pointsLimitTmp"))
        label->SetText(NumberUtil::coverNegativeNumber(static_cast<double>(need)));
    if (Node* glow = Find<Node>("pointsGlow")) glow->SetActive(!due.empty());
    // The chest springs only when a win turns a bar that wasn't full into a reward due. filled_
    // must still hold the last drawing here, so it is set at the very end.
    const bool isNew = won && !due.empty() && filled_ < 1;
    if (Node* chest = Find<Node>("pointsBoxAni"); chest && isNew) {
        chest->SetScale(0.7f);
        Tweens().DoScale(*chest, {1, 1, 1}, 0.6f, engine::Ease::OutBack);
    }
    filled_ = filled;
}

Task<> MiniGameScreen::ClaimPoints() {
    if (IsPlaying()) {
        OnDisturbed();
        co_return ShowTip("Please wait until the turn ends to clicked.");
    }
    // Settled first, so that the server knows the points for which the rewards are claimed. The
    // ladder is built afterwards from what is true by then.
    const bool settled = co_await Settle();
    if (!settled) co_return ShowNoAnswer("Not connected to internet! Please connect and retry!");
    const Ladder rewards = PointsRewards(Game());
    // With nothing to claim the chest opens the list of rewards instead.
    if (!rewards.HasReward()) co_return void(OpenUIForm(MiniGame::Id(Game().forms.pointsRewards)));
    const std::vector<RewardsDto> given = co_await rewards.ClaimAll();
    ShowRewards(given);
}

void MiniGameScreen::OpenGiftShop() {
    // Doesn't go through Open, so there is no wait for Settle; just the late time is refused.
    if (MiniGameController::CheckInDelayClose(Game())) return ShowTip(Game().giftsOver);
    OpenUIForm(MiniGame::Id(Game().forms.shop));
}

// Three cases: an open run may be played, one that is on but not open gives a tip, and one that is
// over leads home.
bool MiniGameScreen::CanPlay() {
    const EventRun run = Game().Run();
    if (run.Now() == EventRun::Open) return true;
    if (run.IsOn())
        ShowTip(Game().over);
    else
        MiniGameController::DoBackHome();
    return false;
}

}  // namespace kelvrax
