/*
 * Plays a run of the fireworks: coins are added, drawn prizes are told apart by id, and gems buy a
 * new board. The helpers drive the controller's coroutines through GiftShop::Run, so that a test
 * reads like plain calls, and Give lets the requests settle before the coins are used.
 * GiftPlayer::Begin has to come first; a later Begin under another run name starts without records
 * or milestone rewards.
 */
#include <doctest/doctest.h>

#include "data/EnumMaterial.h"
#include "data/player/Value.h"
#include "data/player/gifts/GiftPlayer.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "events/gala/GalaFireworkController.h"
#include "events/gala/GalaGuest.h"
#include "heroes/slimes/HomeSlimeController.h"
#include "store/GiftShop.h"

using namespace kelvrax;
using Firework = GalaFireworkController;

namespace {

int Coins() {
    return MaterialDataManager::GetMaterialCount(EnumMaterial::CelebrationCoin);
}
// The coroutine gets prize as an argument, not as a capture, so the reference lies in its own
// frame. A draw without a prize yields 0.
int Drawn() {
    int prize = 0;
    GiftShop::Run([](int& drawn) -> engine::Task<> {
        const GalaFireworkDrawResult result = co_await Firework::DoDraw();
        drawn = result.prize ? result.prize->Id : 0;
    }(prize));
    return prize;
}
void Give(int material, int count) {
    MaterialDataManager::AddMaterialCount(material, count, {});
    HttpPeer::Settle();
}
void Refill() {
    GiftShop::Run([]() -> engine::Task<> { co_await Firework::ResetPool(); }());
}

}  // namespace

TEST_CASE("Who asks for the slime of the fireworks reads what opens them, as long as they are on") {
    constexpr int Monilia = 129, Fireworks = 123;
    const GiftPlayer player;
    GiftPlayer::Begin(Firework::ActId, "1");
    const auto answer = [] {
        engine::Scope scope;
        scope.Run(HomeSlimeController::OnClickHomeSlimeGetBtn(Monilia));
        GalaGuest::Frames();
        const std::string text = GalaGuest::In(EnumUIForm::UITip, "_textTip").Get<engine::Label>()->Text();
        engine::UIForms::CloseAll();
        return text;
    };
    CHECK(answer() == GetData<DataSettingUnlockModel>().findDesc(Fireworks));
    GiftPlayer::Pass(std::chrono::days(14));  // nobody begins on the day on which only rewards are left
    CHECK(answer() == Texts::Get("Tip/Available from a limited-time event."));
}

TEST_CASE("Nine draws for nine different prizes, each dearer than the last; then gems fill the board up again") {
    GiftShop player;
    GiftPlayer::SetTime("2026-05-08 10:00:00");
    GiftPlayer::Begin(Firework::ActId, "1");
    HttpPeer::Settle();
    CHECK(Value<bool>("act.unlck.sync.").Get(Firework::ActId));  // the server has heard of it
    CHECK(Drawn() == 0);                                         // for nothing
    Give(EnumMaterial::CelebrationCoin, 300);
    std::set<int> prizes;
    int last = 0;
    for (int cost = 0; prizes.size() < 9 && (cost = Firework::GetCurrentDrawCost()) > 0;) {
        CHECK(cost > last);
        // Asked before the draw, so this is about earlier rounds: the board may be reset once
        // prize 1 is out, even with others left.
        CHECK(Firework::CanResetPool() == (prizes.contains(1)));
        const int before = Coins();
        REQUIRE(prizes.insert(Drawn()).second);
        CHECK(Coins() == before - cost);
        last = cost;
    }
    CHECK(prizes.size() == 9);
    // Holds because the 300 given above are the only coins: what is missing from them was spent.
    CHECK(Firework::GetTotalCelebrationCoinConsumed() == 300 - Coins());
    CHECK(Firework::Milestones.HasReward());
    CHECK_FALSE(Firework::CanDraw());
    CHECK(Firework::Odds().RewardGroups.front().Items.size() == 9);  // of the next board

    Refill();
    // The refill was refused, so the board is still empty, and a cost of 0 says that nothing can
    // be drawn.
    CHECK(Firework::GetCurrentDrawCost() == 0);  // without gems
    Give(EnumMaterial::gem, Firework::ResetDiamondCost);
    Refill();
    CHECK(Firework::GetRemainingPool().size() == 9);
    CHECK(Firework::GetDrawRecords().size() == 9);

    GiftPlayer::Pass(std::chrono::days(60));
    GiftPlayer::Begin(Firework::ActId, "2");
    CHECK(Firework::GetDrawRecords().empty());
    CHECK_FALSE(Firework::Milestones.HasReward());
}
