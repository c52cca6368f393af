/*
 * Runs a league battle from its first wave to its end, with the enemies taken from the season's
 * configuration. Begin starts the wave, adds the silver of skipped waves or restores an
 * interrupted run, then stores the start and its first record together. Each wave won moves that
 * record on through ChampionRecords, until Settle or a refusal to play on after the time has run
 * out ends it. Test runs leave no such record.
 */
#include "modes/league/ChampionLevelControl.h"

#include "battle/controls/TowerControl.h"
#include "battle/results/ResultForm.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/waves/WorldWaveControl.h"
#include "battle/worldeffects/season/WorldEffectChampion.h"
#include "data/tables/assets/DataScene.h"
#include "framework/storage/DBComponent.h"
#include "modes/league/ChampionRecords.h"
#include "modes/league/LeagueReports.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"

namespace kelvrax {

REGISTER_MODE_LEVEL(ChampionLevelControl, GameMode::Champion);

ChampionLevelControl::ChampionLevelControl(const ProcedureData& data)
    : ModeLevel(data, GameMode::Champion, 0, ""),
      season_(data.ChampionGameConfig),
      startMode_(static_cast<ChampionStartModeEnum>(data.StartMode)),
      first_(std::max(data.StartWave - 1, 0)),
      bestWave_(data.BestWave),
      silver_(data.SilverCoins) {
    if (const SceneData* scene = GetData<DataScene>().GetSceneData(data.NextSceneId)) CurrentWorldId = scene->WorldId;
    // Checked before the world effect is built. A throw here means that the destructor doesn't
    // run.
    if (season_.CoverData(first_).empty()) throw std::runtime_error("The league sends nobody");
    world_ = std::make_unique<WorldEffectChampion>(
        season_.Config().WorldEffectConfig, SeasonLimits{.slimes = static_cast<int>(Team().TowerIdList().size()),
                                                         .noPassingBlessings = !Counts(FortressLayer::TownForAWhile),
                                                         .noBlessings = !Counts(FortressLayer::Town)});
    world_->SetLevel(*this);
}

ChampionLevelControl::~ChampionLevelControl() {
    LeagueReports::LeaveBattle();
}

bool ChampionLevelControl::Counts(FortressLayer layer) const {
    return ChampionRecords::Counts(layer);
}
void ChampionLevelControl::Update(engine::FrameTime frame) {
    if (!HasCutDown) return;
    if (const int earned = std::exchange(skipped_, 0))  // the battle's screen wasn't there before
        Tell(PlayerWaveCoinTipEventArgs{EnumWaveCoinTip::ExpressBonus, earned});
    ModeLevel::Update(frame);
}

// ---- its start

void ChampionLevelControl::Begin() {
    Talents().useTenacity = ChampionRecords::HelpsTenacity();
    LeagueReports::BeginBattle(*this);
    waves_->StartWave(first_);
    if (startMode_ == ChampionStartModeEnum::Quick) AddSkipWaveSilver();
    if (startMode_ == ChampionStartModeEnum::ResumeAfterCrash) GoOn();
    DBComponent::Together([this] {  // what a run has cost is taken only where it can go on after a crash
        ChampionRecords::Begin(startMode_, first_);
        Record(first_);
    });
    OpenUIForm(EnumUIForm::LeagueGameStartCountDown, engine::Ref<ChampionLevelControl>(*this));
}

void ChampionLevelControl::SetSilver(std::int64_t silver) {
    // Silver is summed in 64 bits and capped to what the purse's int can hold. The event below
    // carries the new total, not the gain.
    Purse().SilverNum = static_cast<int>(std::min<std::int64_t>(silver, std::numeric_limits<int>::max()));
    Tell(PlayerSilverChangeEventArgs{CountChange::Add, Purse().SilverNum});
}

// Whoever begins at a later wave has the silver of those before.
void ChampionLevelControl::AddSkipWaveSilver() {
    constexpr int KillsForSilver = 50;
    const IncomeAttribute income = Talents().FindIncomeAttribute();
    std::int64_t earned = 0;
    int kills = 0;
    // With first_ at 5 this pays for waves 0 to 4. The bonus for each wave is cut to a whole
    // number first, so 2.7 adds 2 a wave, and a negative one adds nothing.
    for (int wave = 0; wave < first_; ++wave) {
        for (const EnemySpawnTimeData& enemy : season_.CoverData(wave)) {
            earned += enemy.Level.SilverNum;
            ++kills;
        }
        earned += std::max(static_cast<int>(income.coinBonuseachWave), 0);
    }
    // Only full fifties pay: 120 kills give the bonus twice.
    earned += std::max(static_cast<int>(income.coinBonuseach50kills), 0) * (kills / KillsForSilver);
    // Set before the early return, so the kills count even when they earned no silver.
    Purse().KillEnemyCount = kills;
    if (earned == 0) return;
    skipped_ = static_cast<int>(earned);
    SetSilver(Purse().SilverNum + earned);
}

// With the silver of the run that was interrupted, and what it had bought
void ChampionLevelControl::GoOn() {
    for (const auto& [talent, levels] : ChampionRecords::TakeTalents())
        if (levels > 0) Talents().Shop().UpgradeTalentCommon(talent, levels);
    Towers().ChangeMemberFortress();
    // Comes last and sets the purse outright, so whatever the upgrades did to it is replaced by
    // the stored amount.
    SetSilver(silver_);
}

// ---- its waves

ModeLevel::Spawns ChampionLevelControl::Wave(int index) {
    // The reports count waves from 1.
    LeagueReports::BeginWave(CurRankEnum(), index + 1);
    return season_.CoverData(index);
}

// With this wave the run goes on if the game ends in the midst, and those before it count.
void ChampionLevelControl::Record(int index) {
    if (startMode_ != ChampionStartModeEnum::Test) ChampionRecords::Reach(*this, startMode_, index, bestWave_);
}

void ChampionLevelControl::OnWaveWon(int waveIndex) {
    if (IsGameOver()) return;
    // Winning index 4 records 5: the wave to go on with, and also the number of waves won. It
    // comes before the question about time, so this wave is handed over whatever the player
    // answers.
    Record(waveIndex + 1);
    if (hasTimeOut_ || startMode_ == ChampionStartModeEnum::Test || !ChampionRecords::IsOver()) return;
    // Set before the question is asked and never cleared here, so a player who goes on isn't asked
    // again after the next wave.
    hasTimeOut_ = true;
    Pause();
    Run(AskToGoOn());
}

engine::Task<> ChampionLevelControl::AskToGoOn() {
    const bool goesOn = co_await AskForTap(
        "Time Out", "This match has timed out, and the result will not be ranked. Would you like to continue playing?",
        "Continue", "Cancel", EnumUIForm::GetTimeFailed);
    if (goesOn) co_return Resume();
    // The record is ended before leaving, so the refused run isn't kept as one to go on with.
    ChampionRecords::End();
    LeaveForHome(1, false);
}

void ChampionLevelControl::Settle(EnumGameOverType) {
    if (startMode_ != ChampionStartModeEnum::Test) ChampionRecords::End();
}

}  // namespace kelvrax
