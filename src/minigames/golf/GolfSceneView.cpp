// The golf screen: bars around the course, which slide away while a ball flies.
#include "data/player/Dots.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/device/Device.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Sequence.h"
#include "framework/text/NumberUtil.h"
#include "minigames/golf/GolfBallDistanceUI.h"
#include "minigames/golf/GolfPlace.h"
#include "minigames/golf/GolfReports.h"
#include "minigames/golf/GolfScoreCongratulations.h"
#include "minigames/golf/GolfTuning.h"
#include "minigames/golf/GolfWheelBar.h"
#include "minigames/hall/MiniGameScreen.h"
#include "minigames/hall/MiniGameTaskController.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/rewards/RewardFly.h"

namespace kelvrax {
namespace {

using engine::Tween;
using engine::Vec2;

// Ties a potion to its widgets and, by a member pointer, to its switch in GolfControl, so that one
// loop serves them all.
struct GolfPotion {
    int material;
    const char *button, *label;
    bool GolfControl::*isChosen;
};
constexpr GolfPotion GolfPotions[] = {
    {EnumMaterial::GolfStrengthPotion, "strengthButton", "strengthNumText", &GolfControl::PropStrengthStatus},
    {EnumMaterial::GolfSpeedPotion, "speedButton", "speedNumText", &GolfControl::PropSpeedStatus},
    {EnumMaterial::GolfBouncePotion, "bounceButton", "bounceNumText", &GolfControl::PropBounceStatus},
};

// Bars rest at an anchored position of zero; both vectors are offsets from there.
struct SlidingBar {
    const char* id;
    Vec2 away, lean;  // lean: where it swings to before it rests or leaves
};
// The left bar, say, leaves by swinging 30 to the right and then going 200 to the left. Those
// without a lean go straight.
constexpr SlidingBar SlidingBars[] = {
    {"leftRect", {-200, 0}, {30, 0}}, {"rightRect", {200, 0}, {-30, 0}}, {"rightBottomRect", {270, 0}, {-30, 0}},
    {"topRect", {0, 480}, {}},        {"topPointRect", {0, 480}, {}},    {"homeRank", {0, 700}, {}},
    {"bottomRect", {0, -520}, {}},
};

// One shot runs through CallStartGame: the flight is reckoned from the stopped arrow, its result
// is sent, and only after a yes is it shown. From then until the bars are back isPlaying_ holds,
// and what would give the result away, such as points and potions, keeps its old state.
class GolfSceneView final : public MiniGameScreen {
    UI_NODE(MaterialCounter, playsText);
    UI_NODE(MaterialCounter, pointsTmp);
    UI_NODE(Node, iconPoints);
    UI_NODE(Button, shotButton);
    UI_NODE(Label, shotNumText);
    UI_NODE(Button, multipleButton);
    UI_NODE(Label, multipleNumText);
    UI_NODE(Button, testButton);
    UI_NODE(GolfBallDistanceUI, golfBallDistanceUI);
    UI_NODE(Node, curCanvasGroup);
    UI_NODE(GolfWheelBar, rightBottomRect);
    UI_NODE(Node, maskObj);

    void OnInit() override {
        MiniGameScreen::OnInit();
        // The new points are known before the ball has landed; until the round is over the counter
        // shows those from before.
        pointsTmp.Count(Game().points, iconPoints, [this] { return isPlaying_ ? pointsBefore_ : Game().Points(); });
        Click(shotButton, &GolfSceneView::CallStartGame);
        Click(multipleButton, [this] { CallChangeMultiple(); });
        rightBottomRect.CoverWith(maskObj);
        Click(testButton, [] { OpenUIForm(EnumUIForm::GolfTest); });
        // The handlers keep a reference to the table's row, which is fine as the table lives as
        // long as the program.
        for (const GolfPotion& potion : GolfPotions)
            ClickOnce(Bind<Button>(potion.button), [this, &potion] { CallUse(potion); });
    }

    void OnOpen() override {
        SoundExtension::PlayMusic(EnumSound::tf_MiniGames);
        isPlaying_ = false;
        pointsShown_ = Game().Points();
        testButton.GetNode().SetActive(engine::Device::DevelopmentBuild());
        MakePlace();
        On<GolfTuningEventArgs>([this](const GolfTuningEventArgs&) {
            // During a shot the ball and camera of the present place are in use, so a changed
            // tuning waits for the next place made.
            if (!isPlaying_) MakePlace();
        });
        MiniGameScreen::OnOpen();
        curCanvasGroup.SetActive(true);
        curCanvasGroup.SetAlpha(0);
        // Put outside first, so that EnterInAni has something to slide in.
        for (const SlidingBar& bar : SlidingBars) Bind<Node>(bar.id).GetFrame()->anchored = Away(bar);
        EnterInAni();
    }
    void OnClose() override {
        if (place_) place_->GetNode().Destroy();
    }

