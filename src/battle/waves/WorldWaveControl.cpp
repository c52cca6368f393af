#include "battle/waves/WorldWaveControl.h"

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/worldeffects/WorldEffectBase.h"
#include "data/player/LibraryService.h"
#include "data/player/Worlds.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/enemies/DataEnemySpawnTime.h"
#include "data/tables/worlds/DataWorldLevel.h"

namespace kelvrax {
namespace {

constexpr float BetweenWaves = 0.5f, EffectPace = 0.5f;

}  // namespace

WorldWaveControl::WorldWaveControl(LevelControl& level, int worldId)
    : level_(level),
      rows_(worldId > 0 ? GetData<DataWorldLevel>().getWorldLevelByWorldId(worldId)
                        : std::vector<const DRWorldLevel*>()) {}

void WorldWaveControl::Update(const BattleTime& time) {
    over_.reset();
    if (isNext_) {
        untilNext_ -= time.dt;
        if (untilNext_ <= 0) StartWave(index_);
    }
    TickWorldEffect(time.dt);
    if (wave_ && !reviving_) wave_->Update(time);
}
void WorldWaveControl::TickWorldEffect(float seconds) {
    if (untilTick_ > 0) {
        untilTick_ -= seconds;
        return;
    }
    untilTick_ = EffectPace;
    level_.World().SetWorld6SlimeWaveIncreasedDamage(level_.WaveSpendTime);
    level_.World().WorldEnemyNumChance();
}

void WorldWaveControl::StartWave(int waveIndex) {
    isNext_ = reviving_ = false;
    untilTick_ = 0;
    level_.WaveSpendTime = 0;
    index_ = waveIndex;
    over_ = std::move(wave_);  // it may be the one that calls
    wave_ = AcquireWaveEnemyControl(waveIndex);
    UpdateSceneWaveInfo(waveIndex);
    FireNow(EnemyWaveSliderEventArgs{wave_->EnemyCount(), wave_->EnemyCount()});
}
std::unique_ptr<WaveEnemyControl> WorldWaveControl::AcquireWaveEnemyControl(int waveIndex) {
    return std::make_unique<WaveEnemyControl>(
        level_, *this, waveIndex,
        GetData<DataEnemySpawnTime>().getEnemySpawnTimeDataByLevelId(rows_.at(waveIndex)->Id));
}
void WorldWaveControl::UpdateSceneWaveInfo(int waveIndex) const {
    FireNow(WaveInfoUpdateEventArgs{waveIndex + 1, WaveCount()});
}

void WorldWaveControl::SingleWaveEndCallback(int waveIndex) {
    level_.ResetActiveDamageTipCountForWaveEnd();
    level_.Purse().AddWaveIncome(level_.Talents().FindIncomeAttribute());
    level_.Purse().SaveWaveCoinNum();
    const int next = waveIndex + 1;
    if (MemberDataManager::GetGameWorldDto(level_.CurrentWorldId).MaxWave < next)
        MemberDataManager::SetMaxMave(level_.CurrentWorldId, next);
    if (waveIndex < WaveCount()) LibraryService::UnlockEnemy(rows_[static_cast<std::size_t>(waveIndex)]->Id);
    if (next >= WaveCount()) return level_.CompleteWaveEndCallback(waveIndex);
    GoOnWith(next);
}
void WorldWaveControl::GoOnWith(int waveIndex) {
    index_ = waveIndex;
    isNext_ = true;
    untilNext_ = BetweenWaves;
}

void WorldWaveControl::StopForRevive() {
    if (!wave_) return;
    reviving_ = true;
    isNext_ = false;
    index_ = wave_->GetEnemyMinWaveIndex();
    wave_->ClearCurrenWaveEnemyAndNoDrop();
}

}  // namespace kelvrax
