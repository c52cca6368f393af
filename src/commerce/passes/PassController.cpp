/*
 * Turns waves into levels of the older pass and gives what they hold on its free and paid tracks.
 * Level states are kept per track in SeasonPassRewards under the row's index: "0" for reached, "1"
 * for taken, no entry before that. FindMemberPass first brings these up to date and then builds
 * the picture that HasReward and ReviceRewardsDtos decide by, so asking about rewards can itself
 * write to the store. OrderPassLevel reaches a level for gems through the same entries, without
 * touching experience.
 */
#include "commerce/passes/PassController.h"

#include <algorithm>

#include "data/player/GameInfo.h"
#include "data/player/materials/Wallet.h"
#include "data/player/pass/BattlePass.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/Receipt.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/store/DataPasses.h"
#include "data/tables/store/DataStore.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

constexpr const char *LevelReached = "0", *LevelTaken = "1";
constexpr int PassInStore = 22;

const PassLevelData& LevelTable() {
    static const DateTime second = DateTimeUtility::Parse("2024-03-22 00:00:00");
    if (ServerTimeComponent::GetServerTime() >= second) return GetData<DataSettingPass4>();
    return GetData<DataSettingPass3>();
}

// A level enters both tracks at once, bought or not, so that a later purchase of the paid track
// finds the earlier levels reached.
void Reach(const SeasonPassRewards::Values& levels) {
    for (const bool isFree : {true, false}) SeasonPassRewards::Add(isFree, levels);
}

// Experience becomes levels, of which the first is everybody's.
void ReachLevels() {
    constexpr int WaveExp = 10;
    if (const int waves = GameInfo::Get().Wave; waves > 0) MemberDataManager::AddPassExpAndExtraExp(waves * WaveExp);
    const SeasonPassRewards::Values known = SeasonPassRewards::Get(true);
    SeasonPassRewards::Values reached;
    int exp = GameInfo::Get().PassExp;
    // With 250 experience, some level known and three new rows at 100 each, two are reached and 50
    // stays towards the next.
    for (const DRSettingPass3& row : LevelTable().FindAll()) {
        const std::string index = std::to_string(row.Index);
        // The first row costs nothing while no level is known: it is reached even at 0 experience
        // and takes none away.
        const bool isFirst = known.empty() && reached.empty();
        if (known.contains(index) || (!isFirst && exp < row.Exp)) continue;
        if (!isFirst) exp -= row.Exp;
        reached[index] = LevelReached;
    }
    if (reached.empty()) return;
    // New levels and the smaller experience belong together: one without the other would give
    // levels for nothing or use up experience for none.
    DBComponent::Together([&] {
        Reach(reached);
        GameInfo::Change([=](GameInfoDto& game) { game.PassExp = exp; });
    });
}

}  // namespace

PassDto PassController::FindMemberPass() {
    ReachLevels();
    PassDto pass{.OrderType = GameInfo::Get().OrderType, .NowMemberExp = GameInfo::Get().PassExp};
    const SeasonPassRewards::Values free = SeasonPassRewards::Get(true), paid = SeasonPassRewards::Get(false);
    for (const DRSettingPass3& row : LevelTable().FindAll()) {
        PassLevelDto& level = pass.PassLevelDtos.emplace_back(PassLevelDto{&row});
        const std::string index = std::to_string(row.Index);
        // The free track decides what is reached; a row without an entry there keeps its flags
        // false.
        if (!free.contains(index)) continue;
        const auto bought = paid.find(index);
        level.FreeReviceType = free.at(index) == LevelTaken;
        level.PayReviceType = bought != paid.end() && bought->second == LevelTaken;
        level.CanReviceType = !level.FreeReviceType;
        level.CanPayReviceType = pass.OrderType && !level.PayReviceType;
        pass.NowIndex = std::max(pass.NowIndex, row.Index);
    }
    return pass;
}

bool PassController::HasReward() {
    return std::ranges::any_of(FindMemberPass().PassLevelDtos,
                               [](const PassLevelDto& level) { return level.CanReviceType || level.CanPayReviceType; });
}

engine::Task<bool> PassController::OrderPassLevel(int index) {
    const DRSettingPass3* row = LevelTable().FindOneByIndex(index);
    if (!row) co_return false;
    const AppMetricaDataDto from{"buy", "home_window", "battle_pass", "battle_pass", "material"};
    Payment paid = co_await Wallet::Pay(EnumMaterial::gem, row->Diamond, from);
    const std::string level = std::to_string(index);
    // Asked after the wait, during which waves may have reached the level; the payment then isn't
    // used.
    if (!paid || SeasonPassRewards::Get(true).contains(level)) co_return false;
    paid.Use([&] { Reach({{level, LevelReached}}); });
    co_return true;
}

std::optional<std::vector<RewardsDto>> PassController::ReviceRewardsDtos(int index, bool isFree) {
    const PassDto pass = FindMemberPass();
    const auto level =
        std::ranges::find(pass.PassLevelDtos, index, [](const PassLevelDto& each) { return each.Row->Index; });
    // An unknown index, an unreached level and a reward already taken end here, as does the paid
    // track while it isn't bought.
    if (level == pass.PassLevelDtos.end() || !(isFree ? level->CanReviceType : level->CanPayReviceType))
        return std::nullopt;
    Grant grant({.Action = "get",
                 .Screen = "home_window",
                 .Source = "battle_pass",
                 .ItemId = "battle_pass",
                 .Type = "material"},
                RewardUtil::GetUniqCode("PassController"));
    grant.Add(RewardUtil::Read(isFree ? level->Row->FreeReward : level->Row->PayReward));
    grant.With([=] { SeasonPassRewards::Update(isFree, std::to_string(index), LevelTaken); });
    std::vector<RewardsDto> given;
    DBComponent::Transaction([&] {
        // The receipt is opened ahead of Commit and read after it. What the paid track gave is
        // noted with the last order of the pass, within the same transaction.
        const Receipt receipt;
        given = grant.Commit();
        if (!isFree)
            OrderDataManager::AddGiven(OrderDataManager::IdOfLast(GetData<DataStore>().GetData(PassInStore)->ProductId),
                                       receipt.Given());
    });
    return given;
}

void PassController::ForgetPaidRewards() {
    // Taken levels go back to reached, so they can be had again if the paid track is bought anew.
    // The free track keeps its marks.
    for (const auto& [index, state] : SeasonPassRewards::Get(false))
        if (state == LevelTaken) SeasonPassRewards::Update(false, index, LevelReached);
}

}  // namespace kelvrax
