/*
 * Works out what a task pays and how well it goes. Of() reads the task's base rewards, raises them
 * by the share of its slimes and puts the extra of a great or super success in a list of its own.
 * ExpeditionChances turns the levels of a team into chances and draws the result. The same
 * functions serve the forms, so what they show before leaving matches what is paid.
 */
#include "town/expedition/ExpeditionRewards.h"

#include <cmath>

#include "data/EnumMaterial.h"
#include "data/player/FixedRandom.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/heroes/DataTower.h"
#include "town/errands/Errands.h"

namespace kelvrax {
namespace {

// Rounded up, so any share above 0 adds at least 1: 0.05 of 10 is 0.5 and gives 1.
std::int64_t Share(const RewardsDto& reward, float share) {
    return static_cast<std::int64_t>(std::ceil(share * static_cast<float>(reward.GetCount())));
}

}  // namespace

// The share by rarity plus 0.02 for each star: an S slime with 3 stars gives 0.1 + 0.06 = 0.16.
// Other rarities give 0, and a slime that the player doesn't have counts as one without stars.
float ExpeditionRewards::GetSlimeExpeditionTaskRewardAddPer(int towerId) {
    static constexpr std::pair<std::string_view, float> rarities[] = {
        {"A", 0.05f}, {"S", 0.1f}, {"SS", 0.2f}, {"SSS", 0.3f}};
    const TowerData* tower = GetData<DataTower>().GetTowerData(towerId);
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(towerId);
    float share = 0;
    for (const auto& [rarity, more] : rarities)
        if (tower && tower->RarityLevel == rarity) share = more;
    return share + 0.02f * static_cast<float>(slime ? slime->Stars() : 0);
}

// The shares are added up before they are applied, so each reward is rounded once and not once for
// each slime.
float ExpeditionRewards::GetSlimeRewardsXishu(const std::vector<int>& slimes) {
    float share = 0;
    for (const int slime : slimes) share += GetSlimeExpeditionTaskRewardAddPer(slime);
    return share;
}

float ExpeditionRewards::GetSuccessTypeRewardsXishu(int successType) {
    if (successType == SlimeExpeditionTaskDto::Super) return 1.4f;
    return successType == SlimeExpeditionTaskDto::Great ? 0.5f : 0;
}

std::int64_t ExpeditionRewards::Raised(const RewardsDto& reward, float share) {
    return reward.GetCount() + (reward.Id() == EnumMaterial::ExpeditionMap ? 0 : Share(reward, share));
}

ExpeditionRewards ExpeditionRewards::Of(const SlimeExpeditionTaskDto& task) {
    const float bySuccess = GetSuccessTypeRewardsXishu(task.SuccessType);
    const float bySlimes = GetSlimeRewardsXishu(ReadIds(task.SelectedSlimes));
    ExpeditionRewards brought{RewardUtil::Read(task.Rewards), {}};
    for (RewardsDto& reward : brought.rewards) {
        if (bySuccess > 0 && reward.Id() != EnumMaterial::ExpeditionMap) {
            // Taken from the base count, so this has to come before the reward is raised below.
            // For 10 of something, a great success and slimes worth 0.21, the bonus is 5 and the
            // reward becomes 10 + 3 = 13.
            RewardsDto& more = brought.bonus.emplace_back(reward);
            more.SetCount(Share(reward, bySuccess));
            more.BonusReward = true;
        }
        reward.SetCount(Raised(reward, bySlimes));
    }
    return brought;
}

std::vector<RewardsDto> ExpeditionRewards::All() const {
    std::vector<RewardsDto> all = rewards;
    std::ranges::copy(bonus, std::back_inserter(all));
    return all;
}

// Each level adds 0.0002 to great and 0.0001 to super. A team with 150 levels in all has 0.18 and
// 0.065. Slimes that the player doesn't have add nothing.
ExpeditionChances ExpeditionChances::GetTaskSuccessPer(const std::vector<int>& slimes) {
    int levels = 0;
    for (const int id : slimes)
        if (const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(id)) levels += slime->CurrentLevel;
    return {0.15f + 0.0002f * static_cast<float>(levels), 0.05f + 0.0001f * static_cast<float>(levels)};
}

int ExpeditionChances::GetTaskSuccessType(const std::vector<int>& slimes) {
    const ExpeditionChances chances = GetTaskSuccessPer(slimes);
    const auto drawn = static_cast<float>(FixedRandom::Take("slimeExpedition.taskSuccessType").Next(10000));
    // One draw decides both: super takes the lowest numbers and great those just above. With
    // chances of 0.065 and 0.18, about the first 650 of 10000 are super, the next 1800 great and
    // the rest good.
    if (chances.super * 10000 > drawn) return SlimeExpeditionTaskDto::Super;
    return (chances.super + chances.great) * 10000 > drawn ? SlimeExpeditionTaskDto::Great
                                                           : SlimeExpeditionTaskDto::Good;
}

}  // namespace kelvrax
