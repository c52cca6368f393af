/*
 * Turns the loot of a battle into an ordered list of rewards, and cuts loot to the daily limits.
 * ToRewards only reads the loot, while CutToDailyLimits changes it in place, asking
 * GetUpdateCanGrantCount with the keys that DropKey builds. Since asking also counts, loot should
 * be cut once, and before it is listed.
 */
#include "battle/results/BattleLoot.h"

#include <algorithm>
#include <tuple>

#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/rewards/RewardKind.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/enemies/DataEnemyDropItem.h"
#include "data/tables/equipment/DataSettingEquip.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

constexpr int RefiningStone = 5005;

// Orders pieces by set, then part, then id. A piece whose equip isn't found takes 0 for set and
// part.
std::tuple<int, int, int> PlaceOf(const DRSettingEquipmentQuality* piece) {
    const DRSettingEquip* equip = GetData<DataSettingEquip>().FindEquipById(piece->EquipmentId);
    return {equip ? equip->EquipmentSetId : 0, equip ? equip->EquipmentPartId : 0, piece->Id};
}
RewardsDto Reward(const DRSettingEquipmentQuality& piece) {
    RewardsDto reward;
    reward.PropCode = std::to_string(piece.Id);
    reward.PropCategory = "Equip";
    reward.Num = 1;
    RewardKind::Of(reward).Complete(reward);
    return reward;
}

}  // namespace

std::vector<RewardsDto> ToRewards(const BattleRewardItem& won) {
    std::vector<RewardsDto> rewards;
    for (const auto& [material, count] : won.Materials)
        rewards.push_back(RewardUtil::GetMaterialReward(material, count));
    // Sorted before the coins are put in front, so gold stays first whatever the order of
    // materials.
    RewardUtil::Sort(rewards);
    if (won.CoinNum > 0)
        rewards.insert(rewards.begin(), RewardUtil::GetMaterialReward(EnumMaterial::gold, won.CoinNum));
    auto pieces = won.Equips;
    std::ranges::stable_sort(pieces, {}, PlaceOf);
    for (const DRSettingEquipmentQuality* piece : pieces) rewards.push_back(Reward(*piece));
    return rewards;
}

// A key without a limit passes whole. Only auto-battles log it, and not for the keys listed here.
int GetUpdateCanGrantCount(const std::string& itemKey, int count, MaterialDailyLimitSource source) {
    constexpr std::string_view NoLimitedItems[] = {"m-2001", "m-2002", "m-2003", "m-2004", "m-4003"};
    if (GetData<DataEnemyDropItem>().GetDropLimit(itemKey))
        return MaterialDropDailyLimitHelper::GetGrantableCount(itemKey, count, source);
    if (source == MaterialDailyLimitSource::AutoBattle && !std::ranges::count(NoLimitedItems, itemKey))
        engine::Log::Warning("Drop limit for {} is not set.", itemKey);
    return count;
}
std::string DropKey(int material) {
    return fmt::format("m-{}", material);
}
// Pieces with the same quality share a key, apart from those with a SuperLevel: quality value 4
// gives "e-4", or "e-s4" from SuperLevel 1 on. An unknown quality name counts as 0.
std::string DropKey(const DRSettingEquipmentQuality& piece) {
    const auto quality = rec::FromName<EquipmentQualityEnum>(piece.EquipmentQuality);
    return fmt::format("e-{}{}", piece.SuperLevel >= 1 ? "s" : "", quality ? static_cast<int>(*quality) : 0);
}

void CutToDailyLimits(BattleRewardItem& won) {
    constexpr auto Source = MaterialDailyLimitSource::AutoBattle;
    for (auto& [material, count] : won.Materials) count = GetUpdateCanGrantCount(DropKey(material), count, Source);
    // Has to follow the cut: what is left has a count of at least 1, and the stones below are
    // counted as granted, not as won.
    std::erase_if(won.Materials, [](const auto& item) { return item.second < 1; });
    if (const auto stones = won.Materials.find(RefiningStone); stones != won.Materials.end())
        GameInfo::Change(
            [&](GameInfoDto& game) { game.WorldGameEnemyMaterialRefinedStoneDropCount += stones->second; });
    // Pieces are counted by key first, so that each limit is asked once for the whole number.
    std::map<std::string, int> left;  // of each quality
    for (const DRSettingEquipmentQuality* piece : won.Equips) ++left[DropKey(*piece)];
    for (auto& [key, count] : left) count = GetUpdateCanGrantCount(key, count, Source);
    // Each piece uses up one of its key's grants: of three with 2 granted, two stay and the third
    // goes.
    std::erase_if(won.Equips, [&](const DRSettingEquipmentQuality* piece) { return left[DropKey(*piece)]-- < 1; });
}

}  // namespace kelvrax
