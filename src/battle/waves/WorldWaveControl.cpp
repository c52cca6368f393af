/*
 * Drives a world from one wave to the next and looks up which control a world gets. Update counts
 * down the pause, starts the next wave, ticks the world's effects and then the current wave. A
 * wave that is done calls SingleWaveEndCallback, which pays and then either sets the countdown
 * through GoOnWith or completes the world. A wave cut short by StopForRevive stands still until
 * StartWave is called again.
 */
#include "battle/waves/WorldWaveControl.h"

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/waves/AdditionalEnemies.h"
#include "battle/worldeffects/WorldEffectBase.h"
#include "data/tables/enemies/DataEnemySpawnTime.h"
#include "data/tables/worlds/DataWorldLevel.h"

namespace kelvrax {
namespace {

constexpr float BetweenWaves = 0.5f, EffectPace = 0.5f;

// The map is built on first use, so REGISTER_WORLD_WAVES can fill it from the static initialisers
// of other files in whatever order they run.
std::map<int, WorldWavesMaker>& Makers() {
    static std::map<int, WorldWavesMaker> makers;
    return makers;
}

}  // namespace

bool AddWorldWaves(std::initializer_list<int> worlds, WorldWavesMaker make) {
    for (const int world : worlds) Makers()[world] = make;
    return true;
}
std::unique_ptr<WorldWaveControl> WorldWaveControl::Create(LevelControl& level, int worldId) {
    const auto make = Makers().find(worldId);
    return make == Makers().end() ? std::make_unique<WorldWaveControl>(level, worldId) : make->second(level, worldId);
}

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
    // The call that uses up the rest doesn't fire, the one after it does: steps of 0.25 s give
    // fire, 0.25, 0, fire. Setting untilTick_ to 0 makes the next call fire.
    if (untilTick_ > 0) {
        untilTick_ -= seconds;
        return;
    }
    untilTick_ = EffectPace;
    level_.World().SetWorld6SlimeWaveIncreasedDamage(level_.WaveSpendTime);
    level_.World().WorldEnemyNumChance();
}

void WorldWaveControl::StartWave(int waveIndex) {
    isNext_ = false;
    untilTick_ = 0;
    level_.WaveSpendTime = 0;
    index_ = waveIndex;
    // Taking and clearing reviving_ in one step tells NextWave of the revival and lets Update run
    // the wave again.
    NextWave(waveIndex, std::exchange(reviving_, false));
    UpdateSceneWaveInfo(waveIndex);
    level_.Tell(EnemyWaveSliderEventArgs{wave_->EnemyCount(), wave_->EnemyCount()});
    level_.Report().WaveBegins(waveIndex);
}
void WorldWaveControl::NextWave(int waveIndex, bool) {
    over_ = std::move(wave_);  // it may be the one that calls
    wave_ = AcquireWaveEnemyControl(waveIndex);
}
std::unique_ptr<WaveEnemyControl> WorldWaveControl::AcquireWaveEnemyControl(int waveIndex) {
    return std::make_unique<WaveEnemyControl>(level_, *this, waveIndex, SpawnsOf(waveIndex));
}
std::vector<EnemySpawnTimeData> WorldWaveControl::SpawnsOf(int waveIndex) const {
    auto rows = GetData<DataEnemySpawnTime>().getEnemySpawnTimeDataByLevelId(rows_.at(waveIndex)->Id);
    for (EnemySpawnTimeData& guest : AdditionalEnemies::Of(level_, waveIndex, rows)) rows.push_back(std::move(guest));
    return rows;
}
void WorldWaveControl::UpdateSceneWaveInfo(int waveIndex) const {
    level_.Tell(WaveInfoUpdateEventArgs{waveIndex + 1, WaveCount()});
}

void WorldWaveControl::SingleWaveEndCallback(int waveIndex) {
    level_.ResetActiveDamageTipCountForWaveEnd();
    level_.Purse().AddWaveIncome(level_.Talents().FindIncomeAttribute());
    const int next = waveIndex + 1;
    level_.OnWaveWon(waveIndex);
    if (next < WaveCount()) {
        GoOnWith(next);
    } else {
        level_.CompleteWaveEndCallback(waveIndex);
    }
    level_.Report().WaveEnds(next);
    level_.Purse().BeginWave();
    untilTick_ = 0;
}

void WorldWaveControl::GoOnWith(int waveIndex) {
    index_ = waveIndex;
    isNext_ = true;
    untilNext_ = BetweenWaves;
}

void WorldWaveControl::StopForRevive() {
    if (!wave_) return;
    // isNext_ is cleared in either case, so no countdown survives. With wave index 3 won and 4
    // pending on an empty field, index_ stays 4; with somebody still alive it is taken from the
    // enemies, before they are cleared.
    const bool between = std::exchange(isNext_, false) && wave_->GetAliveEnemies().empty();
    reviving_ = !between;
    if (reviving_) index_ = wave_->GetEnemyMinWaveIndex();  // else the next one: this one has been won, and paid
    wave_->ClearCurrenWaveEnemyAndNoDrop();
}

}  // namespace kelvrax
