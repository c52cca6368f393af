/*
 * Runs a chapter battle from entering a world to its result, on top of LevelControl. Waves won are
 * recorded as they come; the last one opens the next world and ends the battle. A defeat either
 * ends it or offers a revival, whose answer comes back through ReviveSlime or DeclineRevival.
 * Every full ending goes through End, then the quests, TellEnd and ShowResult. The count of
 * revivals and the base's game-over state keep a battle from offering or ending twice.
 */
#include "battle/level/ChapterControl.h"

#include "battle/controls/AllianceControl.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/results/AutoBattle.h"
#include "battle/results/ChapterRecords.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "framework/events/LoginEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "store/AutoBattleCardController.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {

void ChapterControl::OnEnter() {
    // An unknown world stops here, before the base enters; TellEnd later relies on this and reads
    // the world's row without a check.
    if (!GetData<DataGameWorld>().getGameWorldData(CurrentWorldId))
        throw std::runtime_error(fmt::format("Load worldId param invaild '{}'.", CurrentWorldId));
    // Has to be read before the first wave is won, as the records move on during the battle while
    // the result compares with the old best.
    BestIdLast = ChapterRecords::BestWave(CurrentWorldId);
    LevelControl::OnEnter();
}
void ChapterControl::Begin() {
    Report().Begin(ChapterRecords::CountBattle(CurrentWorldId), BestIdLast);
    LevelControl::Begin();
}
void ChapterControl::OnWaveWon(int waveIndex) {
    tasks_.WaveWon();
    // Lives to the end of the method, so the record and the coins below are both written while it
    // exists.
    const StoreTogether wave;
    ChapterRecords::WaveWon(CurrentWorldId, waveIndex);
    Purse().SaveWaveCoinNum();
}
bool ChapterControl::IsHarder() const {
    return GetGameMode() == GameMode::Hard || GetGameMode() == GameMode::Hell;
}

// ---- won

void ChapterControl::CompleteWaveEndCallback(int) {
    const ChapterRecords::Next next = ChapterRecords::OpenNext(CurrentWorldId);  // first: the result shows it
    // A battle that is over already is not told or shown again, yet the check for the last world
    // below still runs.
    if (!IsGameOver()) {
        End(EnumGameOverType::Success, true);
        tasks_.Won(!next.wasOpen);
        TellEnd(EnumGameOverType::Success);
        ShowResult(EnumGameOverType::Success, next.wasOpen);
        ChapterRecords::CountWin(CurrentWorldId);
    }
    // OpenNext gives back the same world when none follows, and only then are worlds counted that
    // no opening could count.
    if (IsHarder() && next.world == CurrentWorldId)
        tasks_.WonLastWorld(ChapterRecords::Uncounted(GetGameMode(), RealWorldId));
}

// ---- lost, or left

void ChapterControl::Gameover(EnumGameOverType type, bool pause) {
    if (IsGameOver()) return;
    // Only the first defeat can offer a revival. Both answers raise reviveCount, so the next fall
    // ends the battle, and leaving never asks.
    const bool offers = type == EnumGameOverType::Fail && reviveCount == 0;
    if (offers && !AutoBattleCardController::ShouldAutoBattle() && ChapterRecords::CanRevive()) {
        if (pause) Pause();
        // Returns with the battle not over: nothing is saved or told until the player answers.
        OpenUIForm(EnumUIForm::GameRevive, UIGameReviveOpenParam{engine::Ref<ChapterControl>(this)});
        return;
    }
    End(type, pause);
    tasks_.Lost();
    ChapterRecords::Lost(CurrentWorldId, CurrentWaveIndex());
    TellEnd(type);
    ShowResult(type, true);
    ChapterRecords::EndTrials();
}

