/*
 * Sends slimes travelling for tickets and checks what they bring back, what it costs and what
 * happens when something goes wrong on the way. The Traveller brings a launched game home, gives
 * it a won chapter, a team and a number of tickets, and then moves the game's clock instead of
 * waiting. A travel ends on a tick after its time is over; its rewards are then kept until the
 * player claims them. The last cases check the sums behind it: shares for tickets and cards, and
 * the enemies and coins of a chapter.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Launched.h"
#include "battle/level/BattleRewardItem.h"
#include "battle/results/BattleRewardCalculator.h"
#include "battle/screens/Onhook.h"
#include "data/player/Dots.h"
#include "data/player/Worlds.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/slimes/BusySlimes.h"
#include "data/player/slimes/HakuForm.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/store/AutoBattleCards.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "engine/base/Random.h"
#include "heroes/team/ChapterStart.h"
#include "modes/travel/TravelBoostCalculator.h"
#include "modes/travel/TravelModeLogic.h"
#include "modes/travel/TravelRewards.h"
#include "modes/travel/TravelTeam.h"

using namespace kelvrax;
using Boost = TravelBoostCalculator;

// A boost is brought down to the nearest step that is allowed, and never below 1: 4 gives 1, while
// 5 is a step of its own.
static_assert(Boost::NormalizeBoost(0) == 1 && Boost::NormalizeBoost(4) == 1 && Boost::NormalizeBoost(5) == 5);
// No step lies between 10 and 34, so 34 falls back to 10; 35 is the highest, so 100 ends there.
static_assert(Boost::NormalizeBoost(34) == 10 && Boost::NormalizeBoost(100) == 35);
// A number between two steps is brought down before it moves: 7 counts as 5, so up is 10 and down
// is 1, not 5.
static_assert(Boost::GetAdjacentBoost(7, true) == 10 && Boost::GetAdjacentBoost(7, false) == 1);
// At either end a move leads nowhere: 35 stays 35 and 1 stays 1.
static_assert(Boost::GetAdjacentBoost(35, true) == 35 && Boost::GetAdjacentBoost(1, false) == 1);
// The smaller number decides, and is then brought down to a step: 12 gives 10.
static_assert(Boost::CalculateSelectableLimit(35, 12) == 10);

namespace {

// At home, with the first chapter won and a slime that may travel.
struct Traveller {
    // Must stand before travel, whose initializer calls Home and so needs a game that is already
    // built.
    Launched game;
    TravelModeLogic& travel;

    // The tickets are brought to the wanted number by their difference, because the game may begin
    // with some of its own. Init comes last, when chapter, tickets and team are in place.
    explicit Traveller(int tickets) : travel(Home()) {
        MemberDataManager::SetMaxMave(1, 30);
        if (const int more = tickets - Tickets(); more != 0)
            MaterialDataManager::AddMaterialCount(EnumMaterial::AutoGrindTicket, more, {}, "gift");
        TravelTeam.Set({"Normal", {{{}, 101, 1, "Normal"}}});
        travel.Init(1);
    }
    static int Tickets() { return MaterialDataManager::GetMaterialCount(EnumMaterial::AutoGrindTicket); }
    static std::size_t Won() { return AutoBattleCardDataManager::GetToClaimRewards().size(); }
    // Moves the game's clock and ticks once; the server's own clock stays where it is. The cast
    // cuts off fractions, so a second is added to get past the wanted moment: 99.5 becomes 100,
    // and 100 becomes 101.
    void Pass(double seconds) const {
        ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() +
                                           std::chrono::seconds(static_cast<int>(seconds) + 1));
        travel.Tick();
    }

private:
    // The game has to be at home before the instance is fetched, since the constructor goes on to
    // use the player's data.
    TravelModeLogic& Home() {
        REQUIRE(game.Reaches("ProcedureScene"));
        REQUIRE(game.ComesHome());
        return TravelModeLogic::Instance();
    }
};

}  // namespace

TEST_CASE("Who travels comes back by himself, for his tickets, with what one claim takes") {
    const Traveller player(3);
    player.travel.OnStartClick();
    REQUIRE(player.travel.Fighting());
    // That is 360 seconds; the tolerance leaves about 3.6 of them for the time since the start.
    CHECK(player.travel.TravelTimer() == doctest::Approx(30 * 12).epsilon(0.01));
    CHECK(BusySlimes::Where(101) == "travel");
    CHECK_FALSE(MayStartChapter());

    player.Pass(100);
    CHECK(player.travel.Fighting());
    CHECK_FALSE(Dot::IsDue("autoBattle"));
    // Together with the first 101 seconds this makes 402, more than the 360 that the travel takes.
    player.Pass(300);
    REQUIRE(player.game.Comes([&] { return !player.travel.Fighting(); }));
    // One of three tickets is spent, and only on the return. One reward waits for the player,
    // which the dot shows, and the slime is free again.
    CHECK(Traveller::Tickets() == 2);
    CHECK(Traveller::Won() == 1);
    CHECK(player.game.Comes([] { return Dot::IsDue("autoBattle"); }));
    CHECK(BusySlimes::Where(101).empty());

    const std::int64_t coins = MemberDataManager::GetMemberCoin();
    OpenUIForm(EnumUIForm::AutoBattleReward);
    REQUIRE(player.game.Tap("btnClaim"));
    CHECK(MemberDataManager::GetMemberCoin() > coins);
    CHECK(Traveller::Won() == 0);
}

TEST_CASE("Who keeps travelling goes on until the tickets are gone; who cancels keeps them") {
    const Traveller player(2);
    player.travel.TrySetAutoFight(true);
    player.travel.OnStartClick();
    player.Pass(player.travel.OneTravelTime());
    // Between two travels there is a pause that can be counted down; only after RestartSec does
    // the timer run again.
    REQUIRE(player.game.Comes([&] { return player.travel.RestartIn() > 0; }));
    player.Pass(TravelModeLogic::RestartSec);
    REQUIRE(player.travel.TravelTimer() > 0);

    // Each subcase runs the whole case from its beginning, so both start with one travel paid and
    // the second under way.
    SUBCASE("to the end") {
        player.Pass(player.travel.OneTravelTime());
        REQUIRE(player.game.Comes([&] { return !player.travel.Fighting(); }));
        CHECK(Traveller::Tickets() == 0);
        CHECK(Traveller::Won() == 2);
        // With the last ticket gone the repeating switches itself off, and a further click starts
        // nothing.
        CHECK_FALSE(player.travel.AutoRestart());
        player.travel.OnStartClick();
        CHECK_FALSE(player.travel.Fighting());
    }
    SUBCASE("cancelled") {
        player.travel.CancelFight();
        // The time of the cancelled travel passes all the same, to show that it neither pays nor
        // costs anything afterwards: one ticket and one reward are left from the first.
        player.Pass(player.travel.OneTravelTime());
        CHECK_FALSE(player.travel.Fighting());
        CHECK(Traveller::Tickets() == 1);
        CHECK(Traveller::Won() == 1);
    }
}

TEST_CASE("While the screen rests, it tells what each travel costs: the next one may have fewer tickets left") {
    const Traveller player(6);
    AutoBattleCardDataManager::UpdateCardStatus("9902", 1, {});
    // One step up from 1 is 5, so each travel now asks for five tickets.
    player.travel.ChangeBoostTicket(true);
    player.travel.TrySetAutoFight(true);
    player.travel.OnStartClick();
    const engine::UIForm* rest = OpenUIForm(EnumUIForm::onhook, OnHookData{.TickerCount = 5}).Get();
    const auto reads = [rest](const char* text) { return rest->Find<Label>("autoFightLeftNum")->Text() == text; };
    CHECK(reads("(5/6)"));
    player.Pass(player.travel.OneTravelTime());
    REQUIRE(player.game.Comes([&] { return player.travel.RestartIn() > 0; }));
    player.Pass(TravelModeLogic::RestartSec);
    // Five of the six tickets are spent, so the next travel can use only the one that is left, and
    // both numbers have to follow.
    CHECK(player.game.Comes([&] { return reads("(1/1)"); }));
}

TEST_CASE("Haku travels as he fought last") {
    constexpr int Haku = 117;
    const Traveller player(3);
    // Replaces the fixture's slime before the start, so that Haku is the one who leaves.
    TravelTeam.Set({"Normal", {{{}, Haku, 1, "Normal"}}});
    player.travel.OnStartClick();
    // Opens the page anew for each look and closes it again, so that the second look cannot find a
    // sprite left over from the first.
    const auto walks = [](const char* sprite) {
        const auto page = OpenUIForm(EnumUIForm::TravelMode);
        const bool seen = page->Find<engine::Puppet>("slime0")->GetSprite() == engine::Sprites::Find(sprite);
        page->Close("");
        return seen;
    };
    CHECK(walks("hero.117"));
    // The form changes while he is already under way, and the page must show the new one.
    HakuForm.Set(1);
    CHECK(walks("hero.117.ninjutsu"));
}

TEST_CASE("Without a connection the travellers wait for the player to try again, and are paid once") {
    Traveller player(5);
    player.travel.OnStartClick();
    player.game.Disconnect();
    SUBCASE("on the same day") {
        player.Pass(player.travel.OneTravelTime());
    }
    SUBCASE("over midnight, when only the new day brings tickets") {
        MemberDataManager::AddMemberUnlockModelRecord("59");
        // The five tickets go after the departure, so the travel can be paid only from what the
        // next day brings.
        MaterialDataManager::SubtractMaterialCount(EnumMaterial::AutoGrindTicket, 5, {}, "used");
        // Both clocks have to cross midnight: this moves the server's, and Pass moves the game's.
        player.game.server->SetTime(player.game.server->Now() + std::chrono::days(1));
        player.Pass(24 * 3600);
    }
    REQUIRE(player.game.Comes([] { return HasUIForm(EnumUIForm::Disconnect); }));
    // Nothing may be won while the payment is open; the reward comes only after the player has
    // confirmed and the server has answered.
    CHECK(Traveller::Won() == 0);
    player.game.Connect();
    REQUIRE(player.game.Tap("_btnConfirm"));
    REQUIRE(player.game.Comes([&] { return !player.travel.Fighting(); }));
    CHECK(Traveller::Won() == 1);
    CHECK(player.game.Comes([] {
        MaterialSync::Instance().OnTick();  // brings back what the tries without an answer may have taken
        // Both ways end at four. On the same day that is five less one; over midnight the old five
        // are gone, and the new day's tickets pay.
        return Traveller::Tickets() == 4;
    }));
}

// The disk is declared before the player and so outlives the game that writes to it.
TEST_CASE("Travellers who come back while the disk is full keep their tickets, and can leave again") {
    FaultyDisk disk;
    const Traveller player(3);
    player.travel.OnStartClick();
    disk.Set(FaultyDisk::Full);
    player.Pass(player.travel.OneTravelTime());
    CHECK(player.game.Comes([&] { return !player.travel.Fighting(); }));
    CHECK(disk.Happened());
    disk.Set(FaultyDisk::None);
    // A travel that could not be stored still has to free the team, or the player could start
    // neither a chapter nor another travel.
    CHECK(MayStartChapter());
    CHECK(Traveller::Won() == 0);
    player.travel.OnStartClick();
    player.Pass(player.travel.OneTravelTime());
    CHECK(player.game.Comes([&] { return !player.travel.Fighting(); }));
    CHECK(Traveller::Won() == 1);
    // Three less one: the second travel was paid, and the failed one took nothing.
    CHECK(Traveller::Tickets() == 2);
}

TEST_CASE("Cards double each ticket, and allow as many at once as they say") {
    const Traveller player(40);
    const auto* piece = GetData<DataSettingEquipmentQuality>().FindDtoById(1111104);
    // The piece is dereferenced as part of the reward below, so a table without this row must end
    // the case here.
    REQUIRE(piece);
    const BattleRewardItem won{1000, {{4003, 2}}, {piece}};
    // Rewards holds a single share and Extra the rest. The number of shares is the tickets,
    // doubled with a card, so three tickets with a card make six: one in Rewards and five in
    // Extra, which are 5000 coins and 10 of material 4003.
    const struct {
        bool card;
        int tickets;
        std::string extra;
    } cases[] = {{false, 1, ""},
                 {false, 3, "1002&2000&Material#4003&4&"},
                 {true, 1, "1002&1000&Material#4003&2&"},
                 {true, 3, "1002&5000&Material#4003&10&"}};
    for (const auto& [card, tickets, extra] : cases) {
        AutoBattleCardDataManager::UpdateCardStatus("9902", card, {});
        const AutoBattleToClaimDto toClaim = SaveRealRewards(won, 1, tickets);
        CHECK(toClaim.Rewards.starts_with("1002&1000&Material#4003&2&"));
        CHECK(toClaim.Extra.substr(0, extra.size()) == extra);
    }

    // The first two steps lead from 1 to 5 and 10. The third would be 35, but stays at 10 in spite
    // of the 40 tickets given at the start.
    for (int i = 0; i < 3; ++i) player.travel.ChangeBoostTicket(true);
    CHECK(player.travel.BoostMultiple() == 10);
    // The card goes after the boost has been chosen, so the start has to look at it again: it
    // refuses to leave and sets the boost back to 1.
    AutoBattleCardDataManager::UpdateCardStatus("9902", 0, {});
    player.travel.OnStartClick();  // the card has run out
    CHECK_FALSE(player.travel.Fighting());
    CHECK(player.travel.BoostMultiple() == 1);
}

TEST_CASE("A run through a chapter meets all of its enemies") {
    const Traveller player(1);
    // There is no chapter 999; such a run has no enemies and no coins instead of failing.
    const BattleRewardCalculator run({}, 1), richer({.gold = 1}, 1), nowhere({}, 999);
    CHECK(run.BossCount() > 0);
    CHECK(run.NormalEnemiesCount() > 100);
    CHECK(run.NormalEnemiesCount() + run.EliteEnemiesCount() + run.BossCount() == run.EnemyTotalCount());
    CHECK(run.Rewards().CoinNum > 0);
    // A gold bonus of 1 adds the whole amount once more. The two runs draw separately, so the
    // check asks for one and a half times the coins and not for exactly double.
    CHECK(richer.Rewards().CoinNum > run.Rewards().CoinNum * 3 / 2);
    CHECK(nowhere.Rewards().CoinNum == 0);

    const auto coinsWith = [](float more) {  // of the same draws
        // Seeded anew for each run, so that both draw alike and the bonus alone makes the
        // difference. Otherwise chance would hide five percent.
        engine::Random::Seed(7);
        return static_cast<double>(BattleRewardCalculator({.gold = more}, 3).Rewards().CoinNum);
    };
    CHECK(coinsWith(0.05f) / coinsWith(0) == doctest::Approx(1.05).epsilon(0.005));
    CHECK(nowhere.EnemyTotalCount() == 0);
}
