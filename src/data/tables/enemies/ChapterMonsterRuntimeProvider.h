// Waves and enemy levels that a world brings packed into one row. A world is unpacked when somebody first asks for
// something of it. Cells that the server replaces in the tables of waves and levels are replaced here too.
#pragma once

#include <map>
#include <set>

#include "data/tables/TableOverrides.h"
#include "data/tables/rows/EnemyRows.h"

namespace kelvrax {

class ChapterMonsterRuntimeProvider {
public:
    void Reset(const std::vector<DRChapterMonsterRuntime>& worlds);

    // These throw when the world's data is damaged; it counts as never unpacked then.
    const std::vector<DREnemySpawnTime>& GetSpawnRows(int levelId);  // empty when it has none
    const DREnemyLevel* GetEnemyLevelData(int id);                   // null when there is none

private:
    struct Content {
        std::vector<DREnemySpawnTime> spawns;
        std::vector<DREnemyLevel> levels;
    };
    static Content Unpack(const DRChapterMonsterRuntime& world);
    void Load(int worldId);

    std::map<int, const DRChapterMonsterRuntime*> worlds_;
    std::map<int, int> worldOfWave_, worldOfLevel_;
    std::set<int> loaded_;
    std::map<int, std::vector<DREnemySpawnTime>> spawns_;  // by wave
    std::map<int, DREnemyLevel> levels_;
};

}  // namespace kelvrax