void ChapterControl::Leave() {
    if (Waves().HasWave()) Waves().CurrentWaveEnemyControl().CollectDrops();  // gold in the air is earned, too
    // Checked after the drops are collected, since they may bring the first coins. With coins it
    // is a full ending; without, quests and reports hear nothing.
    if (Purse().CoinNum > 0) return Gameover(EnumGameOverType::Leave, false);
    // There is nothing to tell but how far it went.
    const int best = IsHarder() ? ChapterRecords::BestWave(CurrentWorldId) : BestIdLast, wave = CurrentWaveIndex();
    // The best wave was read above, before this can raise it, so the form shows the one from
    // before.
    ChapterRecords::Reach(CurrentWorldId, wave);
    OpenUIForm(EnumUIForm::BackToHome, UIGameOverFormOpenParam{.Type = EnumGameOverType::Fail,
                                                               .WorldId = CurrentWorldId,
                                                               .RealWorldId = RealWorldId,
                                                               .StarCount = wave,
                                                               .BestId = best,
                                                               .MonthlyCardCoinNum = Purse().MonthlyCardCoinNum,
                                                               .UnLock = true,
                                                               .levelControl = engine::Ref<LevelControl>(this)});
}

void ChapterControl::End(EnumGameOverType type, bool pause) {
    // Makes IsGameOver true before anything is told, so a further Gameover returns at once.
    Finish(type, pause);
    Purse().SaveWaveCoinNum();
    ChapterRecords::Fought(Owner().LoadoutOf(Team().MainTowerId()));
}
void ChapterControl::TellEnd(EnumGameOverType type) {
    const bool won = type == EnumGameOverType::Success, left = type == EnumGameOverType::Leave;
    Report().End(won ? "win" : left ? "leave" : "lose");
    Fire(SyncGameInfoToBalancyEventArgs{won    ? "Success"
                                        : left ? "Leave"
                                               : "Fail",
                                        CurrentWorldId,
                                        GetData<DataGameWorld>().getGameWorldData(CurrentWorldId)->Row.GameMode});
}

void ChapterControl::ShowResult(EnumGameOverType type, bool unlocked) {
    const bool won = type == EnumGameOverType::Success;
    // A win counts the current wave, too: at index 19 it shows 20, a defeat there shows 19.
    Run(ShowChapterResult({.Type = type,
                           .WorldId = CurrentWorldId,
                           .RealWorldId = RealWorldId,
                           .StarCount = CurrentWaveIndex() + (won ? 1 : 0),
                           .BestId = BestIdLast,
                           .CoinNum = Purse().CoinNum,
                           .MonthlyCardCoinNum = Purse().MonthlyCardCoinNum,
                           .UnLock = unlocked,
                           .levelControl = engine::Ref<LevelControl>(this)},
                          IsHarder()));
}

// ---- a fallen team may rise once

void ChapterControl::DeclineRevival() {
    // Must come first, or Gameover would make the same offer again.
    ++reviveCount;
    Gameover(EnumGameOverType::Fail, true);
}

int ChapterControl::RevivalSilver(bool paid) const {
    const IncomeAttribute income = Talents().FindIncomeAttribute();
    const auto perWave = static_cast<float>(income.coinBonuseachWave + income.coinBonuseach50kills);
    // Waves count from 1 here, with the current one included. If wave and kill income make 50
    // together, index 9 gives 50 * 10 / 5 = 100 when paid and 50 otherwise; fractions are cut off.
    return static_cast<int>(perWave * static_cast<float>(CurrentWaveIndex() + 1) / (paid ? 5 : 10));
}
void ChapterControl::ReviveSlime(bool paid) {
    ++reviveCount;
    const int refund = RevivalSilver(paid);
    // The old wave is stopped and the allies cleared before the towers rise; the same wave then
    // starts anew, and time runs again last.
    Waves().StopForRevive();
    Allies().ClearAlliance();
    Towers().ReviveTower(paid ? 1 : 0.5f);
    Casts().RestSkillCd();
    Purse().SilverNum += refund;
    Tell(PlayerWaveCoinTipEventArgs{EnumWaveCoinTip::Revive, refund});
    // Carries the new total, not the refund, so the purse has to be changed before.
    Tell(PlayerSilverChangeEventArgs{CountChange::Add, Purse().SilverNum});
    Waves().StartWave(CurrentWaveIndex());
    if (Paused()) Resume();
}

}  // namespace kelvrax
