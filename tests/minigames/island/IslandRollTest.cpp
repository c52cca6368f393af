/*
 * Plays the island's dice game and holds the server's rolls against the tables the game itself
 * uses for squares, wheels and slot machine. Islander::Roll goes through the controller and so
 * pays the multiple set there, while Islander::Code asks the server directly. Balance, square and
 * points are read before and after each step, and entering the island again fetches the server's
 * view of them.
 */
#include "UnreliableWay.h"
#include "minigames/hall/GamePlayer.h"
#include "minigames/island/IslandTreasureSlime.h"
#include "minigames/island/IslandTreasuretController.h"

using namespace kelvrax;

namespace {

using Controller = IslandTreasuretController;
using enum EnumIslandRewardType;

struct Islander : GamePlayer {
    explicit Islander(int dice) : GamePlayer("2026-05-19 12:00:00") {
        Own(EnumMaterial::IslandTreasureDice, dice);
        Enter("island");
    }
    static int Dice() { return MaterialDataManager::GetMaterialCount(EnumMaterial::IslandTreasureDice); }
    static int Square() { return MiniGame::Island::Get().currentPosition; }

    // The result starts out as NoAnswer, so a roll that doesn't finish reads as a failed one. The
    // task writes through a pointer to a local, which is sound only because Run comes back before
    // the function returns.
    static RolledIsland Roll() {
        RolledIsland told{{Reply<IslandGameDicesInfoDto>::NoAnswer, {}}, {}};
        const auto roll = [](RolledIsland* to) -> engine::Task<> { *to = co_await Controller::Roll(Square()); };
        Run(roll(&told));
        return told;
    }
    // Going past the controller makes it possible to ask for multiples such as 3 or -1, which are
    // not among those it offers.
    static int Code(int multiple) {
        return TestServer::Ask(MiniGameApi::GetPlayIslandGameDice, {Square(), multiple}).Code();
    }
};

}  // namespace

TEST_CASE(
    "The slime goes as far as the dice say, and each roll brings once what lies there, as often as dice were paid") {
    // 200 rolls at 5 dice cost 1000, so 2000 last even if no dice are won.
    Islander player(2000);
    std::int64_t points = 0;
    std::set<int> kinds;
    Controller::SetRewardMultiple(5);
    for (int i = 0; i < 200; ++i) {
        const int dice = Islander::Dice(), from = Islander::Square();
        const RolledIsland roll = Islander::Roll();
        REQUIRE(roll);
        int square = from;
        // Walks jump by jump instead of adding the sum, because the slime's own rule decides which
        // square follows which, also at the end of the round.
        for (int step = 0; step < roll->dice1 + roll->dice2; ++step)
            square = IslandTreasureSlime::GetNextJumpIndex(square);
        REQUIRE(Islander::Square() == square);

        // Rows count from 1 and squares from 0, so square 0 has row 1.
        const DRIslandTreasureReward* row = Controller::GetRewardData(square + 1);
        REQUIRE(row->RewardType == roll->rewardType);
        kinds.insert(roll->rewardType);
        const auto kind = static_cast<EnumIslandRewardType>(roll->rewardType);
        // The server's number covers all 5 dice paid, while the tables hold the amount for one: 50
        // told means 10 in the table.
        const int each = roll->materialNum / 5;
        // Leans on the order of the enum: kinds up to Dice bring the fixed amount of their row.
        // The name means the enum's value here, not Islander::Dice.
        if (kind <= Dice) CHECK(each == Controller::GetRewardNum(row));
        // A wheel's prize must be one of its fields, in both material and amount; a negative index
        // would mean that the wheel has nowhere to stop.
        if (kind == Turntable1 || kind == Turntable2) {
            const auto fields = Controller::WheelFields(kind == Turntable1 ? IslandWheel::Lucky : IslandWheel::Fate);
            CHECK(Controller::getWheelIndex(fields, roll->materialId, each) >= 0);
        }
        if (kind == SlotMachine) CHECK(Controller::getSlotMachinePointIndex(row->Rewards, each) >= 0);

        const std::vector<RewardsDto> prize = Controller::PrizeOf(roll);
        REQUIRE(!prize.empty());
        // Lucky dice are told apart from the prize, so both go into the sum: 100 dice, 5 paid and
        // 10 won must leave 105.
        std::int64_t wonDice = roll->luckyDiceNum;
        for (const RewardsDto& reward : prize) {
            if (reward.Id() == EnumMaterial::IslandTreasurePoint) points += reward.GetCount();
            if (reward.Id() == EnumMaterial::IslandTreasureDice) wonDice += reward.GetCount();
        }
        CHECK(Islander::Dice() == dice - 5 + wonDice);
        CHECK(MiniGame::Get("island").Points() == points);
    }
    // If a kind never came up, its checks above would have passed untried.
    CHECK(kinds.size() == 7);
    const int dice = Islander::Dice(), square = Islander::Square();
    Islander::Enter("island");  // the server has kept it all
    CHECK(Islander::Dice() == dice);
    CHECK(Islander::Square() == square);
    CHECK(MiniGame::Get("island").Points() == points);
}

TEST_CASE("Nobody rolls without dice, for other multiples, or when the island's week is over") {
    Islander player(4);
    // The 4 dice are too few for 5 but would pay for 3, so the 400 is about the multiple and not
    // the balance.
    CHECK(Islander::Code(5) == IslandTooFewDice);
    CHECK(Islander::Code(3) == 400);
    CHECK(Islander::Code(-1) == 400);
    CHECK(Islander::Dice() == 4);
    player.At("2026-05-25 00:30:00");
    CHECK(Islander::Code(1) == MiniGameApi::IsOver);
    player.At("2026-05-28 12:00:00");
    CHECK(Islander::Code(1) == MiniGameApi::GoHome);
}

TEST_CASE("A roll whose answer is lost is asked for again, and happens once") {
    Islander player(10);
    UnreliableWay way(player->Url());
    way.mood = UnreliableWay::LosesAnswers;
    Requests::SetBaseUrl(way.Url());
    CHECK(Islander::Roll().Code() == Reply<Nothing>::NoAnswer);
    // The server has moved the slime already, but without the answer the game still shows the old
    // square.
    CHECK(Islander::Square() == 0);
    way.mood = UnreliableWay::Passes;
    Islander::Enter("island");  // which tells the balance before the answer comes
    const int square = Islander::Square();
    // Two dice show at least 1 each, so the slime is at least 2 squares on.
    CHECK(square >= 2);
    CHECK(Islander::Dice() == 9);
    OpenTrades::SendAgain();
    HttpPeer::Settle();
    const int dice = Islander::Dice();
    // The late answer may add dice that were won, but must not take the paid one again, which
    // would leave 8.
    CHECK(dice >= 9);
    Islander::Enter("island");
    CHECK(Islander::Dice() == dice);
    CHECK(Islander::Square() == square);
}

TEST_CASE("More dice at once are for those who have many") {
    Islander player(0);
    const struct {
        int dice;
        std::vector<int> multiples;
    } cases[] = {{49, {2, 1}}, {99, {2, 5, 1}}, {100, {2, 5, 10, 1}}};
    // Each multiple is set before the next is asked for, so the steps build on each other. Every
    // row ends at 1, where the next begins.
    for (const auto& [dice, multiples] : cases)
        for (const int multiple : multiples) {
            Controller::SetRewardMultiple(Controller::NextMultiple(dice));
            CHECK(Controller::GetRewardMultiple() == multiple);
        }
}
