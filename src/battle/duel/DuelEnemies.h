// Who comes to both sides of a duel, wave after wave: the server's patterns take turns, and with each wave all grow.
#pragma once

#include <deque>

#include "net/DuelRecords.h"

namespace kelvrax {

class DuelEnemies {
public:
    explicit DuelEnemies(const DuelConfig& config) : config_(config) {}

    std::deque<EnemyElement> Wave(int index) const;  // in the order in which they come, with their moments
    float Seconds(int index) const;                  // until the next one may begin

    // Somebody who goes over, so many steps stronger; false: nobody knows what it would be like.
    bool Grow(EnemyElement& enemy, int steps) const;
    bool IsImmuneElite(const EnemyElement& enemy) const;

private:
    const MonsterSpawnConfig* Pattern(int index) const;
    std::optional<EnemySpawnTimeData> Spawn(int index, const MonsterCategoryAttributeDto& kind) const;

    const DuelConfig& config_;
};

}  // namespace kelvrax
