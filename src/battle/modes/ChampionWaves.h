// The waves of a league battle, without end. What the server says of the group decides who comes, how many, and how
// strong they are by then.
#pragma once

#include "net/ChampionConfig.h"

namespace kelvrax {

class ChampionWaves {
public:
    explicit ChampionWaves(std::shared_ptr<const ChampionGameConfigDto> config);

    RankEnum Rank() const { return rank_; }
    StageEnum StageOf(int waveIndex) const;
    std::vector<EnemySpawnTimeData> CoverData(int waveIndex) const;  // in a new order each time
    const ChampionGameConfigDto& Config() const { return *config_; }

private:
    // The first entry for each counts.
    const MonsterSpawnConfigurationDto* GetMonsterSpawnConfiguration(StageEnum stage) const;
    int GetEnemyId(MonsterCategory category) const;  // -1: the server names none
    std::optional<EnemyLevelData> CoverDrEnemyLevel(MonsterCategory category, int waveIndex) const;

    std::shared_ptr<const ChampionGameConfigDto> config_;
    RankEnum rank_ = RankEnum::Bronze;
};

}  // namespace kelvrax
