/*
 * Turns a roll's answer from the server into rewards and stored state, and answers what the board
 * needs to know about squares, multiples, wheels and the slot machine. Roll sends the square and
 * the current multiple through rollTrade, whose handler TakeIslandRoll fills the grant and takes
 * over position and points. PrizeOf afterwards works out from the same answer what the screen is
 * to show. The multiple itself is kept in DailyEvent.
 */
#include "minigames/island/IslandTreasuretController.h"

#include "data/TaskEnums.h"
#include "data/player/GameInfo.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/materials/ServerTook.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/wheels/WheelController.h"
#include "engine/app/Events.h"
#include "engine/base/Random.h"
#include "framework/events/TaskRenewEventArgs.h"
#include "framework/text/StringUtility.h"
#include "minigames/hall/MiniGame.h"

namespace kelvrax {
namespace {

using enum EnumIslandRewardType;
using Row = DRIslandTreasureReward;

EnumIslandRewardType TypeOf(const Row& row) {
    return static_cast<EnumIslandRewardType>(row.RewardType);
}
// Leans on the order of the enum: the types from 0 up to Dice are those whose reward is read as
// one material and its number.
bool IsPlain(const Row& row) {
    return row.RewardType >= 0 && TypeOf(row) <= Dice;
}

const AppMetricaDataDto IslandMetrica{
    .Action = "get", .Screen = "island_window", .Source = "island_dice", .ItemId = "island_dice", .Type = "material"};

// One of the lucky wheel's prizes.
std::string DrawGiftPack() {
    constexpr int Wheel = 1, WithRunes = 2;
    const std::vector<WheelProbabilityDto> prizes =
        WheelController::GetWheelProbability(RunesUnlocked.Get() ? WithRunes : Wheel);
    // Each probability is taken off the drawn number until nothing is left: with 0.6 drawn and
    // prizes of 0.5 and 0.3, 0.1 remains after the first, so the second is given. If the
    // probabilities add up to less than the number drawn, the last prize is taken.
    double chance = engine::Random::Value();
    for (const WheelProbabilityDto& prize : prizes)
        if ((chance -= prize.Probability) <= 0) return prize.Row->Rewards;
    return prizes.empty() ? "" : prizes.back().Row->Rewards;
}

// One pack is drawn and its counts are multiplied, rather than drawing once for each die: 3 of
// something at a multiple of 5 become 15.
void AddGiftPack(int multiple, Grant& grant) {
    std::vector<RewardsDto> pack = RewardUtil::Read(DrawGiftPack());
    for (RewardsDto& reward : pack) reward.SetCount(reward.GetCount() * multiple);
    grant.Add(std::move(pack));
}

// A gift pack is drawn here, while other prizes come from the answer: 20 of a material with a
// multiplier of 5 give 100, and a multiplier below 1 counts as 1. Points are left out of the grant
// because currentPoint below already takes over the server's total; adding them as well would
// count them twice.
void TakeIslandRoll(const IslandRoll& ask, const IslandGameDicesInfoDto& roll, Grant& grant) {
    if (roll.rewardType == static_cast<int>(GiftPack))
        AddGiftPack(ask.playCount, grant);
    else if (roll.materialId != EnumMaterial::IslandTreasurePoint && roll.materialNum > 0)
        grant.Add(roll.materialId, std::int64_t{roll.materialNum} * std::max(roll.multipliers, 1));
    // Both values are captured by copy, since the references passed in need not outlive this call.
    grant.With([ask, roll] {
        MiniGame::Island::Change([&](IslandGameInfoDto& state) {
            state.currentPosition = roll.currentPosition;
            state.currentPoint = roll.currentPoints;
        });
        constexpr int DiceMaterial = EnumMaterial::IslandTreasureDice;
        ServerTook(DiceMaterial, ask.playCount, roll.assets.empty() ? AssetInfoDto() : roll.assets.front(),
                   {"use", "island_window", "island_dice", "", "material"});
        // The lucky dice go on top, after the dice count has been dealt with by ServerTook.
        if (roll.luckyDiceNum > 0)
            MaterialDataManager::AddMaterialCount(DiceMaterial, roll.luckyDiceNum, IslandMetrica);
        // The task event waits for the commit, so that its listeners find the roll already stored.
        DBComponent::AfterCommit([ask] {
            Fire(TaskRenewEventArgs{{{ask.playCount, TaskEnums::IslandPlayDiceNumber}}});
        });
    });
}
const Trade rollTrade(MiniGameApi::GetPlayIslandGameDice, TakeIslandRoll, IslandMetrica);

}  // namespace

// ---- squares

const Row* IslandTreasuretController::GetRewardData(int rewardId) {
    return GetData<DataIslandTreasureReward>().getDRIslandTreasureReward(rewardId);
}

int IslandTreasuretController::GetRewardNum(const Row* row) {
    if (!row || !IsPlain(*row)) return 0;
    const auto reward = RewardUtil::ParseReward(row->Rewards);
    return reward ? reward->second : 0;
}

// Judges by the number in the table, without the multiple: a square of 400 points stays an
// ordinary hop even when the roll doubles it.
bool IslandTreasuretController::GetNeedSpecialAniBySlimeJump(const Row* row) {
    constexpr int ManyPoints = 800;
    if (!row) return false;
    const EnumIslandRewardType type = TypeOf(*row);
    return type == Turntable2 || type == SlotMachine || (type == Points && GetRewardNum(row) == ManyPoints);
}

// ---- multiple

int IslandTreasuretController::GetRewardMultiple() {
    // A stored value below 1 reads as 1, so a roll takes at least one die and no prize is
    // multiplied by zero.
    return std::max(DailyEvent::Get().IslandTreasureRewardMultiple, 1);
}

void IslandTreasuretController::SetRewardMultiple(int multiple) {
    DailyEvent::Change([=](DailyEventDto& event) { event.IslandTreasureRewardMultiple = std::max(multiple, 1); });
}

// Goes round 1, 2, 5, 10 and back to 1, leaving out what the dice don't allow: with 60 dice it is
// 1, 2, 5, 1, with 30 only 1, 2, 1. The step to 2 isn't tied to the number of dice.
int IslandTreasuretController::NextMultiple(int dice) {
    constexpr int ForFive = 50, ForTen = 100;
    switch (GetRewardMultiple()) {
        case 1:
            return 2;
        case 2:
            return dice >= ForFive ? 5 : 1;
        case 5:
            return dice >= ForTen ? 10 : 1;
        default:
            return 1;
    }
}

// ---- wheels and slot machine

std::vector<std::pair<int, int>> IslandTreasuretController::WheelFields(IslandWheel wheel) {
    std::vector<std::pair<int, int>> fields;
    const MiniGameDetailInfoResp* config = MiniGame::Get("island").Config();
    if (!config) return fields;
    // A reward that can't be parsed still takes its place as (0, 0); skipping it would shift the
    // index of each field after it.
    for (const MiniGameWheelDto& field : config->WheelList)
        if (field.wheelType == static_cast<int>(wheel))
            fields.push_back(RewardUtil::ParseReward(field.rewards).value_or(std::pair(0, 0)));
    return fields;
}

// Material and count must both match; among equal fields the first is taken.
int IslandTreasuretController::getWheelIndex(const std::vector<std::pair<int, int>>& fields, int material, int count) {
    const auto found = std::ranges::find(fields, std::pair(material, count));
    return found == fields.end() ? -1 : static_cast<int>(found - fields.begin());
}

// "50&20#200&10*1#3#5": points and their chances, then the multipliers.
std::vector<int> IslandTreasuretController::getSlotMachinePointList(const std::string& rewards) {
    std::vector<int> points;
    // Only the part before the star is parsed, so the example gives 50 and 200, and 200 has index
    // 1. Without a star the list is empty.
    const std::size_t end = rewards.find('*');
    if (end == std::string::npos) return points;
    for (const auto& [value, chance] : RewardUtil::ParseRewards(std::string_view(rewards).substr(0, end)))
        points.push_back(value);
    return points;
}

int IslandTreasuretController::getSlotMachinePointIndex(const std::string& rewards, int points) {
    const std::vector<int> all = getSlotMachinePointList(rewards);
    const auto found = std::ranges::find(all, points);
    return found == all.end() ? -1 : static_cast<int>(found - all.begin());
}

// ---- a roll

Trade<IslandRoll, IslandGameDicesInfoDto>::Result IslandTreasuretController::Roll(int fromSquare) {
    return rollTrade({fromSquare, GetRewardMultiple()});
}

engine::Task<bool> IslandTreasuretController::Settle() {
    return rollTrade.Settle();
}

// TakeIslandRoll keeps points out of the grant, so they are worked out here again, for example 20
// times 5 as 100. Other prizes are shown as they were granted.
std::vector<RewardsDto> IslandTreasuretController::PrizeOf(const RolledIsland& roll) {
    if (roll->materialId != EnumMaterial::IslandTreasurePoint) return roll.Rewards;
    const std::int64_t points = std::int64_t{roll->materialNum} * std::max(roll->multipliers, 1);
    return {RewardUtil::GetMaterialReward(roll->materialId, points)};
}

}  // namespace kelvrax
