/*
 * Checks that a shot's points are paid once, however its ball's landing is cut short. Launched
 * notes the shot with its least points and returns the number by which GrantPoints, GrantBalls,
 * Ended and ExpectSlot settle it. PayLeft, run by Nest::Begin after a restart, pays for what was
 * left unsettled.
 */
#include "minigames/pinball/PinballRewards.h"

#include "FaultyDisk.h"
#include "data/player/rewards/Trade.h"
#include "framework/storage/StoreNowOrLater.h"
#include "minigames/hall/GamePlayer.h"
#include "minigames/pinball/SlotMachineRewardUtility.h"

using namespace kelvrax;

namespace {

struct Nest : GamePlayer {
    Nest() : GamePlayer("2026-05-12 12:00:00") { Enter("dragon"); }

    // Sends open trades again and enters anew, so the points come from the server and not from
    // what the game remembers.
    static std::int64_t PointsAtTheServer() {
        HttpPeer::Settle();
        OpenTrades::SendAgain();  // the game may have ended before an answer came
        HttpPeer::Settle();
        Enter("dragon");
        return MiniGame::Get("dragon").Points();
    }
    // The game was closed, and begins again.
    void Begin() {
        Restart();
        PinballRewards::PayLeft();
        HttpPeer::Settle();
    }
};

}  // namespace

TEST_CASE("wherever the game ends while a ball lands, its points come once: what it won, or the least of its shot") {
    Nest nest;
    PinballRewards::GrantPoints(PinballRewards::Launched(160), PinballRewards::Kind::Bottom, 160);
    std::int64_t before = Nest::PointsAtTheServer();
    int least = 0, won = 0;
    // Ends the game at the first write, then at the second, and so on. Early ends leave the shot
    // unsettled and bring its 160, later ones bring the 360. Two full wins show that the landing's
    // last write has been passed.
    for (int write = 1; won < 2; ++write) {
        REQUIRE(write < 50);
        const int launch = PinballRewards::Launched(160);
        Nest::EndAtWrite(write);
        try {
            PinballRewards::GrantPoints(launch, PinballRewards::Kind::Bottom, 360);
        } catch (const std::exception&) {
        }
        Nest::EndAtWrite(0);
        nest.Begin();
        const std::int64_t now = Nest::PointsAtTheServer();
        CAPTURE(write);
        CAPTURE(now - before);
        CHECK((now - before == 160 || now - before == 360));
        ++(now - before == 360 ? won : least);
        before = now;
        // Another start must find the shot settled and pay nothing more.
        nest.Begin();
        CHECK(Nest::PointsAtTheServer() == now);
    }
    CHECK(least > 1);
}

TEST_CASE("balls in the air bring the least at the next start, those in the tiger's mouth the slot machine's") {
    Nest nest;
    const int first = PinballRewards::Launched(160), second = PinballRewards::Launched(160);
    const int missed = PinballRewards::Launched(320), ball = PinballRewards::Launched(160);
    CHECK(second == first + 1);
    // Of the four shots only two pay: the first its 160 and the second the slot machine's least,
    // 200. The missed one brings nothing despite its 320, and the last has already brought its
    // balls.
    PinballRewards::Ended(missed);
    PinballRewards::GrantBalls(ball, 2);
    HttpPeer::Settle();
    PinballRewards::Ended(second);
    PinballRewards::ExpectSlot(second, SlotMachineRewardUtility::GetMinSlotGrant(1, 2));
    nest.Begin();
    CHECK(MiniGame::Get("dragon").Points() == 160 + 200);
    CHECK(Nest::PointsAtTheServer() == 160 + 200);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::DragonBalls) == 2);

    PinballRewards::Launched(160);
    // An unsettled shot isn't carried into the next run, whose points start at 0.
    nest.At("2026-06-09 12:00:00");  // the next run
    nest.Begin();
    CHECK(Nest::PointsAtTheServer() == 0);
}

TEST_CASE("points that wait for the disk come once, also when the table closes as soon as it has room again") {
    FaultyDisk disk;
    Nest nest;
    const int launch = PinballRewards::Launched(160);
    disk.Set(FaultyDisk::Full);
    // The launch is captured by value, since the grant may run later than this line.
    StoreNowOrLater([launch] { PinballRewards::GrantPoints(launch, PinballRewards::Kind::Bottom, 360); });
    disk.Set(FaultyDisk::None);
    PinballRewards::PayLeft();
    StoreNowOrLater([] {});
    // 360 alone: the shot's least may neither replace the waiting grant nor come on top of it,
    // which would make 520.
    CHECK(Nest::PointsAtTheServer() == 360);
}
