#include "engine/app/App.h"
#include "engine/ui/Button.h"
#include "engine/ui/Markup.h"
#include "minigames/golf/GolfShots.h"
#include "minigames/golf/GolfTuning.h"
#include "minigames/hall/GamePlayer.h"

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
    static void Tap(EnumUIForm form, const char* button) {
        engine::Markup::Find(GetUIForm(form)->GetNode(), button)->Get<engine::Button>()->Click();
    }
    static bool IsOn(const char* button) {
        return engine::Markup::IsOn(*engine::Markup::Find(GetUIForm(Screen())->GetNode(), button));
    }
    static bool Comes(const std::function<bool()>& condition) {
        for (int frame = 0; frame < 2000; ++frame) {
            if (condition()) return true;
            engine::App::Frame(0.02f);
            engine::App::FrameEnd();
            HttpPeer::WaitFor([] { return !engine::Http::Running(); });
        }
        return false;
    }
    static int Clubs() { return MaterialDataManager::GetMaterialCount(EnumMaterial::GolfClubs); }
};

}  // namespace

TEST_CASE("A swing is paid and counted while the ball still flies, and the next one follows") {
    Golfer golfer(6);
    GolfTuning::Now().force = 30;  // into no hole
    Golfer::Tap(Golfer::Screen(), "strengthButton");
    CHECK(Golfer::IsOn("strengthButton"));
    Golfer::Tap(Golfer::Screen(), "multipleButton");  // five clubs, and three potions are too few
    CHECK_FALSE(Golfer::IsOn("strengthButton"));

    Golfer::Tap(Golfer::Screen(), "shotButton");
    REQUIRE(Golfer::Comes([] { return GolfGame().Points() > 0; }));
    CHECK(Golfer::Clubs() == 1);
    CHECK_FALSE(HasUIForm(EnumUIForm::GolfScoreCongratulations));
    REQUIRE(Golfer::Comes([] { return HasUIForm(EnumUIForm::GolfScoreCongratulations); }));
    REQUIRE(Golfer::Comes([] {
        Golfer::Tap(EnumUIForm::GolfScoreCongratulations, "maskBtn");
        return !HasUIForm(EnumUIForm::GolfScoreCongratulations);
    }));

    const std::int64_t points = GolfGame().Points();
    CHECK(Golfer::Comes([] {
        Golfer::Tap(Golfer::Screen(), "shotButton");  // one club is too few
        return HasUIForm(EnumUIForm::UITip);
    }));
    CHECK(Golfer::Clubs() == 1);
    CHECK(GolfGame().Points() == points);
    GolfTuning::Now() = {};
}
