/*
 * Turns reached waves into entries of the enemy library. UnlockReached goes through the unlocked
 * worlds and hands their waves to UnlockEnemy, which adds the entries that the player lacks. The
 * start step runs this once, while MemberEnemyUnLock is still 0.
 */
#include "data/player/LibraryService.h"

#include "data/player/GameInfo.h"
#include "data/player/MemberEnemyUnlockedDto.h"
#include "data/player/Worlds.h"
#include "data/tables/enemies/DataEnemyLibrary.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

// The library came later than the first waves.
const StartStep met(StartTurn::Member, "the enemy library", [] {
    if (GameInfo::Get().MemberEnemyUnLock != 0) return;
    DBComponent::Together([] {
        LibraryService::UnlockReached();
        // Comes last, so that when the unlocking throws, the flag stays 0 and the next start tries
        // again.
        GameInfo::Change([](GameInfoDto& game) { game.MemberEnemyUnLock = 1; });
    });
});

}  // namespace

void LibraryService::UnlockReached() {
    for (const auto& [id, world] : Collection<GameWorldDto>::All()) {
        if (!world.UnLocket) continue;
        for (const DRWorldLevel* wave :
             GetData<DataWorldLevel>().getWorldLevelByCondition(world.WorldId, world.MaxWave))
            UnlockEnemy(wave->Id);
    }
}

void LibraryService::UnlockEnemy(int worldLevelId) {
    // The empty change still makes a record, with Status 1, which HasLibrary takes for new.
    for (const DREnemyLibrary* entry : GetData<DataEnemyLibrary>().GetDataByEntityId(worldLevelId))
        if (!UnlockedEnemies::Has(entry->Id)) UnlockedEnemies::Change(entry->Id, [](MemberEnemyUnlockedDto&) {});
}

}  // namespace kelvrax
