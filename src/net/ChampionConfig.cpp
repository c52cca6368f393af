/*
 * Works out how many enemies a wave brings and splits them by category. The total grows in steps
 * with the wave index; infantry takes what the other shares leave, and a boss comes on top.
 */
#include "net/ChampionConfig.h"

namespace kelvrax {

int MonsterSpawnConfigurationDto::GetMonsterTotalCount(int waveIndex) const {
    // With an interval of 5, waves 0 to 4 add nothing and wave 5 adds the first increase.
    const int steps = IntervalToIncreaseEnemies == 0 ? 0 : waveIndex / IntervalToIncreaseEnemies;
    return TotalEnemies + steps * IncreaseEnemyCount;
}

std::map<MonsterCategory, int> MonsterSpawnConfigurationDto::GetMonsterCategoryCount(int waveIndex) const {
    std::map<MonsterCategory, int> counts;
    for (const rec::Enumerator& category : rec::TypeOf<kelvrax::MonsterCategory>().enumerators)
        counts[static_cast<MonsterCategory>(category.value)] = 0;
    const int total = GetMonsterTotalCount(waveIndex);
    int rest = total;
    for (const auto& [category, share] : EnemyDistribution) {
        if (category == MonsterCategory::Infantry || category == MonsterCategory::Boss) continue;
        // Fractions are dropped: 0.25 of 10 gives 2, which leaves 8 to infantry.
        counts[category] = static_cast<int>(share * static_cast<float>(total));
        rest -= counts[category];
    }
    counts[MonsterCategory::Infantry] = rest;
    counts[MonsterCategory::Boss] = StageEnum == StageEnum::Boss ? 1 : 0;
    return counts;
}

}  // namespace kelvrax
