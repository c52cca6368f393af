/*
 * Plays golf on its screen and checks that clubs, potions, points and labels change at the right
 * moments, also with a lost answer or a full disk. Golfer enters the game, gives clubs and three
 * potions and opens the screen; the tests then tap its buttons and wait with Comes. GolfTuning
 * fixes the force or the angle where a shot must come out in a known way. It is shared, so the
 * tests that use it set it back at the end.
 */
#include "FaultyDisk.h"
#include "UnreliableWay.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/draw/Bar.h"
#include "engine/ui/Button.h"
#include "engine/ui/Markup.h"
#include "heroes/SignedIn.h"
#include "minigames/golf/GolfPlayer.h"
#include "minigames/golf/GolfShots.h"
#include "minigames/golf/GolfTuning.h"
#include "minigames/hall/GamePlayer.h"
#include "ui/people/HomeRank.h"
#include "ui/rewards/MaterialCounter.h"

using namespace kelvrax;

namespace {

struct Golfer : GamePlayer {
    explicit Golfer(int clubs) {
        Enter("golf");
        Own(EnumMaterial::GolfClubs, clubs);
        Own(EnumMaterial::GolfStrengthPotion, 3);
        REQUIRE(OpenUIForm(Screen()));
    }
    static EnumUIForm Screen() { return MiniGame::Id("GolfSceneView"); }
    static bool IsOn(const char* button) {
        return engine::Markup::IsOn(*engine::Markup::Find(GetUIForm(Screen())->GetNode(), button));
    }
    // Tries the condition before each frame, for up to 2000 frames of 0.02 seconds, which is 40
    // seconds of play. After a frame it waits for running requests, so a slow answer costs real
    // time but no frames. A condition may act as well as look: some tests tap in it, once a frame.
    static bool Comes(const std::function<bool()>& condition) {
        for (int frame = 0; frame < 2000; ++frame) {
            if (condition()) return true;
            engine::App::Frame(0.02f);
            engine::App::FrameEnd();
            HttpPeer::WaitFor([] { return !engine::Http::Running(); });
        }
        return false;
    }
    static std::string Text(const char* label) { return GetUIForm(Screen())->Find<engine::Label>(label)->Text(); }
    static std::string Potions() {
        std::string shown;
        for (const char* label : {"strengthNumText", "speedNumText", "bounceNumText"}) shown += Text(label) + " ";
        return shown;
    }
    static int Clubs() { return MaterialDataManager::GetMaterialCount(EnumMaterial::GolfClubs); }
    static std::string Place() {
        const auto& ranks = *GetUIForm(Screen())->Find<List<HomeRankData>>("homeRank");
        return ranks.Views().at(0)->Bind<engine::Label>("rankSelfText").Text();
    }
};

}  // namespace

TEST_CASE("A swing is paid and counted while the ball still flies, and the next one follows") {
    Golfer golfer(6);
    GolfTuning::Now().force = 30;  // into no hole
    Tap(Golfer::Screen(), "strengthButton");
    CHECK(Golfer::IsOn("strengthButton"));
    Tap(Golfer::Screen(), "multipleButton");  // five clubs, and three potions are too few
    CHECK_FALSE(Golfer::IsOn("strengthButton"));

    CHECK(Golfer::Place() == "--");
    Tap(Golfer::Screen(), "shotButton");
    REQUIRE(Golfer::Comes([] { return GolfGame().Points() > 0; }));
    // Five of the six clubs are gone although the ball has not landed: the window with the score
    // is not up yet.
    CHECK(Golfer::Clubs() == 1);
    CHECK_FALSE(HasUIForm(EnumUIForm::GolfScoreCongratulations));
    REQUIRE(Golfer::Comes([] { return HasUIForm(EnumUIForm::GolfScoreCongratulations); }));
    // Taps once a frame until the window has gone, so it does not matter from which frame on the
    // button answers.
    REQUIRE(Golfer::Comes([] {
        Tap(EnumUIForm::GolfScoreCongratulations, "maskBtn");
        return !HasUIForm(EnumUIForm::GolfScoreCongratulations);
    }));
    // Becomes true if the bar moves while the label still reads 0; the bar must not run ahead of
    // the points.
    bool early = false;
    CHECK(Golfer::Comes([&] {  // the points fly to their bar
        if (Golfer::Text("pointsTmp") != "0") return true;
        early = early || GetUIForm(Golfer::Screen())->Find<engine::Bar>("pointsSlider")->Value() > 0;
        return false;
    }));
    CHECK_FALSE(early);
    CHECK(Golfer::Comes([] { return Golfer::Place() != "--"; }));

    // Five clubs are still chosen and one is left, so the tap brings a tip; clubs and points must
    // stay as they are.
    const std::int64_t points = GolfGame().Points();
    CHECK(Golfer::Comes([] {
        Tap(Golfer::Screen(), "shotButton");  // one club is too few
        return HasUIForm(EnumUIForm::UITip);
    }));
    CHECK(Golfer::Clubs() == 1);
    CHECK(GolfGame().Points() == points);
    GolfTuning::Now() = {};
}

