/*
 * Shoots and spins through the client's own code, and checks that clubs, potions, points and
 * tokens are settled once, also when an answer is lost or the game restarts. Shoot starts one
 * fixed shot with five clubs and lets its saving finish, so the totals can be read right after it.
 * UnreliableWay drops answers between client and server; what stays open is settled later by
 * GolfShots::Settle or OpenTrades::SendAgain.
 */
#include "minigames/golf/GolfShots.h"

#include "UnreliableWay.h"
#include "heroes/SignedIn.h"
#include "minigames/golf/GolfTokens.h"
#include "minigames/hall/GamePlayer.h"

using namespace kelvrax;

namespace {

constexpr int ThirdHole = 5 * (400 + 600);  // points

int Owned(int material) {
    return MaterialDataManager::GetMaterialCount(material);
}
// Adds up the three kinds, as the potions won need not be of the kind that was drunk.
int Potions() {
    return Owned(EnumMaterial::GolfStrengthPotion) + Owned(EnumMaterial::GolfSpeedPotion) +
           Owned(EnumMaterial::GolfBouncePotion);
}
int Shoot() {
    const auto shoot = [] {
        const GolfShot shot{.distance = 400, .holeId = 3, .holeScore = 600, .multiple = 5};
        return GolfShots::Start(shot, {EnumMaterial::GolfSpeedPotion});
    };
    const int code = GamePlayer::Code(shoot);
    HttpPeer::Settle();  // it is saved after that
    engine::Events::Dispatch();
    return code;
}
engine::Task<> ClaimTokens() {
    // Kept in a variable of the coroutine, so the ladder lives until the claim is done.
    const Ladder tokens = GolfTokens::Steps();
    co_await tokens.ClaimAll();
}

}  // namespace

TEST_CASE("A shot is paid once, and what it brings comes once, also when answers are lost and the game ends") {
    GamePlayer player;
    GamePlayer::Own(EnumMaterial::GolfClubs, 12);
    GamePlayer::Own(EnumMaterial::GolfSpeedPotion, 10);
    GamePlayer::Enter("golf");
    CHECK(Shoot() == 0);
    CHECK(Owned(EnumMaterial::GolfClubs) == 7);
    CHECK(Potions() == 10);  // five were drunk and five won
    CHECK(GolfGame().Points() == ThirdHole);
    CHECK(MiniGame::Golf::Get().maxDistance == 400);

    UnreliableWay way(player->Url());
    Requests::SetBaseUrl(way.Url());
    way.mood = UnreliableWay::LosesAnswers;
    CHECK(Shoot() == Reply<Nothing>::NoAnswer);
    // The client has not heard that five more clubs are gone. Settle makes up for it after the
    // restart: 2 clubs are left, and the points reach 10000.
    CHECK(Owned(EnumMaterial::GolfClubs) == 7);
    Requests::SetBaseUrl(player->Url());
    player.Restart();
    player.At("2026-05-01 13:00:00");
    GamePlayer::Enter("golf");
    GamePlayer::Run(GamePlayer::Finish(GolfShots::Settle()));
    CHECK(Owned(EnumMaterial::GolfClubs) == 2);
    CHECK(Potions() == 10);
    CHECK(GolfGame().Points() == 2 * ThirdHole);
    CHECK(Shoot() == MiniGameApi::NotEnough);
}

TEST_CASE("Every 800 points of a run become a token, once") {
    GamePlayer player;
    GamePlayer::Own(EnumMaterial::GolfClubs, 10);
    GamePlayer::Own(EnumMaterial::GolfSpeedPotion, 10);
    GamePlayer::Enter("golf");
    // The first shot makes 5000 points: six tokens, with 200 over. These and the next 5000 make
    // 5200: six more, with 400 over. The claim runs twice each time to show that the second one
    // adds nothing.
    for (const int tokens : {6, 12}) {
        CHECK(Shoot() == 0);
        for (int i = 0; i < 2; ++i) GamePlayer::Run(ClaimTokens());
        CHECK(Owned(EnumMaterial::GolfWheelToken) == tokens);
    }
    CHECK(GolfTokens::Points() == 2 * ThirdHole - 12 * GolfTokens::PointsOfToken);
}

TEST_CASE("A spin of the wheel whose answer comes late takes no points of later shots away") {
    GamePlayer player;
    GamePlayer::Own(EnumMaterial::GolfClubs, 5);
    GamePlayer::Own(EnumMaterial::GolfSpeedPotion, 5);
    GamePlayer::Own(EnumMaterial::GolfWheelToken, 1);
    GamePlayer::Enter("golf");
    UnreliableWay way(player->Url());
    Requests::SetBaseUrl(way.Url());
    way.mood = UnreliableWay::LosesAnswers;
    REQUIRE(OpenUIForm(EnumUIForm::GolfWheel));
    Tap(EnumUIForm::GolfWheel, "wheelSpinOneBtn");
    HttpPeer::Settle();
    way.mood = UnreliableWay::Passes;
    CHECK(Shoot() == 0);
    OpenTrades::SendAgain();
    HttpPeer::Settle();
    CHECK(Owned(EnumMaterial::GolfWheelToken) == 0);
    // The spin may bring points of its own, so the total can be above 5000. It must not be below,
    // as it would be if an answer older than the shot set the total back.
    CHECK(GolfGame().Points() >= ThirdHole);
}
