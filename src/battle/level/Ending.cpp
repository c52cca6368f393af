// How a battle ends: the world is won, the team has fallen and may rise once, or the player leaves.
#include <array>

#include "battle/LevelControl.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/results/AutoBattle.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/waves/WorldWaveControl.h"
#include "commerce/AutoBattleCardController.h"
#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberCoins.h"
#include "data/player/Worlds.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/MemberGameScheduleService.h"
#include "data/player/relics/NatureGrimoire.h"
#include "data/player/talents/Loadout.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "data/tables/catalogue/DataGameConfig.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/LoginEvents.h"
#include "net/archive/BuiltinDataComponent.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

bool IsHarder(GameMode mode) {
    return mode == GameMode::Hard || mode == GameMode::Hell;
}

// The next world of the difficulty, or this one when there is none that may be played.
int NextWorld(const DRGameWorld& world) {
    const GameWorldData* next = GetData<DataGameWorld>().getGameWorldData(world.Id + 1);
    // The following id may belong to another difficulty: if 30 is the last Normal world and 31 a
    // Hard one, 30 itself is returned.
    const bool follows = next && next->Row.GameMode == world.GameMode;
    // The test for follows comes first because next may be null.
    return follows && MemberDataManager::BoolWorldOpen(world.GameMode, next->Id) ? next->Id : world.Id;
}

// Slimes that may be tried out: whoever has lost with one isn't offered it again.
void EndTrials() {
    // Both the check and the change below go through this list, so a further trial slime needs
    // only its field here.
    static constexpr std::array trials = {&MemberInfoDto::IceSlimeState, &MemberInfoDto::ElecSlimeState,
                                          &MemberInfoDto::AngelSlimeState, &MemberInfoDto::VinomeraSlimeState,
                                          &MemberInfoDto::NeprusSlimeState};
    const MemberInfoDto& member = MemberInfo::Get();
    // Without a trial at 1 nothing is changed, so defeats don't rewrite the member's data for
    // nothing.
    if (std::ranges::none_of(trials, [&](auto state) { return member.*state == 1; })) return;
    // Only 1 becomes 2; a slime in another state keeps it.
    MemberInfo::Change([](MemberInfoDto& changed) {
        for (const auto state : trials)
            if (changed.*state == 1) changed.*state = 2;
    });
}

// An auto battle has to be paid for first.
engine::Task<> ShowSaved(LevelControl& level, UIGameOverFormOpenParam result) {
    // The level is used again after this wait, and it is held by plain reference, so it must
    // outlive it. The result has been moved away; only the saved one may be read from here on.
    auto saved = co_await BeginSave4AutoBattle(std::move(result));
    const bool won = saved.Type == EnumGameOverType::Success;
    // The extra reward is part of the recorded coins: 300 and 50 extra make 350. It is read before
    // the result moves into the form.
    MemberGameScheduleService::RecordMemberGameSchedule(won, saved.WorldId, saved.CoinNum + saved.ExtraCoin());
    const bool multi = IsHarder(level.GetGameMode());
    const EnumUIForm form = won ? (multi ? EnumUIForm::MultiModeGameOverSuccess : EnumUIForm::GameOverSuccess)
                                : (multi ? EnumUIForm::MultiModeGameOver : EnumUIForm::GameOver);
    OpenUIForm(form, std::move(saved));
}

}  // namespace

// ---- won

void LevelControl::CompleteWaveEndCallback(int) {
    const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(CurrentWorldId);
    // A world that isn't in the table counts as its own successor.
    const int next = world ? NextWorld(world->Row) : CurrentWorldId;
    // Keeps the state from before the unlocking, since Win needs to know whether this victory
    // opened the world.
    const bool unlocked = MemberDataManager::GetGameWorldDto(next).UnLocket;
    if (!unlocked) MemberDataManager::UnLockWorld(next);  // first: the result shows it
    Win(unlocked);
    // Runs even when Win returned early because the battle was over. The same id means that no
    // world follows which may be played.
    if (IsHarder(GetGameMode()) && next == CurrentWorldId) tasks_.WonLastWorld();
}

void LevelControl::Win(bool unlocked) {
    if (over_) return;
    Finish(EnumGameOverType::Success, true);
    // The quests ask the opposite: whether the next world opens for the first time.
    tasks_.Won(!unlocked);
    TellEnd(EnumGameOverType::Success);
    ShowResult(EnumGameOverType::Success, unlocked, true);
    MemberDataManager::AddWorldRepeatsById(CurrentWorldId);
}

// ---- lost, or left

void LevelControl::Gameover(EnumGameOverType type, bool pause) {
    if (over_) return;
    // A revival is offered once and never to a player who leaves. Either answer raises
    // reviveCount, so the second fall goes on to the ending below.
    const bool offers = type == EnumGameOverType::Fail && reviveCount == 0;
    if (offers && !AutoBattleCardController::ShouldAutoBattle() && CheckCanRevive()) {
        if (pause) Pause();
        OpenUIForm(EnumUIForm::GameRevive, UIGameReviveOpenParam{engine::Ref<LevelControl>(this)});
        // over_ is still false here, so DeclineRevival can call this method again and come
        // through.
        return;
    }
    Finish(type, pause);
    tasks_.Lost();
    // Waves tell how far the player has come only when there is more than battles.
    if (MemberUnlockModelRecord::All().size() <= 1 && BestIdLast < CurrentWaveIndex())
        MemberDataManager::SetMaxMave(CurrentWorldId, CurrentWaveIndex());
    TellEnd(type);
    ShowResult(type, true, false);
    // Leaving gets here as well as losing, so both end a trial; a defeat that is still waiting for
    // an answer doesn't.
    EndTrials();
}

