/*
 * Keeps the player's progress through the worlds: battles begun, waves reached, worlds opened,
 * wins, and what follows from a defeat. CountBattle stores at once, since its result is needed
 * right away, while most other writes go through StoreNowOrLater and may take effect later. Their
 * closures therefore carry copied values and read stored state only when they run. WaveWon and
 * Lost share the best wave between them: which one records it depends on whether the player is
 * still a newcomer.
 */
#include "battle/results/ChapterRecords.h"

#include <algorithm>
#include <array>

#include "data/EnumMaterial.h"
#include "data/TaskEnums.h"
#include "data/player/GameInfo.h"
#include "data/player/LibraryService.h"
#include "data/player/MemberCoins.h"
#include "data/player/Worlds.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/pass/BattlePass.h"
#include "data/player/profile/MemberService.h"
#include "data/player/relics/NatureGrimoire.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "data/tables/catalogue/DataGameConfig.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax::ChapterRecords {
namespace {

constexpr const char* PassModule = "9";

// Until there is more than battles, only a defeat tells how far the player has come.
bool IsNewcomer() {
    return MemberUnlockModelRecord::All().size() <= 1;
}

}  // namespace

int BestWave(int world) {
    return MemberDataManager::GetGameWorldDto(world).MaxWave;
}
int CountBattle(int world) {
    // Stays 0 if the transaction fails before its last step; the failure itself isn't passed on to
    // the caller.
    int battles = 0;
    DBComponent::DoSaveInTrans([&] {  // it begins in any case
        MemberDataManager::CheckWorldGameEnemyEquipsDropCountReSet();
        MemberInfo::Change([](MemberInfoDto& member) { ++member.GameCount; });
        GameInfo::Change([world](GameInfoDto& game) {
            game.LastWorldId = world;
            game.LastGameStartTime = ServerTimeComponent::GetServerTime();
        });
        battles = MemberDataManager::AddGameCount(world);
    });
    return battles;
}

// It opens pictures, the library, the pass.
void WaveWon(int world, int waveIndex) {
    StoreNowOrLater(
        [world, waveIndex, row = GetData<DataWorldLevel>().getWorldLevelByWorldId(world).at(waveIndex)->Id] {
            if (MemberUnlockModelRecord::Has(PassModule) && !GameInfo::Get().PassRemoteFlag)
                MemberDataManager::AddPassWave(1);
            MemberService::UnlockEnemyAvatar(row);
            LibraryService::UnlockEnemy(row);
            // The index starts at 0, so winning the wave at index 4 records 5 waves.
            if (!IsNewcomer()) Reach(world, waveIndex + 1);
        });
}

void Reach(int world, int wave) {
    StoreNowOrLater([world, wave] {
        // Compared when it is stored and not when it is called, so of several delayed calls the
        // highest wave remains, whatever their order.
        if (wave > BestWave(world)) MemberDataManager::SetMaxMave(world, wave);
    });
}
void Fought(const Loadout& loadout) {
    StoreNowOrLater([loadout] { NatureGrimoire::TryIncreaseBattleCount(loadout); });
}

// The next world is the one with the following id, provided it has the same mode and may be
// opened. Otherwise the result is the current world itself, so the caller always gets a world to
// go to.
Next OpenNext(int world) {
    const auto& worlds = GetData<DataGameWorld>();
    const GameWorldData *now = worlds.getGameWorldData(world), *next = worlds.getGameWorldData(world + 1);
    const bool follows = now && next && next->Row.GameMode == now->Row.GameMode &&
                         MemberDataManager::BoolWorldOpen(now->Row.GameMode, next->Id);
    const int open = follows ? next->Id : world;
    // Read before unlocking, because the result tells whether the world was open before this call.
    // It also keeps the section from being reported as complete on every later win.
    const bool wasOpen = MemberDataManager::GetGameWorldDto(open).UnLocket;
    if (!wasOpen) {
        StoreNowOrLater([open] { MemberDataManager::UnLockWorld(open); });
        SystemReports::CompleteSection(world);
    }
    return {open, wasOpen};
}
void CountWin(int world) {
    StoreNowOrLater([world] { MemberDataManager::AddWorldRepeatsById(world); });
}
// How many worlds the task's record lags behind: world 12 with 9 counted gives 3. A record that is
// level or ahead gives 0, and so does a missing one. Every mode other than Hard is looked up under
// the Hell task.
std::int64_t Uncounted(GameMode mode, int realWorldId) {
    const TaskEnums task = mode == GameMode::Hard ? TaskEnums::TotalPassHardWorld : TaskEnums::TotalPassHellWorld;
    const TaskConditionDto* counted =
        MemberTaskDataManager::GetMemberTaskConditionRecord(std::string(rec::NameOf(task)));
    return counted ? std::max<std::int64_t>(realWorldId - counted->conditionRes, 0) : 0;
}

bool CanRevive() {
    const auto revive = GetData<DataGameConfig>().GetGameReviveInfo();
    const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode("Normal");
    if (!revive || !furthest) return false;
    // Pairs compare the world first and the wave only on a tie. If reviving opens at world 3, wave
    // 10, then world 4, wave 1 is enough, but world 3, wave 9 isn't.
    if (std::pair(furthest->WorldId, furthest->MaxWave) < std::pair(revive->unlockWorld, revive->unlockWave))
        return false;
    const GameInfoDto& game = GameInfo::Get();
    // One way to pay is enough: a card, the diamonds, or an advert. The advert count belongs to
    // the stored date, so on another day it doesn't matter how high it is.
    return MaterialDataManager::GetMaterialCount(EnumMaterial::SuperReviveCard) > 0 ||
           MemberDataManager::GetMemberDiamond() >= revive->zsNum ||
           game.ReviveAdDate != ServerTimeComponent::GetServerDateStr() || game.ReviveAdCount < revive->adCount;
}
void Lost(int world, int waveIndex) {
    // The index of the lost wave equals the number of waves won before it: a defeat at index 4
    // records 4. For other players WaveWon has already recorded these.
    if (IsNewcomer()) Reach(world, waveIndex);
    StoreNowOrLater([] { GiftBagService::SendEvent4Unlock(GiftUnlockEventEnum::GameFail); });  // which brings offers
}

// Moves each of these slimes from state 1 to state 2 and leaves other states alone. The check up
// front avoids a write when no trial is running; the state is tested again inside because it may
// have changed by the time the change is stored.
void EndTrials() {
    static constexpr std::array trials = {&MemberInfoDto::IceSlimeState, &MemberInfoDto::ElecSlimeState,
                                          &MemberInfoDto::AngelSlimeState, &MemberInfoDto::VinomeraSlimeState,
                                          &MemberInfoDto::NeprusSlimeState};
    const MemberInfoDto& member = MemberInfo::Get();
    if (std::ranges::none_of(trials, [&](auto state) { return member.*state == 1; })) return;
    StoreNowOrLater([] {
        MemberInfo::Change([](MemberInfoDto& changed) {
            for (const auto state : trials)
                if (changed.*state == 1) changed.*state = 2;
        });
    });
}

}  // namespace kelvrax::ChapterRecords
