/*
 * Calls TreasureHunt directly, without its machine, and follows balls and prizes through restarts,
 * lost answers and the change of runs. Launch readies a ball and Drop spends it; Hit gathers hits
 * on the player's side until SyncProgress or GetState tells them, and Claim gives only what the
 * server has been told. Pending adds up both sides, so a prize must neither vanish nor double on
 * its way from one to the other.
 */
#include "minigames/hunt/TreasureHunt.h"

#include "LostServerEnd.h"
#include "UnreliableWay.h"
#include "heroes/SignedIn.h"
#include "minigames/hall/GamePlayer.h"
#include "minigames/hunt/DragonOrbReward.h"

using namespace kelvrax;

namespace {

const auto getState = [] { return TreasureHunt::GetState(); };
const auto tellHits = [] { return TreasureHunt::SyncProgress(); };
const auto claim = [] { return TreasureHunt::Claim(); };
const auto launch = [] { return TreasureHunt::Launch(); };

// 200 hits are more than these slots need; those beyond the last needed one add no further prize.
void Break(int slotId) {
    TreasureHunt::Hit(std::vector(200, slotId));
}
std::size_t Pending() {  // with those that the server hasn't heard of
    const TreasureHuntSessionData& session = TreasureHunt::Session();
    return static_cast<std::size_t>(session.pendingCount) + session.broken.size();
}

}  // namespace

TEST_CASE("Prizes of the claw machine are given once, also when the game ends before their hits were told") {
    GamePlayer player("2026-05-12 12:00:00");
    GamePlayer::Own(EnumMaterial::DragonBalls, 2);
    REQUIRE(GamePlayer::Code(getState) == 0);
    const std::string belt = TreasureHunt::Session().sessionId;
    const std::vector<TreasureHuntRewardSlotDto> slots = TreasureHunt::Session().rewardSlots;
    REQUIRE(slots.size() == 8);
    CHECK(GamePlayer::Code(launch) == 0);
    CHECK(GamePlayer::Code(launch) == 0);  // the same ball, which didn't fall yet
    CHECK(TreasureHunt::Balls() == 2);
    // Only the drop spends the ball, so the launch after it takes a new one. Two balls allow two
    // drops, and the next launch is refused.
    TreasureHunt::Drop();
    CHECK(GamePlayer::Code(launch) == 0);
    TreasureHunt::Drop();
    CHECK(GamePlayer::Code(launch) == MiniGameApi::NotEnough);
    CHECK(TreasureHunt::Balls() == 0);

    // One hit that breaks nothing must also outlive the restart: slot 1 then needs one less than
    // at first.
    TreasureHunt::Hit({1});
    Break(0);  // coins of the nest
    CHECK(Pending() == 1);
    player.Restart();
    player.At("2026-05-12 13:00:00");
    REQUIRE(GamePlayer::Code(getState) == 0);
    CHECK(Pending() == 1);
    CHECK(TreasureHunt::Session().rewardSlots[1].remainingHits == slots[1].hitCount - 1);
    const int coins = MaterialDataManager::GetMaterialCount(EnumMaterial::DragonCoins);
    // loseEnd is called after the first claim only, so the second pass claims slot 0 once more.
    // The coins must be the same after both passes, raised by slot 0's count a single time.
    const auto loseEnd = Remember(player);
    Break(2);  // while balls fall
    for (const char* time : {"2026-05-12 13:01:00", "2026-05-12 13:02:00"}) {
        player.At(time);
        CHECK(GamePlayer::Code(claim) == 0);
        CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::DragonCoins) == coins + slots[0].materialCount);
        CHECK(Pending() == 1);
        if (std::string_view(time).ends_with("01:00")) loseEnd();  // the server offers it again
    }
    // Slot 2 is broken but not told yet, so there is nothing to give and its prize goes on
    // waiting.
    CHECK(GamePlayer::Code(claim) == MiniGameApi::AlreadyTaken);

    // Slot 0 was broken before, so these seven complete the belt and the next one starts with full
    // hits. Slot 2 is hit again here and still counts once: 7 prizes wait, as slot 0's was
    // claimed.
    for (const TreasureHuntRewardSlotDto& slot : slots)
        if (slot.slotId != 0) Break(slot.slotId);
    REQUIRE(GamePlayer::Code(tellHits) == 0);
    CHECK(Pending() == 7);
    CHECK(TreasureHunt::Session().sessionId != belt);  // the next one
    CHECK(TreasureHunt::Session().rewardSlots[0].remainingHits == slots[0].hitCount);

    Break(0);  // told when the run is over
    // The 7 waiting prizes and the new belt's slot 0 make 8, which can still be claimed in the
    // next run. A run later nothing is left.
    for (const auto& [nextRun, left] : {std::pair("2026-06-09 12:00:00", 8u), {"2026-07-07 12:00:00", 0u}}) {
        player.At(nextRun);
        REQUIRE(GamePlayer::Code(getState) == 0);
        CHECK(Pending() == left);
        CHECK(GamePlayer::Code(claim) == (left > 0 ? 0 : MiniGameApi::AlreadyTaken));
    }
}