void LevelControl::Finish(EnumGameOverType type, bool pause) {
    // Drops are collected before the coins are saved, or gold still lying about would be missing
    // from the sum.
    if (waves_->HasWave()) waves_->CurrentWaveEnemyControl().CollectDrops();
    purse_.SaveWaveCoinNum();
    // From here on Win and Gameover return at once, so the ending can't run twice.
    over_ = true;
    // The pause of a skill is lifted before the battle's own pause is set.
    if (GetTimeSpacePause()) DoSkillTimeSpaceResume();
    if (pause) Pause();
    if (GetGameMode() == GameMode::Normal || IsHarder(GetGameMode()))
        NatureGrimoire::TryIncreaseBattleCount(LoadoutOf(team_.MainTowerId()));
    // Leaving is told as a defeat here; TellEnd is what keeps the two apart.
    Fire(GameStateUpdateEventArgs{type == EnumGameOverType::Success ? "Victory" : "Defeat", 0});
    BuiltinDataComponent::Instance().RenewSaveGameData();
}

void LevelControl::TellEnd(EnumGameOverType type) {
    const bool won = type == EnumGameOverType::Success, left = type == EnumGameOverType::Leave;
    report_.End(won ? "win" : left ? "leave" : "lose");
    // The world may be missing from the table, in which case the event goes out with an empty
    // mode.
    const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(CurrentWorldId);
    Fire(SyncGameInfoToBalancyEventArgs{won    ? "Success"
                                        : left ? "Leave"
                                               : "Fail",
                                        CurrentWorldId, world ? world->Row.GameMode : ""});
}

// Hands over a snapshot of the battle, so Finish must have collected and saved the coins before.
// At index 19 a win shows 20 waves and a defeat 19.
void LevelControl::ShowResult(EnumGameOverType type, bool unlocked, bool won) {
    Run(ShowSaved(*this, UIGameOverFormOpenParam{.Type = type,
                                                 .WorldId = CurrentWorldId,
                                                 .RealWorldId = RealWorldId,
                                                 .StarCount = CurrentWaveIndex() + (won ? 1 : 0),
                                                 .BestId = BestIdLast,
                                                 .CoinNum = purse_.CoinNum,
                                                 .MonthlyCardCoinNum = purse_.MonthlyCardCoinNum,
                                                 .UnLock = unlocked,
                                                 .levelControl = engine::Ref<LevelControl>(this)}));
}

std::int64_t UIGameOverFormOpenParam::ExtraCoin() const {
    // There may be no extra reward at all, which counts as 0.
    return ExtraReward ? ExtraReward->CoinNum : 0;
}

// ---- a fallen team may rise once

bool LevelControl::CheckCanRevive() const {
    const auto revive = GetData<DataGameConfig>().GetGameReviveInfo();
    const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode("Normal");
    if (!revive || !furthest) return false;
    // Pairs compare the world first and the wave only when worlds are equal: if world 3, wave 10
    // is asked, world 4, wave 1 is enough, but world 3, wave 9 is not.
    if (std::pair(furthest->WorldId, furthest->MaxWave) < std::pair(revive->unlockWorld, revive->unlockWave))
        return false;
    const GameInfoDto& game = GameInfo::Get();
    // One way to pay is enough: a card, the diamonds or an ad. A date other than today's means
    // that the ad count is from another day, so it is compared only when the dates match.
    return MaterialDataManager::GetMaterialCount(EnumMaterial::SuperReviveCard) > 0 ||
           MemberDataManager::GetMemberDiamond() >= revive->zsNum ||
           game.ReviveAdDate != ServerTimeComponent::GetServerDateStr() || game.ReviveAdCount < revive->adCount;
}

void LevelControl::DeclineRevival() {
    // Raised before the call, or the same offer would open again.
    ++reviveCount;
    Gameover(EnumGameOverType::Fail, true);
}

int LevelControl::RevivalSilver(bool paid) const {
    const IncomeAttribute income = talents_->FindIncomeAttribute();
    const auto perWave = static_cast<float>(income.coinBonuseachWave + income.coinBonuseach50kills);
    // The wave being fought counts, too. With 20 per wave and 30 for kills, index 4 gives 50 * 5 /
    // 5 = 50 when paid and 25 otherwise. The cast cuts off fractions.
    return static_cast<int>(perWave * static_cast<float>(CurrentWaveIndex() + 1) / (paid ? 5 : 10));
}
void LevelControl::ReviveSlime(bool paid) {
    ++reviveCount;
    // Worked out while the fallen wave is still the current one, as the amount depends on its
    // index.
    const int refund = RevivalSilver(paid);
    waves_->StopForRevive();
    allies_->ClearAlliance();
    // Paid brings all hit points back, otherwise half. The wave is stopped before this and started
    // only once allies, towers and skills are reset.
    towers_->ReviveTower(paid ? 1 : 0.5f);
    casts_->RestSkillCd();
    purse_.SilverNum += refund;
    Fire(PlayerWaveCoinTipEventArgs{EnumWaveCoinTip::Revive, refund});
    // Tells the new total, so it has to follow the change of the purse.
    FireNow(PlayerSilverChangeEventArgs{CountChange::Add, purse_.SilverNum});
    waves_->StartWave(CurrentWaveIndex());
    // Gameover pauses only when asked to, so there may be nothing to resume.
    if (paused_) Resume();
}

}  // namespace kelvrax