    // The guild may have done one of its quests meanwhile.
    void OnAppFocus(bool focused) override {
        // A dot that is already due needs no asking.
        if (focused && !Dot::IsDue("golf.tasks")) Run(AskForGuildTasks());
    }
    static Task<> AskForGuildTasks() { co_await MiniGameTaskController::RefreshGuildTaskInfo(MiniGame::Get("golf")); }

    void MakePlace() {
        // At once, not later: the old world is gone before the new one is built.
        if (place_) place_->GetNode().DestroyNow();
        place_ = GolfPlace::Make();
        // A new slime knows nothing of the chosen multiple.
        place_->Player().ChangeSkin(GolfControl::Instance().ChooseMultipleNum);
    }

    bool IsPlaying() const override { return isPlaying_; }
    std::int64_t SeenPoints() const override { return pointsTmp.Seen(); }
    Task<bool> Settle() override { return GolfShots::Settle(); }

    void OnUpdate(FrameTime) override {
        const std::int64_t points = SeenPoints(), clubs = playsText.Seen();
        // The exchange stores the new value and compares with the old in one go, so the display is
        // touched only when the counter has moved.
        if (points != std::exchange(pointsShown_, points)) ShowPoints(true);
        if (clubs != std::exchange(clubsShown_, clubs)) ShowClubs();
        if (!isPlaying_ || !place_) return;
        const GolfBall& ball = place_->Ball();
        // The next hole matters only while the ball moves; the distance is also shown before the
        // hit and after the landing.
        if (ball.IsMoving()) golfBallDistanceUI.RefreshUI(ball.Place().x, place_->Course().holes);
        golfBallDistanceUI.SetCurDistance(ball.Yards());
    }

    // ---- what the player chooses

    static std::string GetColorText(std::int64_t totalNum) {
        const int need = GolfControl::Instance().ChooseMultipleNum;
        const std::string have = NumberUtil::coverNegativeNumber(static_cast<double>(totalNum));
        // With 3 held and a multiple of 5 this is a red 3, followed by /5.
        return (totalNum < need ? "<color=#FF0000>" + have + "</color>" : have) + "/" + std::to_string(need);
    }

    void OnRefresh() override {
        if (HasUIForm(EnumUIForm::GolfWheel)) return;  // it still turns: what it brings isn't known yet
        multipleNumText.SetText(fmt::format("x{}", GolfControl::Instance().ChooseMultipleNum));
        ShowClubs();
        rightBottomRect.RefreshWheelRedTip();
        if (!isPlaying_) ShowPotions();  // a chest's would tell where the ball will fall
    }
    void ShowClubs() {  // as many as have come
        const std::int64_t clubs = playsText.Seen();
        // Goes by the clubs the counter shows, which may lag behind those owned; CallStartGame
        // checks the real count.
        shotButton.GetNode().SetGrey(clubs >= GolfControl::Instance().ChooseMultipleNum ? 0 : 1);
        shotNumText.SetText(GetColorText(clubs));
    }
    void ShowPotions() {
        GolfControl& control = GolfControl::Instance();
        for (const GolfPotion& potion : GolfPotions) {
            const int count = MaterialDataManager::GetMaterialCount(potion.material);
            // A potion is drunk as many times as the multiple says, so one chosen at 1 with 4 in
            // stock is dropped when the multiple goes to 5.
            if (count < control.ChooseMultipleNum) control.*potion.isChosen = false;
            Bind<Label>(potion.label).SetText(GetColorText(count));
            Markup::SetOn(Bind<Node>(potion.button), control.*potion.isChosen);
        }
    }

    void CallChangeMultiple() {
        // A reference, so the choice lands in GolfControl and is there for all who read it.
        int& multiple = GolfControl::Instance().ChooseMultipleNum;
        // Goes 1, 5, 10 and round again; any other value leads back to 1.
        multiple = multiple == 1 ? 5 : multiple == 5 ? 10 : 1;
        if (place_) place_->Player().ChangeSkin(multiple);
        OnRefresh();
    }

    void CallUse(const GolfPotion& potion) {
        GolfControl& control = GolfControl::Instance();
        // Too few for the multiple: the switch stays as it is and the player is told.
        if (MaterialDataManager::GetMaterialCount(potion.material) < control.ChooseMultipleNum)
            return TellMissing(potion.material);
        control.*potion.isChosen = !(control.*potion.isChosen);
        OnRefresh();
    }

