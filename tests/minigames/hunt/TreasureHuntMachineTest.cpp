/*
 * Plays the treasure hunt from its falling balls up to its whole screen. FieldTrial builds a bare
 * field in a form of its own, while HuntPlayer enters the nest, opens the machine's form and lets
 * time pass through Comes. The cases with lost answers put an UnreliableWay between game and
 * server and change its mood just before the step whose answer shall get lost; the one with a full
 * disk does the same with FaultyDisk. What the screen shows is then compared with the ball count,
 * the goods and, in one case, the server's own state.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Launched.h"
#include "data/player/GameInfo.h"
#include "data/player/slimes/TowerShardApi.h"
#include "engine/app/App.h"
#include "framework/events/NavigationEvents.h"
#include "minigames/hall/GamePlayer.h"
#include "minigames/hunt/TreasureHunt.h"
#include "minigames/hunt/TreasureHuntMachineView.h"
#include "tests/Hand.h"
#include "tests/UnreliableWay.h"

using namespace kelvrax;

namespace {

// A field with one board over a prize.
struct FieldTrial {
    explicit FieldTrial(const std::string& board) {
        // The board's kind is pasted into the markup, so one layout serves for each board under
        // trial.
        hand = std::make_unique<Hand>(R"(<form name="F"><box id="field" at="cc" wh="1000 1000">
            <box at="ct" xy="0 200" wh="300 80"><zone kind=")" +
                                      board + R"(" moves="1" at="ff"/></box>
            <zone kind="prize" at="fb" xy="0 100" wh="0 60"/><zone kind="conveyor" at="fb" wh="0 50"/></box></form>)");
        field = &(*hand)["field"].Add<TreasureHuntField>();
        // The handler holds this, so a trial must stay where it was built: moved elsewhere, it
        // would go on counting in the old object.
        field->onPrize = [this](const engine::Node&) { ++hits; };
        field->Fill();
        const engine::Rect rect = field->GetNode().LocalRect();
        // The point is worked out in the field's own space, halfway across and 50 short of the
        // top, and then carried into world space by the node's matrix.
        field->Drop(field->GetNode().WorldMatrix() * engine::Vec2{rect.Center().x, rect.Top() - 50});
    }
    std::unique_ptr<Hand> hand;
    TreasureHuntField* field;
    int hits = 0;
};

// A player in front of the open machine with a chosen number of balls. The session is fetched
// before the form opens, and a failure of either ends the case here, so the steps after it can
// count on both.
struct HuntPlayer : GamePlayer {
    explicit HuntPlayer(int balls) : GamePlayer("2026-05-12 12:00:00") {
        Enter("dragon");
        Own(EnumMaterial::DragonBalls, balls);
        REQUIRE(Code([] { return TreasureHunt::GetState(); }) == 0);
        REQUIRE(OpenUIForm(MiniGame::Id("DragonNestTreasureHuntUi")));
    }
    // Looks the view up anew on each call, so no reference is kept from one step to the next. The
    // form has to be open.
    static TreasureHuntMachineView& Machine() {
        engine::Node& screen = GetUIForm(MiniGame::Id("DragonNestTreasureHuntUi"))->GetNode();
        return *engine::Markup::Find(screen, "machineView")->Get<TreasureHuntMachineView>();
    }
    // Asks the condition before each frame, so one that already holds costs no time, and one with
    // side effects acts once per frame. It gives up after 60000 frames of 0.02 s, which are 1200 s
    // of game time. Waiting for running requests between frames keeps the outcome from hanging on
    // how fast the server answers.
    static bool Comes(const std::function<bool()>& condition) {
        for (int frame = 0; frame < 60000; ++frame) {
            if (condition()) return true;
            engine::App::Frame(0.02f);
            engine::App::FrameEnd();
            HttpPeer::WaitFor([] { return !engine::Http::Running(); });
        }
        return false;
    }
};

}  // namespace

TEST_CASE("a board makes several balls of one, each of which hits a prize once") {
    // The number beside each board is the most hits it may bring: board3 has to give 2 or 3. More
    // would mean that a ball had hit the prize twice.
    for (const auto& [board, balls] : {std::pair("board3", 3), {"board0", 5}, {"board2", 20}}) {
        CAPTURE(board);
        FieldTrial trial(board);
        float seconds = 0;
        // The limit of 30 s lets a field that doesn't come to rest fail the check below instead of
        // running on for ever.
        for (; trial.field->IsPlaying() && seconds < 30; seconds += 0.02f) trial.hand->Frame();
        CHECK(seconds < 5);
        CHECK(trial.hits > 1);
        CHECK(trial.hits <= balls);
    }
}

TEST_CASE("balls break the belt, and the next one comes; the server knows the same as the screen") {
    HuntPlayer player(40);
    const std::string first = TreasureHunt::Session().sessionId;
    // This condition also plays: it tries a launch before every frame, until the session's id
    // shows that another belt has come.
    const auto isNext = [&] {
        HuntPlayer::Machine().TryLaunch();
        return TreasureHunt::Session().sessionId != first;
    };
    REQUIRE(HuntPlayer::Comes(isNext));
    // The belt has eight slots, and the broken one leaves all of their prizes waiting to be
    // claimed.
    CHECK(TreasureHunt::Session().pendingCount == 8);
    const auto before = GiftShop::Goods();
    CHECK(GamePlayer::Code([] { return TreasureHunt::Claim(); }) == 0);
    CHECK(GiftShop::Goods().size() > before.size());
}

TEST_CASE("a ball is taken once and its hits count once, also when the server's answers are lost") {
    HuntPlayer player(3);
    UnreliableWay way(player->Url());
    Requests::SetBaseUrl(way.Url());
    const auto isReady = [] { return HuntPlayer::Machine().CanReturnToPinball(); };
    const auto isAsked = [] { return HasUIForm(EnumUIForm::Disconnect); };

    // The first launch gets no answer. The machine must become ready again with all 3 balls still
    // shown, since none has fallen.
    way.mood = UnreliableWay::LosesAnswers;
    HuntPlayer::Machine().TryLaunch();
    REQUIRE(HuntPlayer::Comes(isReady));
    CHECK(TreasureHunt::Balls() == 3);

    way.mood = UnreliableWay::Passes;
    HuntPlayer::Machine().TryLaunch();
    REQUIRE(HuntPlayer::Comes([] { return TreasureHunt::Balls() == 2; }));  // it falls
    // The mood turns only once the ball is falling, so the launch itself got through and it is the
    // telling of the hits that stays unanswered. Until that is settled the machine isn't ready.
    way.mood = UnreliableWay::LosesAnswers;
    REQUIRE(HuntPlayer::Comes(isAsked));
    CHECK_FALSE(isReady());
    way.mood = UnreliableWay::Passes;
    OpenTrades::SendAgain();  // as happens by itself
    REQUIRE(HuntPlayer::Comes(isReady));
    CHECK_FALSE(isAsked());
    CHECK(TreasureHunt::Balls() == 2);
    // Asks the server itself: 3 balls less the one that fell. Had the unanswered launch been taken
    // as a ball of its own, 1 would be left.
    CHECK(TestServer::Ask(MiniGameApi::GetTreasureHuntState)->dragonBalls == 2);
}

TEST_CASE("prizes whose claim had no answer are shown at the next tap on their chest") {
    HuntPlayer player(0);
    REQUIRE(GameInfo::Get().SlimeShardIds.empty());
    TreasureHunt::Hit(std::vector(200, 7));  // random shards
    REQUIRE(GamePlayer::Code([] { return TreasureHunt::SyncProgress(); }) == 0);
    const auto tap = [](EnumUIForm form, const char* button) {
        GetUIForm(form)->Find<Button>(button)->Click();
        HttpPeer::Settle();
    };
    const EnumUIForm screen = MiniGame::Id("DragonNestTreasureHuntUi");
    tap(screen, "rewardChestButton");
    REQUIRE(HasUIForm(EnumUIForm::DragonOrbReward));
    // Nothing answers at this address, so the tap fails before a claim is opened.
    Requests::SetBaseUrl("http://127.0.0.1:1");
    tap(EnumUIForm::DragonOrbReward, "btnClaim");
    CHECK_FALSE(TreasureHunt::IsClaimOpen());  // nobody knows yet which shards there are
    UnreliableWay way(player->Url());
    Requests::SetBaseUrl(way.Url());
    // Once this check has got through, the same tap does open a claim, and it stays open although
    // its answer is lost.
    GamePlayer::Run(GamePlayer::Finish(TowerShardApi::CheckHasRemoteSsTowerShard()));
    const auto before = GiftShop::Goods();
    way.mood = UnreliableWay::LosesAnswers;
    tap(EnumUIForm::DragonOrbReward, "btnClaim");
    CHECK(TreasureHunt::IsClaimOpen());
    GetUIForm(EnumUIForm::DragonOrbReward)->Close("");
    way.mood = UnreliableWay::Passes;
    tap(screen, "rewardChestButton");
    CHECK(HuntPlayer::Comes([] { return HasUIForm(EnumUIForm::CongratulateCommon); }));
    CHECK(GiftShop::Goods().size() > before.size());

    GetUIForm(EnumUIForm::CongratulateCommon)->Close("");
    // The second round differs in order: the claim is settled by SendAgain before the chest is
    // tapped, so the prizes have to be kept until someone looks.
    TreasureHunt::Hit(std::vector(200, 0));
    REQUIRE(GamePlayer::Code([] { return TreasureHunt::SyncProgress(); }) == 0);
    tap(screen, "rewardChestButton");
    way.mood = UnreliableWay::LosesAnswers;
    tap(EnumUIForm::DragonOrbReward, "btnClaim");
    GetUIForm(EnumUIForm::DragonOrbReward)->Close("");
    way.mood = UnreliableWay::Passes;
    OpenTrades::SendAgain();  // the game does so by itself, before the next tap
    HttpPeer::Settle();
    // The first tap shows the prizes that were won unseen, the second must not show them again.
    for (const bool isUnseen : {true, false}) {
        tap(screen, "rewardChestButton");
        CHECK(HasUIForm(EnumUIForm::CongratulateCommon) == isUnseen);
        if (auto* won = GetUIForm(EnumUIForm::CongratulateCommon)) won->Close("");
    }
}

TEST_CASE("who launches a ball while the disk is full keeps it, reads why once, and can go on") {
    // Declared before the player, so that it is destroyed after it.
    FaultyDisk disk;
    HuntPlayer player(2);
    RunStartSteps();
    const auto isReady = [] { return HuntPlayer::Machine().CanReturnToPinball(); };
    disk.Set(FaultyDisk::Full);
    HuntPlayer::Machine().TryLaunch();
    REQUIRE(HuntPlayer::Comes([] { return HasUIForm(EnumUIForm::Disconnect); }));
    // Lets nine more frames pass, as the tenth check is the first with a count above 9. A second
    // message would have time to turn up in them.
    CHECK(HuntPlayer::Comes([frames = 0]() mutable { return ++frames > 9; }));
    CHECK(isReady());
    CHECK_FALSE(HasUIForm(EnumUIForm::UITip));
    CHECK(TreasureHunt::Balls() == 2);
    disk.Set(FaultyDisk::None);
    CHECK(Launched::Tap("_btnConfirm"));
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));
    HuntPlayer::Machine().TryLaunch();
    REQUIRE(HuntPlayer::Comes([] { return TreasureHunt::Session().isUntold; }));
    CHECK(TreasureHunt::Balls() == 1);
    // The disk fills up after the ball was taken, so this time it is the landing that meets it.
    // The wait of 1000 frames is 20 s of game time.
    disk.Set(FaultyDisk::Full);
    REQUIRE(HuntPlayer::Comes([frames = 0]() mutable { return ++frames > 1000; }));  // all have landed
    CHECK_FALSE(isReady());
    disk.Set(FaultyDisk::None);
    CHECK(Launched::Tap("_btnConfirm"));
    CHECK(HuntPlayer::Comes(isReady));
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));
}

TEST_CASE("where the server has no pinball table any more, the way back says so first and then leads home") {
    HuntPlayer player(1);
    // Done after the form was opened, so the screen was built while the table still existed.
    Records<&MiniGameDetailInfoResp::miniGameEnum>::Change(
        "DragonNestMagicOrb", [](MiniGameDetailInfoResp& nest) { nest.WheelList.clear(); });
    int scene = 0;
    const auto leaving =
        engine::Events::Subscribe<ChangeSceneEventArgs>([&](const ChangeSceneEventArgs& to) { scene = to.SceneId; });
    engine::Node& screen = GetUIForm(MiniGame::Id("DragonNestTreasureHuntUi"))->GetNode();
    auto& back = *engine::Markup::Find(screen, "backButton")->Get<engine::Button>();
    // The first click may only give the tip, with scene still 0; the second one leaves, and not
    // for the nest's own scene.
    back.Click();
    CHECK(HasUIForm(EnumUIForm::UITip));
    CHECK(scene == 0);
    back.Click();
    CHECK(HuntPlayer::Comes([&] { return scene != 0; }));
    CHECK(scene != MiniGame::Get("dragon").scene);
    CATransition::ForceHide();
}
