/*
 * Reckons what a world brings without its being played. The constructor walks through the spawns
 * of every wave; Meet adds the drops of each and counts enemies and bosses. Extra gold and income
 * follow once at the end, because Earn needs the finished counts.
 */
#include "battle/results/BattleRewardCalculator.h"

#include "battle/records/EnemyDrops.h"
#include "battle/talents/CombatRolls.h"
#include "battle/talents/TeamFortress.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/store/AutoBattleCards.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/enemies/DataEnemySpawnTime.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "data/tables/worlds/DataWorldLevel.h"

namespace kelvrax {
namespace {

constexpr int KillsForGold = 100;

// Without an equipped slime there is no income. The team consists of that slime alone and is built
// from the same id, which the lookup below relies on.
IncomeAttribute IncomeOfPlayer() {
    const TowerDataDto* slime = MemberDataManager::GetEquipSlime();
    if (!slime) return {};
    const TeamFortress team({Loadout::OfPlayer(slime->TowerId)}, TeamFortress::LayersIn(GameMode::Normal));
    return FindIncomeAttribute(*team.GetMemberFortressDtoByTowerId(slime->TowerId), true);
}

}  // namespace

BattleRewardCalculator::BattleRewardCalculator(const DropRates& rates, int worldId)
    : rates_(rates), more_(AutoBattleCardDataManager::GetDropMultiple()) {
    const auto& waves = GetData<DataWorldLevel>().getWorldLevelByWorldId(worldId);
    for (const DRWorldLevel* wave : waves)
        for (const EnemySpawnTimeData& spawn : GetData<DataEnemySpawnTime>().getEnemySpawnTimeDataByLevelId(wave->Id))
            Meet(spawn);
    // The extra gold loses its fraction once, for the whole world: ten enemies with 0.5 each bring
    // 5, where cutting each would bring none.
    rewards_.CoinNum += static_cast<std::int64_t>(moreGold_);
    Earn(IncomeOfPlayer(), static_cast<int>(waves.size()));
}

void BattleRewardCalculator::Meet(const EnemySpawnTimeData& spawn) {
    const EnemyElement enemy{.Spawn = spawn,
                             .Enemy = GetData<DataEnemy>().GetEnemyData(spawn.Level.DrEnemyLevel.EnemyId)};
    // A spawn without an enemy row isn't counted for income, but its drops are still rolled below.
    if (enemy.Enemy) {
        ++all_;
        bosses_ += enemy.Enemy->IsBoss();
        // An elite that is also a boss counts as a boss only.
        elites_ += enemy.Enemy->EnemyType == "Elite" && !enemy.Enemy->IsBoss();
    }
    const int gold = EnemyDrops::GoldNum(enemy);
    rewards_.CoinNum += gold;
    moreGold_ += rates_.gold * static_cast<float>(gold);
    // A rate is a share on top, and the card's multiple applies to the whole: 0.5 with a multiple
    // of 2 gives 3.
    for (const DropItem& item : EnemyDrops::RandomMaterials(enemy, (rates_.materials + 1) * more_))
        rewards_.Materials[item.Id] += item.Count;
    std::vector<DropItem> equips = EnemyDrops::RandomSetEquips(enemy, (rates_.equipment + 1) * more_);
    // The second roll is made only if the first gave nothing, so an enemy's pieces come from one
    // of the two.
    if (equips.empty()) equips = EnemyDrops::RandomDropEquips(enemy, (rates_.equipment + 1) * more_);
    for (const DropItem& item : equips)
        if (const auto* piece = GetData<DataSettingEquipmentQuality>().FindDtoById(item.Id))
            rewards_.Equips.push_back(piece);
}

// As in battles: with each wave, each hundred enemies and each boss.
void BattleRewardCalculator::Earn(const IncomeAttribute& income, int waves) {
    // The bonus loses its fraction before it is multiplied: 2.5 over 10 waves brings 20.
    rewards_.CoinNum += static_cast<std::int64_t>(income.goldBonuseachWave) * waves;
    // Only full hundreds pay: 250 enemies count as 2.
    rewards_.CoinNum += static_cast<std::int64_t>(income.goldBonuseach100kills * (all_ / KillsForGold));
    // Here the fraction goes after multiplying: 2.5 for each of 3 bosses brings 7.
    rewards_.CoinNum += static_cast<std::int64_t>(income.goldBonusafterBossKilled * bosses_);
}

}  // namespace kelvrax
