/*
 * Asks the server's golf calls directly, without the client's shots or screen, and checks what
 * they take, refuse and count. A shot has two steps: Swing pays for it and gets a key, and Land
 * turns that key in for points. The total is read after GamePlayer::Enter, which fetches the game
 * from the server. A spin of the wheel takes a single call.
 */
#include <thread>

#include "data/player/materials/MaterialSync.h"
#include "minigames/hall/GamePlayer.h"
#include "net/archive/ArchiveRestore.h"
#include "net/minigames/GolfApi.h"

using namespace kelvrax;

namespace {

// Takes as many potions as clubs; the amounts are negative because they are changes to what is
// owned.
Reply<StartGolfGameResp> Swing(int clubs) {
    return TestServer::Ask(MiniGameApi::StartGolfGame, {{-clubs, "mt.50124"}, {-clubs, "mt.50126"}});
}
int Land(const std::string& key, int yards, int points, bool isInHole = false) {
    return TestServer::Ask(MiniGameApi::SaveGolfGameInfo, {0, key, yards, points, 0, isInHole}).Code();
}

}  // namespace

TEST_CASE("A shot takes clubs and potions, and counts once for what it can have brought") {
    GamePlayer player;
    GamePlayer::Own(EnumMaterial::GolfClubs, 12);
    GamePlayer::Own(EnumMaterial::GolfStrengthPotion, 5);
    CHECK(Swing(6).Code() == MiniGameApi::NotEnough);  // potions
    const auto shot = Swing(5);
    REQUIRE(shot);
    CHECK(shot->remainAssets[0].leftCount == 7);
    CHECK(shot->remainAssets[0].version.value_or(0) > 0);  // so a late answer changes nothing
    const std::string key = shot->playGameKey;
    CHECK(Land("another", 300, 1500) != 0);
    // Five clubs at 300 yards bring 5 * 300 = 1500 at most without a hole, so one point more is
    // refused. The refusal does not use up the key, for the next landing is accepted with it.
    CHECK(Land(key, 300, 1501) != 0);
    CHECK(Land(key, 400, 5 * (400 + 600), true) == 0);
    // The key is spent now, so the same landing is refused and the total stays 5000.
    CHECK(Land(key, 400, 5 * (400 + 600), true) != 0);
    GamePlayer::Enter("golf");
    CHECK(MiniGame::Get("golf").Points() == 5000);
    CHECK(MiniGame::Golf::Get().maxDistance == 400);
    player.At("2026-05-04 06:00:00");
    CHECK(Swing(1).Code() == MiniGameApi::IsOver);
}

TEST_CASE("Who goes on from an older copy has the points of that moment, and the next shots count") {
    GamePlayer player;
    GamePlayer::Own(EnumMaterial::GolfClubs, 12);
    GamePlayer::Own(EnumMaterial::GolfStrengthPotion, 12);
    const auto pointsAfter = [](int yards) {
        const auto shot = Swing(1);
        REQUIRE(shot);
        CHECK(Land(shot->playGameKey, yards, yards) == 0);
        GamePlayer::Enter("golf");
        return MiniGame::Get("golf").Points();
    };
    // Sets the copy some milliseconds apart from the shots before and after it.
    const auto wait = [] { std::this_thread::sleep_for(std::chrono::milliseconds(5)); };  // the moment counts
    CHECK(pointsAfter(100) == 100);
    wait();
    const OriginalGameData copy = AssembleDataUtil::Assemble();
    wait();
    CHECK(pointsAfter(200) == 300);
    // The copy holds 100 points. The 300 of the next shot are added to those, which makes 400; if
    // the 200 landed after the copy still counted, it would be 600.
    REQUIRE(ArchiveRestore::PullGooglePlayGameDataCallback4Trans(copy, 1));
    player.Restart();
    player.At("2026-05-01 13:00:00");
    GamePlayer::Run([]() -> engine::Task<> { co_await MaterialSync::Instance().CatchUp(); }());
    CHECK(pointsAfter(300) == 400);
}

TEST_CASE("The golf wheel takes its tokens, and counts the points that it brings") {
    const GamePlayer player;
    GamePlayer::Own(EnumMaterial::GolfWheelToken, 100);
    std::int64_t points = 0;
    for (int turn = 0; turn < 10; ++turn) {
        const auto spin = TestServer::Ask(MiniGameApi::GetGolfWheelSpinIndo, {10});
        REQUIRE(spin);
        REQUIRE(spin->rewards.size() == 10);
        // After the first turn 90 are left, after the tenth 0.
        CHECK(spin->remainAssets[0].leftCount == 90 - 10 * turn);
        for (const GolfWheelRewardData& prize : spin->rewards)
            if (prize.materialId == EnumMaterial::GolfPoints) points += prize.materialNum;
        CHECK(spin->currentPoint == points);
    }
    CHECK(points > 0);
    CHECK(TestServer::Ask(MiniGameApi::GetGolfWheelSpinIndo, {1}).Code() == MiniGameApi::NotEnough);
    // No token is left here either, yet the code is not NotEnough: five spins at once are refused
    // for their number, before the tokens matter.
    CHECK(TestServer::Ask(MiniGameApi::GetGolfWheelSpinIndo, {5}).Code() == 400);
}