TEST_CASE("A launch that is answered late takes one ball, also when the balance was told before") {
    GamePlayer player("2026-05-12 12:00:00");
    GamePlayer::Own(EnumMaterial::DragonBalls, 5);
    REQUIRE(GamePlayer::Code(getState) == 0);
    UnreliableWay way(player->Url());
    way.mood = UnreliableWay::LosesAnswers;
    Requests::SetBaseUrl(way.Url());
    CHECK(GamePlayer::Code(launch) == Reply<Nothing>::NoAnswer);
    way.mood = UnreliableWay::Passes;
    GamePlayer::Enter("dragon");
    // The server took the ball although its answer was lost, so entering tells 4 of 5. The late
    // answer must not take another one.
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::DragonBalls) == 4);
    OpenTrades::SendAgain();
    HttpPeer::Settle();
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::DragonBalls) == 4);
    // Balls still counts the launched ball, as it hasn't fallen: 4 in the balance and 1 ready make
    // 5.
    CHECK(TreasureHunt::Balls() == 5);
}

TEST_CASE("Prizes that came while their player had no answer are shown at the next try") {
    GamePlayer player("2026-05-12 12:00:00");
    REQUIRE(GamePlayer::Code(getState) == 0);
    Break(0);
    REQUIRE(GamePlayer::Code(tellHits) == 0);
    REQUIRE(OpenUIForm(EnumUIForm::DragonOrbReward, DragonOrbRewardParam{{{.PropCode = "50159", .Num = 1}}, {}}));
    const auto tap = [] {
        GetUIForm(EnumUIForm::DragonOrbReward)->Find<Button>("btnClaim")->Click();
        HttpPeer::Settle();
    };
    UnreliableWay way(player->Url());
    way.mood = UnreliableWay::LosesAnswers;
    Requests::SetBaseUrl(way.Url());
    tap();
    way.mood = UnreliableWay::Passes;
    OpenTrades::SendAgain();
    HttpPeer::Settle();
    // The repeated claim has emptied the waiting prizes without showing them; the next tap has to
    // show them, though nothing is left to claim.
    CHECK(Pending() == 0);
    CHECK_FALSE(GetUIForm(EnumUIForm::CongratulateCommon));
    tap();
    CHECK(GetUIForm(EnumUIForm::CongratulateCommon));
}

TEST_CASE("Prizes that fell after a claim without an answer still wait when it comes") {
    GamePlayer player("2026-05-12 12:00:00");
    REQUIRE(GamePlayer::Code(getState) == 0);
    UnreliableWay way(player->Url());
    Requests::SetBaseUrl(way.Url());
    Break(0);
    REQUIRE(GamePlayer::Code(tellHits) == 0);
    way.mood = UnreliableWay::LosesAnswers;
    CHECK(GamePlayer::Code(claim) == Reply<Nothing>::NoAnswer);
    way.mood = UnreliableWay::Passes;
    // Slot 1 breaks while the claim for slot 0 is still open, so that claim can't include it.
    Break(1);
    const auto tell = []() -> engine::Task<> { co_await TreasureHunt::SyncProgress(); };
    // Started without being awaited, so that the test can run on until the telling is over and
    // only then let the claim be sent again.
    const auto telling = tell().Start();
    CHECK(SignedIn::Comes([&telling] { return !telling; }));
    OpenTrades::SendAgain();
    HttpPeer::Settle();
    // The late answer may clear slot 0 only; clearing all that waits would lose slot 1's prize.
    CHECK(Pending() == 1);
}