    // ---- a shot

    Task<> CallStartGame() {
        // Kept for the whole shot, whatever happens to the setting during the waits.
        const int multiple = GolfControl::Instance().ChooseMultipleNum;
        if (!CanPlay() || !place_) co_return;
        if (MaterialDataManager::GetMaterialCount(Game().ticket) < multiple) co_return TellMissing(Game().ticket);
        // Before GetSwing: the arrow must stand still, so that the angle reckoned with is the one
        // the player sees.
        place_->Player().StopSwing();
        const GolfSwing swing = GetSwing();
        // Reckoned once, ahead of the request, so the result that is sent and the flight that is
        // shown are the same.
        GolfFlight flight = Fly(place_->Course(), swing);
        const GolfShot shot = GolfShot::Of(flight, multiple);
        const auto started = co_await RequestStartGolfGame(shot);
        // The screen may have closed during the wait, and the place with it.
        if (!place_) co_return;
        if (!started) {
            // Nothing was played: the arrow sweeps on and the player can try again.
            place_->Player().StartSwing();
            co_return OnRefresh();
        }
        isPlaying_ = true;
        maskObj.SetActive(true);
        StartGameAni();
        // The flight is given away here; all that is needed later is already in shot.
        co_await Play(std::move(flight), swing);
        // Before ReStartGame, whose ShowPotions may switch off potions that have run out.
        GolfReports::golf_hit(shot, started.Rewards);
        // The dialog's callback sets a copy of this, which lets the shot go on once the score has
        // been seen.
        const Completion<> seen;
        curCanvasGroup.SetAlpha(0);
        OpenUIForm(EnumUIForm::GolfScoreCongratulations, GolfScore{shot, isNewRecord_, [seen] { seen.Set(); }});
        co_await seen;
        if (!started.Rewards.empty()) {  // the chest has been opened
            const Ref<engine::UIForm> potions = OpenUIForm(MiniGame::Id("GolfCongratulations"), started.Rewards);
            // The reference becomes empty when the form is gone.
            const auto isSeen = [potions] { return !potions; };
            co_await engine::Until(isSeen);
        }
        co_await ReStartGame(shot);
    }

    // Takes the angle and the switches as they are now; call it after StopSwing.
    GolfSwing GetSwing() const {
        const GolfControl& control = GolfControl::Instance();
        GolfSwing swing = GolfSwing::At(place_->Player().GetCurrentAngle());
        swing.strength = control.PropStrengthStatus;
        swing.speed = control.PropSpeedStatus;
        swing.bounce = control.PropBounceStatus;
        return swing;
    }

    Task<Traded<StartGolfGameResp>> RequestStartGolfGame(GolfShot shot) {
        // Listed before the first wait, since the flight was reckoned with these switches and a
        // refresh meanwhile could clear one.
        std::vector<int> potions;
        for (const GolfPotion& potion : GolfPotions)
            if (GolfControl::Instance().*potion.isChosen) potions.push_back(potion.material);
        // Lives until this coroutine ends, and so spans all the requests below.
        const NetWait wait(0.5f);
        // An earlier shot still without an answer comes first. If that fails, the new one isn't
        // sent and counts as unanswered.
        const bool isSettled = co_await GolfShots::Settle();
        if (!isSettled) {
            MiniGameController::TellRefusal(Game(), Reply<StartGolfGameResp>::NoAnswer);
            co_return Traded<StartGolfGameResp>{{Reply<StartGolfGameResp>::NoAnswer, {}}, {}};
        }
        // What was gained of clubs and chosen potions goes out before the shot that spends them.
        co_await MaterialSync::Instance().SendGains(Game().ticket);
        for (const int potion : potions) co_await MaterialSync::Instance().SendGains(potion);
        pointsBefore_ = Game().Points();  // also with those of a shot that was settled late
        // Compared before the shot is started, against the record so far; reaching the same
        // distance is no record.
        isNewRecord_ = shot.distance > MiniGame::Golf::Get().maxDistance;
        const auto started = co_await GolfShots::Start(shot, potions);
        const auto missing = std::ranges::find_if(potions, [&shot](int potion) {  // a shot answered late drank them
            return MaterialDataManager::GetMaterialCount(potion) < shot.multiple;
        });
        // Names the potion that is short, if one is; any other refusal gets the general message.
        // Only one of the two appears.
        if (started.Code() == MiniGameApi::NotEnough && missing != potions.end())
            TellMissing(*missing);
        else if (!started)
            MiniGameController::TellRefusal(Game(), started.Code());
        co_return started;
    }

