/*
 * Creates an enemy in its caller's wave, with the numbers of its own kind at the caller's level if
 * the table has them, else with the caller's numbers adjusted.
 */
#include "battle/enemies/Bring.h"

#include "battle/enemies/EntityEnemy.h"
#include "battle/waves/WaveEnemyControl.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/enemies/DataEnemyLevel.h"

namespace kelvrax {

EntityEnemy* Bring(EntityEnemy& caller, int enemyId, engine::Vec3 place, Brought how) {
    const DREnemyLevel& own = caller.Element().Spawn.Level.DrEnemyLevel;
    const EnemyData* kind = GetData<DataEnemy>().GetEnemyData(enemyId);
    // Level ids go by thousands per kind: a caller of kind 12 with row 12005 that brings kind 15
    // asks for 12005 + 3 * 1000 = 15005.
    auto level = GetData<DataEnemyLevel>().GetEnemyLevelData(own.Id + (enemyId - own.EnemyId) * 1000);
    if (!level) {  // it lives on its caller's numbers, but strikes from where its kind does
        level = caller.Element().Spawn.Level;
        const auto usual = GetData<DataEnemyLevel>().GetEnemyLevelData(enemyId * 1000 + 1);
        if (usual) level->DrEnemyLevel.AttackRange = usual->DrEnemyLevel.AttackRange;
        const auto callers = GetData<DataEnemyLevel>().GetEnemyLevelData(caller.EnemyId() * 1000 + 1);
        if (usual && callers && caller.IsBoss()) {  // who calls many: they are as much weaker as in chapters
            // The first rows of both kinds set the ratio: with 200 health against a boss's 1000,
            // the new one gets a fifth of what the boss has now.
            level->DrEnemyLevel.Hp *= usual->Hp() / callers->Hp();
            level->DrEnemyLevel.Attack *= usual->DrEnemyLevel.Attack / callers->DrEnemyLevel.Attack;
        }
    }
    // Null for an unknown kind or a caller without a wave, so callers have to check.
    if (!kind || !caller.Wave()) return nullptr;
    EnemyElement called = EnemyElement::Create(EnemySpawnTimeData(*level), kind);
    called.IsHideDropCoin = called.IsSacrificeRevive = how == Brought::Raised;
    return caller.Wave()->CreateEnemy(std::move(called), place, &caller);
}

}  // namespace kelvrax
