/*
 * Decides which bosses are open, by comparing the player's furthest normal world and wave with the
 * row of each boss. Progress is one stored index, that of the last open boss; Unlock moves it up
 * and tells listeners, while DoCheckBossUnLockState just looks one step ahead.
 */
#include "data/player/boss/BossChallengeController.h"

#include "data/player/GameInfo.h"
#include "data/player/Worlds.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/unlocks/DataBossChallengeUnlockModel.h"
#include "engine/app/Events.h"
#include "framework/events/CountEvents.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

bool CanOpen(int index) {
    const auto* row = GetData<DataBossChallengeUnlockModel>().GetDRBossChallengeUnlockModelByBossId(
        BossChallengeController::First + index);
    const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode("Normal");
    // Pairs compare the world first and the wave only on a tie: for a row with world 5, wave 10,
    // world 6 wave 1 is enough and world 5 wave 9 is not.
    return row && furthest && BossChallengeController::IsReleased(index) &&
           std::pair(furthest->WorldId, furthest->MaxWave) >= std::pair(row->WorldId, row->Wave);
}

}  // namespace

int BossChallengeController::Unlocked() {
    return DailyEvent::Get().BossUnlockRecordMaxIndex;
}
bool BossChallengeController::IsReleased(int index) {
    return index < Giants - 1 || RestrictedModuleReleaseController::IsRelease("BossHizatris");
}
bool BossChallengeController::DoCheckBossUnLockState() {
    return Unlocked() + 1 < Giants && CanOpen(Unlocked() + 1);
}

std::vector<int> BossChallengeController::Unlock() {
    std::vector<int> opened;
    for (int index = Unlocked() + 1; index < Giants; ++index)
        if (CanOpen(index)) opened.push_back(index);
    if (opened.empty()) return opened;
    // The indices were gathered in rising order, so the last is the highest: from 1, with 2 and 3
    // ready, both are returned and 3 is stored.
    StoreToShow([last = opened.back()] {
        DailyEvent::Change([last](DailyEventDto& daily) { daily.BossUnlockRecordMaxIndex = last; });
    });
    engine::Fire(BossChallengeTicketsChangeArgs{});
    return opened;
}
// Takes a boss id such as 1'000'003, not an index: getChooseBossEnemyId returns this same field.
void BossChallengeController::Choose(int boss) {
    DailyEvent::Change([boss](DailyEventDto& daily) { daily.ChooseBossEnemyId = boss; });
    engine::Fire(BossChallengeTicketsChangeArgs{});
}

}  // namespace kelvrax
