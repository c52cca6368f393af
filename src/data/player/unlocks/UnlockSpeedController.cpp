/*
 * Unlocks the faster game speed by the wave or world the player has reached. Both setters go
 * through Unlock, which stores the unlock and then fires GameSpeedEventArgs; the start step makes
 * up for an unlock that was never stored, and fires nothing.
 */
#include "data/player/unlocks/UnlockSpeedController.h"

#include "data/player/GameInfo.h"
#include "data/player/Worlds.h"
#include "data/player/boosts/Boosts.h"
#include "data/tables/unlocks/DataSettingUnlockSpeed.h"
#include "engine/app/Events.h"
#include "framework/StartStep.h"
#include "framework/events/BattleEvents.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

bool IsPast(int wave) {
    return wave > GetData<DataSettingUnlockSpeed>().GetDetail().Wave;
}

void Store() {
    if (GameInfo::Get().IsUnlockSpeed) return;
    StoreNowOrLater([] {
        GameInfo::Change([](GameInfoDto& game) {
            // The flag is tested again here because this may run later than the check above; a
            // second change then finds it set and leaves FreeSpeed3Count alone.
            if (!std::exchange(game.IsUnlockSpeed, true)) game.FreeSpeed3Count = 1;  // given once
        });
    });
}

bool Unlock() {
    Store();
    Fire(GameSpeedEventArgs{true});
    return true;
}

// The battle in which it would have been unlocked may have ended with the game.
const StartStep missed(StartTurn::Worlds, "the unlock of the faster speed", [] {
    const int wave = GetData<DataSettingUnlockSpeed>().GetDetail().Wave;
    if (!GameInfo::Get().HaveGameplay5xSpeedGoods && MemberDataManager::GetGameWorldDto(1).MaxWave >= wave) Store();
});

}  // namespace

bool UnlockSpeedController::SetSpeedUnlock(int wave) {
    if (GameInfo::Get().HaveGameplay5xSpeedGoods) return false;  // nothing left to unlock
    // If the status is already true, nothing is stored or fired.
    return MemberDataManager::GetMemberUnlockSpeedStatus() || (IsPast(wave) && Unlock());
}

bool UnlockSpeedController::SetSpeedUnlockWorldId(int worldId) {
    // Worlds from 2 on need no wave. The earlier status isn't consulted, so each call that
    // succeeds fires the event again, while Store does nothing the second time.
    return (worldId >= 2 || IsPast(MemberDataManager::GetGameWorldDto(worldId).MaxWave)) && Unlock();
}

}  // namespace kelvrax
