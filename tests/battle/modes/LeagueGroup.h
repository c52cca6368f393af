// What the server would send of a league group: three kinds of enemies, thirty in a wave, a boss with each tenth.
#pragma once

#include "net/ChampionConfig.h"

// Builds a new configuration on each call, so a test may change its own without touching those of
// others. The lists agree with each other: the three kinds that have an id also have attributes
// and growth, and a test that takes one out sees what ChampionWaves does without it.
inline kelvrax::ChampionGameConfigDto LeagueGroup() {
    using namespace kelvrax;
    const auto kind = [](MonsterCategory category) {
        // The rank is text, in small letters here, and is read as Gold. Tests change it in the
        // first entry of enemyBaseConfig.
        MonsterBaseAttributeConfigurationDto made{.RankEnum = "gold", .MonsterCategory = category};
        const auto set = [&made](AttributeGroup group, float value) {
            made.MonsterAttirbute.groups[static_cast<int>(group)] = {value, 0, 0, value};
        };
        set(AttributeGroup::CoinDrop, 5);
        set(AttributeGroup::Hp, 50);
        set(AttributeGroup::MoveSpeed, 5);
        return made;
    };
    const auto growth = [](MonsterCategory category) {  // none
        MonsterGrowthAttirbuteConfigurationDto made{.MonsterCategory = category};
        // Fills all groups, not just the three that kind() sets, so that no attribute is left
        // without a growth.
        made.MonsterAttirbute.groups.fill({1, 1, 1, 1});
        return made;
    };
    // Thirty enemies, of whom 30 * 0.5 = 15 are archers; no other kind is given a share. The boss
    // isn't among the thirty.
    const auto rules = [](StageEnum stage, int interval) {
        return MonsterSpawnConfigurationDto{.StageEnum = stage,
                                            .AppearingInterval = interval,
                                            .BaseLevelTime = 15000,
                                            .TotalEnemies = 30,
                                            .EnemyDistribution = {{MonsterCategory::Archer, 0.5f}}};
    };
    // An interval of 0 marks the stage for waves that neither 5 nor 10 claims. Every tenth wave
    // fits both, and there the boss's rules win.
    return {.enemyConfig = {{"Infantry", 101}, {"Archer", 102}, {"Boss", 106}},
            .enemyBaseConfig = {kind(MonsterCategory::Infantry), kind(MonsterCategory::Archer),
                                kind(MonsterCategory::Boss)},
            .enemyAdjustment = {growth(MonsterCategory::Infantry), growth(MonsterCategory::Archer),
                                growth(MonsterCategory::Boss)},
            .passConfig = {rules(StageEnum::Normal, 0), rules(StageEnum::Elite, 5), rules(StageEnum::Boss, 10)}};
}