TEST_CASE("The button of a swing counts clubs as they come, like the bar above it") {
    Golfer golfer(10);
    const auto shows = [](const char* clubs) {
        // Two frames let the labels catch up. The text on the button may go on after the number,
        // so only its beginning is compared.
        SignedIn::Frames(2);
        return Golfer::Text("playsText") == clubs && Golfer::Text("shotNumText").starts_with(clubs);
    };
    CHECK(shows("10"));
    const auto counter = MaterialCounter::Find(EnumMaterial::GolfClubs);
    // Three clubs are announced before they are owned, so the labels hold them back, 13 - 3 = 10,
    // until Arrive lets them in.
    counter->Expect(3);
    Golfer::Own(EnumMaterial::GolfClubs, 3);
    CHECK(shows("10"));
    counter->Arrive(3);
    CHECK(shows("13"));
}

TEST_CASE("Whose potions went with a shot that was answered late reads that they are missing, not the clubs") {
    Golfer golfer(10);
    // With the three from Golfer this makes five potions, enough for one shot of five, while ten
    // clubs are enough for two. The second shot can therefore fail only for want of potions.
    Golfer::Own(EnumMaterial::GolfStrengthPotion, 2);
    GolfControl& control = GolfControl::Instance();
    control.ChooseMultipleNum = 5;
    control.PropStrengthStatus = true;
    UnreliableWay way(golfer->Url());
    Requests::SetBaseUrl(way.Url());
    const auto isTold = [] { return HasUIForm(EnumUIForm::UITip); };
    // The server carries out the first shot, but its answer is lost, which brings a tip too. That
    // tip is closed before the second tap, or isTold would be true at once.
    for (const auto mood : {UnreliableWay::LosesAnswers, UnreliableWay::Passes}) {
        way.mood = mood;
        if (isTold()) GetUIForm(EnumUIForm::UITip)->Close("");
        Tap(Golfer::Screen(), "shotButton");
        REQUIRE(Golfer::Comes(isTold));
    }
    const MaterialsData* row = GetData<DataMaterials>().GetMaterial(EnumMaterial::GolfStrengthPotion);
    const std::string potion = engine::Texts::Get("Home/" + row->Name);
    CHECK(SignedIn::Text(EnumUIForm::UITip, "_textTip").find(potion) != std::string::npos);
}

TEST_CASE("The chest of a hole shows the potions that the player has got, and then the next swing may come") {
    Golfer golfer(1);
    const auto layout = engine::Markup::Game().Make("golf.course");
    const GolfCourse course(*layout);
    GolfTuning& tuning = GolfTuning::Now();
    tuning.angle = 29;
    // Looks for a force that gets a ball hit at 29 into a hole, in steps of 0.25 from 20 up to 80.
    // GolfSwing::At takes its power from the tuned force, and the same swing flies the same way,
    // so the shot on the screen ends in that hole too.
    for (tuning.force = 20; tuning.force < 80 && Fly(course, GolfSwing::At(29)).holeId == 0;) tuning.force += 0.25f;
    engine::Fire(GolfTuningEventArgs{});
    REQUIRE(Golfer::Comes([frames = 0]() mutable { return ++frames > 5; }));  // the arrow stands there now
    const std::string before = Golfer::Potions();
    Tap(Golfer::Screen(), "shotButton");
    REQUIRE(Golfer::Comes([] { return HasUIForm(EnumUIForm::GolfScoreCongratulations); }));
    CHECK(Golfer::Potions() == before);  // they are the player's by now
    const EnumUIForm potions = MiniGame::Id("GolfCongratulations");
    // The chest in the window of the score is tapped until the window with the potions comes.
    REQUIRE(Golfer::Comes([potions] {
        if (HasUIForm(EnumUIForm::GolfScoreCongratulations)) Tap(EnumUIForm::GolfScoreCongratulations, "openBoxBtn");
        return HasUIForm(potions);
    }));
    CHECK(Golfer::Comes([potions] {
        if (HasUIForm(potions)) Tap(potions, "maskBtn");
        return !HasUIForm(potions);
    }));
    // The tip comes once the button answers again, which shows that the last shot no longer holds
    // up the next swing.
    CHECK(Golfer::Comes([] {
        Tap(Golfer::Screen(), "shotButton");  // no club is left
        return HasUIForm(EnumUIForm::UITip);
    }));
    CHECK(Golfer::Potions() != before);
    tuning = {};
}

TEST_CASE("Who swings while the disk is full keeps the club, and the arrow goes on") {
    FaultyDisk disk;
    Golfer golfer(1);
    const GolfPlayer& player = *engine::Scene::Root().GetAllInChildren<GolfPlayer>(true).back();
    // Full only from here on, so that entering the game and opening the screen can still write.
    disk.Set(FaultyDisk::Full);
    Tap(Golfer::Screen(), "shotButton");
    REQUIRE(Golfer::Comes([&] { return disk.Happened(); }));
    CHECK(Golfer::Clubs() == 1);
    // The arrow moves on only if the failed shot has let go of it, so one changed angle is proof
    // enough.
    const float before = player.GetCurrentAngle();
    CHECK(Golfer::Comes([&] { return player.GetCurrentAngle() != before; }));
}
