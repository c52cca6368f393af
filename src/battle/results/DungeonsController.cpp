/*
 * Works out what a dungeon may give, draws what it does give and hands it out.
 * GetDungeonDifficultyRewards builds the list of chances from the table rows, Draw rolls for each
 * win, and Give applies the daily limits and passes the rest on. Win and Sweep put this together
 * with the attempts and the quests. The singleton also remembers which dungeon to show next and
 * which page follows a battle.
 */
#include "battle/results/DungeonsController.h"

#include <algorithm>

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/FixedRandom.h"
#include "data/player/dungeons/DungeonsManager.h"
#include "data/player/materials/MaterialDropDailyLimitHelper.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/tasks/Deeds.h"
#include "data/tables/worlds/DataSettingFbm.h"
#include "engine/app/Events.h"
#include "engine/base/TextParts.h"
#include "framework/StartStep.h"
#include "framework/events/NavigationEvents.h"
#include "net/RankApi.h"
#include "ui/CATransition.h"

namespace kelvrax {
namespace {

// An old version counted more than there is. The ranking has to hear of it; until it has, each start tells it again.
engine::Task<> CheckFbmData() {
    constexpr int Most = 180;
    const MemberDungeonInfo lair = MemberDungeons::Find(DragonLairId);
    // Nothing to do without an entry for this dungeon, or once ResetErrorNum says that the matter
    // is settled.
    if (lair.DungeonId == 0 || lair.ResetErrorNum != 0) co_return;
    if (lair.MaxPassDifficulty >= Most) {  // capped before, it still has to be told
        MemberDungeons::Change(DragonLairId, [](MemberDungeonInfo& capped) { capped.MaxPassDifficulty = Most; });
        const DungeonRankAsk ask{Most, CurrentUserInfoManager::Instance().Channel};
        const auto answer = co_await ResetErrorDungeonsRankData(ask);
        // ResetErrorNum is still 0 here, while the difficulty is already capped. The next start
        // therefore finds exactly 180, which the comparison above includes.
        if (!answer) co_return;
    }
    // Records below 180 come here directly and are marked without asking the ranking.
    MemberDungeons::Change(DragonLairId, [](MemberDungeonInfo& told) { told.ResetErrorNum = 1; });
}
const StartStep difficulty(StartTurn::Loads, "the difficulty of the first dungeon", CheckFbmData);

enum RewardPoint { EachWin = 1, FirstWin = 2 };

// Only full intervals count: from 10 on in intervals of 5, difficulty 22 makes 2 steps. An
// interval of 0 means no growth and must not reach the division.
int StepsOf(const DRSettingFbmBonus& row, int difficulty) {
    return row.DifficultyInterval == 0 ? 0 : (difficulty - row.StartDifficulty) / row.DifficultyInterval;
}

// What is uncertain is drawn anew for each win, in an order that is fixed for each player.
int Hits(const RewardsDto& reward, int difficulty, int wins) {
    constexpr int Days = 7;
    // A certain reward hits with every win and takes no number from the player's sequence.
    if (DungeonsController::NearToOne(reward.Prob)) return wins;
    auto chance = FixedRandom::Take(fmt::format("fbm.b.{}.{}", difficulty, reward.PropCode), wins, Days);
    int hits = 0;
    // Each win adds 1 or 0. With a chance of 0.25, the numbers 0.1, 0.6 and 0.25 make two hits.
    for (int i = 0; i < wins; ++i) hits += chance.NextDouble() <= reward.Prob;
    return hits;
}
std::vector<RewardsDto> Draw(int dungeonId, int difficulty, int wins) {
    std::vector<RewardsDto> drawn;
    for (const RewardsDto& reward : DungeonsController::GetDungeonDifficultyRewards(dungeonId, difficulty)) {
        const int hits = Hits(reward, difficulty, wins);
        if (hits == 0) continue;
        // Several rows may give the same thing; their counts are summed into one entry. A reward
        // of 5 with three hits adds 15.
        const auto known = std::ranges::find(drawn, reward.PropCode, &RewardsDto::PropCode);
        if (known != drawn.end())
            known->SetCount(known->GetCount() + reward.GetCount() * hits);
        else
            drawn.emplace_back(reward).SetCount(reward.GetCount() * hits);
    }
    return drawn;
}

std::vector<RewardsDto> Give(int dungeonId, int difficulty, const char* how, int wins) {
    std::vector<RewardsDto> rewards = Draw(dungeonId, difficulty, wins);
    // The limits are applied to the summed counts, before anything is handed out, so the returned
    // list is what he really gets.
    MaterialDropDailyLimitHelper::ApplyDailyMaterialLimitsToRewards(rewards, MaterialDailyLimitSource::Dungeon);
    const AppMetricaDataDto from{"get", "dungeons_window", "dungeons_battle", fmt::format("dungeons_battle_{}", how),
                                 "material"};
    const std::string code =
        fmt::format("{}.{}.{}.{}", RewardUtil::GetUniqCode("dungeon.reward.claim.c"), dungeonId, difficulty, how);
    return RewardUtil::ReviceReward(std::move(rewards), from, code);
}

void CountForQuests(int wins) {
    // Win and Sweep call this inside their transaction; the quests hear of it only after the
    // commit.
    DBComponent::AfterCommit([wins] { Did(Deed::Dungeon, wins); });
}

}  // namespace

std::vector<RewardsDto> DungeonsController::ParseRewards(const DRSettingFbmBonus& row, int difficulty) {
    const int steps = StepsOf(row, difficulty);
    std::vector<RewardsDto> rewards = RewardUtil::Read(row.RewardsBase);
    for (RewardsDto& reward : rewards)
        reward.Prob = row.RewardChance + row.RewardChanceGrowth * static_cast<float>(steps);
    // Without growth the counts stay as in RewardsBase, and RewardsMax is not looked at. The
    // chance has been raised already, as it grows separately.
    if (steps <= 0 || row.RewardsGrowth <= 0) return rewards;
    const float factor = row.RewardsGrowth * static_cast<float>(steps) + 1;
    // The small addition keeps a product that falls just short of a whole number from losing one
    // when it is cut. A growth of 0.1 over 3 steps makes 10 into 13, not 12.
    for (RewardsDto& reward : rewards)
        reward.SetCount(static_cast<int>(factor * static_cast<float>(reward.Num) + 0.01f));
    if (engine::Trimmed(row.RewardsMax).empty()) return rewards;
    // A cap holds only for a reward of the same category and code; others keep their grown count.
    for (const RewardsDto& most : RewardUtil::Read(row.RewardsMax))
        for (RewardsDto& reward : rewards)
            if (reward.PropCategory == most.PropCategory && reward.PropCode == most.PropCode && reward.Num > most.Num)
                reward.SetCount(most.Num);
    return rewards;
}

std::vector<RewardsDto> DungeonsController::GetDungeonDifficultyRewards(int dungeonId, int difficulty) {
    // Once this difficulty has been passed, the rows for the first win drop out of the preview and
    // of the drawing alike.
    const bool passed = MemberDungeons::Find(dungeonId).MaxPassDifficulty >= difficulty;
    std::vector<RewardsDto> all;
    for (const DRSettingFbmBonus* row : GetData<DataSettingFbm>().GetBonus(dungeonId, difficulty)) {
        if (row->RewardPoint != EachWin && (row->RewardPoint != FirstWin || passed)) continue;
        for (RewardsDto& reward : ParseRewards(*row, difficulty))
            if (MaterialDropDailyLimitHelper::ShouldShowRewardPreviewByAcquireLimit(reward.PropCode))
                all.push_back(std::move(reward));
    }
    // A SequenceNumber of 0 is sorted as 1000. The sort is stable, so equal numbers keep the order
    // of the table.
    std::ranges::stable_sort(all, {}, [](const RewardsDto& reward) {
        constexpr int Last = 1000;
        return reward.SequenceNumber == 0 ? Last : reward.SequenceNumber;
    });
    return all;
}

// The rewards are drawn first: with the difficulty recorded, those of the first win would be gone.
std::vector<RewardsDto> DungeonsController::Win(int dungeonId, int difficulty) {
    std::vector<RewardsDto> given;
    DBComponent::Together([&] {
        given = Give(dungeonId, difficulty, "regular", 1);
        DungeonsManager::PayBattle(dungeonId);
        CountForQuests(1);
        if (DungeonsManager::RecordWin(dungeonId, difficulty)) Instance().RefreshJoinDungeonInfo(dungeonId, difficulty);
    });
    return given;
}
std::vector<RewardsDto> DungeonsController::Sweep(int dungeonId, int difficulty, int sweepCount) {
    std::vector<RewardsDto> given;
    // Asking for more than is left today gives nothing at all, rather than as many as remain.
    if (sweepCount < 1 || DungeonsManager::Today(dungeonId).left < sweepCount) return given;
    DBComponent::Transaction([&] {
        // Unlike Win, a sweep records no difficulty and leaves the remembered dungeon as it is.
        DungeonsManager::ReduceChallengeNum(dungeonId, sweepCount);
        given = Give(dungeonId, difficulty, "sweep", sweepCount);
        CountForQuests(sweepCount);
    });
    return given;
}

void DungeonsController::RefreshJoinDungeonInfo(int dungeonId, int difficulty) {
    const SettingDungeonsDto* dungeon = GetData<DataSettingDungeons>().GetSettingById(dungeonId);
    const int highest = dungeon ? dungeon->HighestDifficulty() : 0;
    // With a highest of 20, winning 19 moves on to 20, while winning 20 changes nothing. If the
    // highest is unknown it is 0 and sets no limit.
    if (highest == 0 || difficulty < highest) SetLastJoinDungeonInfo(dungeonId, difficulty + 1);
}

void DungeonsController::HandleToHomeNode() const {
    // The default page serves the dungeons, and also any number that HomeNode doesn't name; these
    // get the second page below.
    QuestGoToPagesEventArgs page{.PageType = "DailyEvent", .OnComplete = [] { CATransition::Hide(); }};
    if (toHomeNode_ == Equip)
        page.PageType = "Equip";
    else if (toHomeNode_ == Talents)
        page.PageType = "Talents";
    else
        page.SecondPageType = EnumSecondPageType::Dungeon;
    engine::Fire(page);
}

}  // namespace kelvrax
