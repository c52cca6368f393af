// Everybody's square on the island. A roll takes dice and leads on; content/tables/IslandTreasureReward.tsv says what
// lies on the squares, the configuration of the run where wheels and slot machine stop.
#include "engine/device/SafeFile.h"
#include "net/minigames/IslandApi.h"
#include "server/Assets.h"
#include "server/Calendar.h"
#include "server/Chance.h"
#include "server/Serve.h"
#include "server/TableText.h"
#include "server/minigames/MiniGames.h"

namespace kelvrax::server {
namespace {

constexpr int Dice = IslandKeys.ticket;
// Squares are numbered 1 to 24; position 0 is the start and stands only until the first roll.
constexpr int Squares = 24;  // beside the start, which nobody comes back to

// Kept under the key of the run, so each run has a walk of its own. The count of rolls makes the
// code of each roll different.
struct IslandWalk {
    std::int32_t position = 0, rolls = 0;
    FIELDS(position, rolls)
};
struct IslandRules {
    struct {
        std::string doubleSix;  // what comes on top of it
        FIELDS(doubleSix)
    } island;
    FIELDS(island)
};

struct Goods {
    int material = 0, count = 0;
};
// Reads "12&3" as material 12, three times: atoi stops at the '&'. Text without the mark gives
// zeros, and of a longer list only the first pair counts.
Goods ReadGoods(const std::string& text) {
    const std::size_t mark = text.find('&');
    return mark == std::string::npos ? Goods() : Goods{std::atoi(text.c_str()), std::atoi(text.c_str() + mark + 1)};
}

// Read once and kept for the life of the process, so a changed file counts only after a restart.
Goods DoubleSix() {
    static const Goods goods =
        ReadGoods(rec::FromJson<IslandRules>(engine::SafeFile::Read("content/server/draws.json")).island.doubleSix);
    return goods;
}

IslandWalk WalkOf(Caller& caller) {
    return caller.Load<IslandWalk>("island", MiniGames::RunKey(caller, "island"));
}

struct Field {
    std::string rewards;
    int weight = 0;
};
// Returns the text of the field drawn: a pair for ReadGoods or, from the multiplier wheel, a plain
// number.
std::string Spin(Caller& caller, IslandWheel wheel) {
    // Turns probabilities into whole weights: 0.125 becomes 1250, while anything below half a part
    // rounds to 0.
    constexpr double Parts = 10'000;
    std::vector<Field> fields;
    for (const auto& game : caller.Configured<std::vector<MiniGameDetailInfoResp>>("miniGame.getMiniGameConfigs"))
        for (const MiniGameWheelDto& field : game.WheelList)
            if (game.miniGameEnum == IslandKeys.name && field.wheelType == static_cast<int>(wheel))
                fields.push_back({field.rewards, static_cast<int>(std::lround(field.probability * Parts))});
    return Chance::Pick(fields).rewards;
}

// What the square brings, for one die.
void Land(Caller& caller, IslandGameDicesInfoDto& roll) {
    // The position is the index of the row. Roll sets it to 1 to 24 before this, so the table must
    // reach up to index 24.
    const TableText::Row& square =
        TableText::Of("IslandTreasureReward").at(static_cast<std::size_t>(roll.currentPosition));
    roll.rewardType = std::atoi(square.at("RewardType").c_str());
    Goods goods;
    switch (static_cast<EnumIslandRewardType>(roll.rewardType)) {
        using enum EnumIslandRewardType;
        case GiftPack:
            break;  // drawn by the game
        case Turntable1:
            goods = ReadGoods(Spin(caller, IslandWheel::Lucky));
            break;
        case Turntable2:
            goods = ReadGoods(Spin(caller, IslandWheel::Fate));
            break;
        // Two separate draws. The multiplier isn't worked into materialNum; Roll applies it, and
        // only to points.
        case SlotMachine:
            goods = ReadGoods(Spin(caller, IslandWheel::SlotPoints));
            roll.multipliers = std::atoi(Spin(caller, IslandWheel::SlotMultiplier).c_str());
            break;
        default:
            goods = ReadGoods(square.at("Rewards"));
    }
    roll.materialId = goods.material;
    roll.materialNum = goods.count * roll.multiple;
}

// Needs roll.multiple, and leaves in beforeDiceNum the balance that Roll reckons with later.
void TakeDice(Caller& caller, IslandGameDicesInfoDto& roll, const std::string& code) {
    roll.beforeDiceNum = static_cast<std::int32_t>(Assets::Get(caller, fmt::format("mt.{}", Dice)).leftInTime);
    if (roll.beforeDiceNum < roll.multiple) throw Refusal(IslandTooFewDice, "There aren't enough dice");
    roll.assets = {Assets::Grant(caller, Dice, -roll.multiple, code)};
}

IslandGameDicesInfoDto Roll(Caller& caller, const IslandRoll& ask) {
    if (!Calendar::Get().IsOpen("island.late", caller.Now()))
        throw Refusal(MiniGameApi::GoHome, "The island is closed");
    MiniGames::MustBeOpen(caller, "island");
    constexpr int Multiples[] = {1, 2, 5, 10};
    // Keeps out zero and negative numbers as well; with a negative one TakeDice would add dice.
    if (std::ranges::find(Multiples, ask.playCount) == std::end(Multiples)) throw Refusal(400, "Nobody rolls so many");
    IslandWalk walk = WalkOf(caller);
    // The third roll of run 7 has the code "island.7.3". The dice taken and the points won both go
    // under it.
    const std::string code = fmt::format("{}.{}", MiniGames::RunKey(caller, "island"), ++walk.rolls);

    IslandGameDicesInfoDto roll;
    roll.multiple = ask.playCount;
    TakeDice(caller, roll, code);
    roll.dice1 = Chance::Between(1, 6);
    roll.dice2 = Chance::Between(1, 6);
    roll.luckyDiceNum = roll.dice1 + roll.dice2 == 12 ? DoubleSix().count : 0;
    // Wraps from 24 to 1, never to 0: from 22 a throw of 5 gives (22 + 5 - 1) % 24 + 1 = 3.
    walk.position = (walk.position + roll.dice1 + roll.dice2 - 1) % Squares + 1;
    roll.currentPosition = walk.position;
    Land(caller, roll);
    // A multiplier below 1 counts as 1. With 5 points on the square, multiple 2 and multiplier 3,
    // materialNum is 10 and 30 points are added.
    const int points = roll.materialId == IslandKeys.points ? roll.materialNum * std::max(roll.multipliers, 1) : 0;
    roll.currentPoints = static_cast<std::int32_t>(MiniGames::AddPoints(caller, "island", points, code));
    // Reckoned from the balance before the roll, not read again: 50 dice, multiple 10 and 5 for a
    // double six make 45.
    roll.diceNum = roll.beforeDiceNum - roll.multiple + roll.luckyDiceNum;
    if (roll.materialId == Dice) roll.diceNum += roll.materialNum;
    // Stored last, so a refused roll changes neither the position nor the count of rolls.
    caller.Store("island", walk, MiniGames::RunKey(caller, "island"));
    return roll;
}

std::optional<IslandGameInfoDto> EnterIsland(Caller& caller, const Nothing&) {
    auto state = MiniGames::State<IslandGameInfoDto>(caller, "island", "miniGame.getIslandGameInfoV2");
    const auto count = [&caller](int material) {
        return static_cast<std::int32_t>(Assets::Get(caller, fmt::format("mt.{}", material)).leftInTime);
    };
    state.diceNum = count(Dice);
    state.islandVoucher = count(IslandKeys.coin);
    state.currentPosition = WalkOf(caller).position;
    return state;
}

const Serve enterIsland(MiniGameApi::GetIslandGameInfo, EnterIsland), roll(MiniGameApi::GetPlayIslandGameDice, Roll);

}  // namespace
}  // namespace kelvrax::server
