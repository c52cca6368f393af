/*
 * Joins the enemy table with the player's records into the ordered list that the screens use, and
 * changes those records. Being seen and being paid are kept apart in Status and ReviceType.
 */
#include "home/library/LibraryController.h"

#include "data/player/MemberEnemyUnlockedDto.h"
#include "data/player/rewards/Grant.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/enemies/DataEnemyLibrary.h"

namespace kelvrax {

std::vector<LibraryDto> LibraryController::FindMemberLibraryDto() {
    std::vector<LibraryDto> entries;
    for (const DREnemyLibrary& row : GetData<DataEnemyLibrary>().GetAllData()) {
        LibraryDto entry{.Row = &row};
        // Without a row in the enemy table the quality stays "Ordinary".
        if (const EnemyData* enemy = GetData<DataEnemy>().GetEnemyData(row.EnemyId)) entry.quality = enemy->EnemyType;
        if (const MemberEnemyUnlockedDto* met = UnlockedEnemies::Get(row.Id)) {
            entry.status = met->Status;
            entry.reviceType = met->ReviceType;
        }
        entries.push_back(std::move(entry));
    }
    std::ranges::sort(entries, {}, [](const LibraryDto& entry) {
        // False sorts before true, so the met come first; within each group the wave decides, then
        // the id.
        return std::tuple(!entry.Met(), entry.Row->WaveSequence, entry.Row->Id);
    });
    // Numbered only after sorting, since LibraryDetail uses the number as an index into this list.
    for (int place = 0; LibraryDto & entry : entries) entry.sequence = place++;
    return entries;
}

void LibraryController::updateMemberEnemyUnlockStatus(int libraryId) {
    // Only a new enemy becomes seen; one without a record gets none by this.
    if (UnlockedEnemies::Find(libraryId).Status == 1 && UnlockedEnemies::Has(libraryId))
        UnlockedEnemies::Change(libraryId, [](MemberEnemyUnlockedDto& met) { met.Status = 2; });
}

std::vector<RewardsDto> LibraryController::ReviceReward(int libraryId) {
    const MemberEnemyUnlockedDto* met = UnlockedEnemies::Get(libraryId);
    if (!met || met->ReviceType != 0) return {};
    Grant grant({"get", "home_window", "library", "Gem", "material"});
    grant.Add(EnumMaterial::gem, Gems);
    grant.With([libraryId] {
        UnlockedEnemies::Change(libraryId, [](MemberEnemyUnlockedDto& taken) {
            // Taking the reward also counts as having looked, and the change of ReviceType makes a
            // second call return nothing.
            taken.Status = 2;
            taken.ReviceType = 1;
        });
    });
    return grant.Commit();
}

bool LibraryController::HasLibrary() {
    return MemberDataManager::HasLibrary();
}

}  // namespace kelvrax