    // Flight and swing come by value, as a coroutine's references might not outlast its waits.
    Task<> Play(GolfFlight flight, GolfSwing swing) {
        const GolfGrade& grade = GolfGrade::Of(swing.angle);
        golfBallDistanceUI.InitUI();
        if (grade.IsPerfect())
            DoDelay(0.5f, [this] {
                // Half a second later the screen may have closed, so the place is looked at again.
                if (place_) place_->Camera().ShowPerfectEffect();
            });
        const Completion<> hit = place_->Player().CheckAngleEffect(grade);
        co_await hit;
        // Ahead of the ball's start: it ends the close-up and sets the damping, so the camera
        // catches up softly instead of jumping.
        place_->Camera().StartFollowing();
        const Completion<> ended = place_->Ball().Fly(std::move(flight), swing);
        co_await ended;
    }

    Task<> ReStartGame(GolfShot shot) {
        constexpr float BarsAreIn = 0.5f;
        // Ball, camera and slime go back while the mask still keeps taps away.
        place_->ReStart();
        // The fall has been seen, so potions from a chest may show now.
        ShowPotions();
        EnterInAni();
        co_await engine::Seconds(BarsAreIn);
        maskObj.SetActive(false);
        // From here the counter shows the real points; the refresh after it would leave the
        // potions out if this were still set.
        isPlaying_ = false;
        OnRefresh();
        // Only a shot that brought points lets them fly, from the middle of the screen.
        if (Game().Points() > pointsBefore_) {
            PlaySound(EnumSound::tf_addcoin);
            OpenUIForm(EnumUIForm::RewardFly,
                       UIFlyMaterialParam{.RewardsDtos = RewardUtil::GetMaterialReward(Game().points, shot.SumScore()),
                                          .BeginPos = engine::Screen::Pixels() * 0.5f});
        }
        // Started without waiting, so the shot is over for its caller while the wheel's bar still
        // moves.
        Run(rightBottomRect.PlayProgress());
    }

    // ---- bars

    // Wide windows have room beside the bars.
    Vec2 Away(const SlidingBar& bar) const {
        // Half of the surplus width: in a window 300 wider than the design, the left bar goes to
        // -350 and the right one to 350. Bars that leave up or down get no extra.
        const float room = std::max(GetNode().Size().x - engine::Screen::Width, 0.0f) / 2;
        return bar.away + Vec2{std::copysign(bar.away.x == 0 ? 0 : room, bar.away.x), 0};
    }

    void EnterInAni() {
        for (const SlidingBar& bar : SlidingBars) {
            Node& node = Bind<Node>(bar.id);
            // A leaning bar overshoots its place for a third of a second and then settles in 0.4;
            // the others arrive in half a second.
            auto& slide = engine::Sequence::New();
            if (bar.lean == Vec2{})
                slide.Append(Tween::MoveAnchored(node, {}, 0.5f));
            else
                slide.Append(Tween::MoveAnchored(node, bar.lean, 1.0f / 3)).Append(Tween::MoveAnchored(node, {}, 0.4f));
            Tweens().Register(slide);
        }
        Tweens().Register(Tween::Fade(curCanvasGroup, 0, 1.0f / 6));
    }

    void StartGameAni() {
        constexpr float Lean = 0.4f;
        for (const SlidingBar& bar : SlidingBars) {
            Node& node = Bind<Node>(bar.id);
            // Bars without a lean simply stay for the first 0.4 seconds, so all of them leave
            // together and are gone after 0.8.
            Tweens().Register(engine::Sequence::New()
                                  .Append(Tween::MoveAnchored(node, bar.lean, Lean))
                                  .Append(Tween::MoveAnchored(node, Away(bar), 0.4f)));
        }
        // The gauge begins to appear while the bars are on their way out, and is fully seen at
        // about 0.73 seconds.
        DoDelay(0.5666667f, [this] { Tweens().Register(Tween::Fade(curCanvasGroup, 1, 1.0f / 6)); });
    }

    // Becomes empty when the place is destroyed, so it is checked again after waits.
    Ref<GolfPlace> place_;
    bool isPlaying_ = false;
    std::int64_t pointsBefore_ = 0;  // the shot that flies
    std::int64_t pointsShown_ = 0, clubsShown_ = 0;
    bool isNewRecord_ = false;  // it has got farther than any before
};
REGISTER_FORM(GolfSceneView);

}  // namespace
}  // namespace kelvrax
