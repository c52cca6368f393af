/*
 * Drives battles that aren't chapters. A registry maps a mode to the function that makes its
 * level, and ModeWaves asks that level for the enemies of each wave. Begin starts the first wave
 * and the clock, Update counts the clock down, and when time is up OnTimeUp leads to Gameover,
 * which settles the battle once and later opens the mode's form.
 */
#include "battle/modes/ModeLevel.h"

#include <cmath>
#include <map>

#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/records/Loot.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/tables/enemies/DataEnemyLevel.h"
#include "framework/storage/StoreNowOrLater.h"
#include "ui/OpenUIForm.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

std::map<GameMode, ModeLevelMaker>& ModeLevelMakers() {
    // Built on first use, because registrations run during static initialisation, whose order
    // across source files isn't fixed.
    static std::map<GameMode, ModeLevelMaker> makers;
    return makers;
}

class ModeWaves final : public WorldWaveControl {
public:
    explicit ModeWaves(ModeLevel& level) : WorldWaveControl(level, 0), mode_(level) {}
    int WaveCount() const override { return mode_.WaveCount(); }

private:
    std::unique_ptr<WaveEnemyControl> AcquireWaveEnemyControl(int waveIndex) override {
        return std::make_unique<WaveEnemyControl>(level_, *this, waveIndex, mode_.Wave(waveIndex));
    }
    ModeLevel& mode_;
};

}  // namespace

bool AddModeLevel(GameMode mode, ModeLevelMaker make) {
    // The first maker for a mode stays; a second one is dropped and gives false.
    return ModeLevelMakers().emplace(mode, make).second;
}
std::unique_ptr<LevelControl> MakeModeLevel(GameMode mode, const ProcedureData& data) {
    const auto make = ModeLevelMakers().find(mode);
    return make == ModeLevelMakers().end() ? nullptr : make->second(data);
}

ModeLevel::ModeLevel(const ProcedureData& data, GameMode mode, float seconds, std::string area)
    : LevelControl(0, data.FightTowerIdList, std::move(area)), mode_(mode), clock_(seconds) {
    waves_ = std::make_unique<ModeWaves>(*this);
}

std::vector<engine::Vec3> ModeLevel::Seats(std::size_t heroes) const {
    std::vector<engine::Vec3> seats = LevelControl::Seats(heroes);
    for (std::size_t i = 0; i < seats.size(); ++i)
        seats[i] = Area().GetPosInBattleAreaByName(fmt::format("seat{}", i)).value_or(seats[i]);
    return seats;
}

void ModeLevel::Begin() {
    for (const EntityTower* hero : Towers().All()) hero->GetNode().SetScale(HeroSize());
    waves_->StartWave(0);
    clock_.Begin();
    // Set here so that the first update doesn't report the starting second as a new one.
    shown_ = static_cast<int>(std::ceil(clock_.Left()));
}
void ModeLevel::BeginAfter(float seconds, std::function<void()> start) {
    // Named with its class on purpose: a mode's own Begin calls BeginAfter, and a virtual call
    // would come back to it without end.
    ModeLevel::Begin();
    clock_.Pause();
    opening_.After(seconds, std::move(start));
}
// The clock doesn't stand still when a skill stops time.
void ModeLevel::Update(engine::FrameTime frame) {
    LevelControl::Update(frame);
    // A limit of 0 means a battle without a clock, so neither OnSecond nor OnTimeUp comes.
    if (Paused() || IsGameOver() || clock_.Limit() <= 0) return;
    const bool up = clock_.Update(frame);
    const int left = static_cast<int>(std::ceil(clock_.Left()));
    // Seconds are rounded up: 58.2 left shows 59, and OnSecond is called only when that whole
    // number changes.
    if (std::exchange(shown_, left) != left) OnSecond(left);
    // OnSecond may have ended the battle, hence the second look.
    if (up && !IsGameOver()) OnTimeUp();
}
void ModeLevel::OnTimeUp() {
    Gameover(EnumGameOverType::Fail, true);
}

void ModeLevel::Gameover(EnumGameOverType how, bool) {
    if (IsGameOver()) return;
    clock_.Pause();
    Finish(how, false);
    DoDelay(Farewell(how), [this, how] {  // also where something fails: it is the way out
        Pause();
        OpenUIForm(Result(how), ModeResult{how, *this});
    });
    // Lives until the method returns, so it spans whatever Settle stores.
    const StoreTogether all;
    Settle(how);
}

EnemySpawnTimeData ModeLevel::Spawn(int enemy, int level) {
    // Row ids join both numbers: enemy 12 at level 3 is 12003. A level of 1000 or more would run
    // into the next enemy's ids.
    const auto row = GetData<DataEnemyLevel>().GetEnemyLevelData(enemy * 1000 + level);
    if (!row) throw std::runtime_error(fmt::format("There is no enemy {} of level {}", enemy, level));
    return EnemySpawnTimeData(*row);
}
int ModeLevel::GoldWithGear() {
    // The sum starts from a copy of the purse's coins, which the perks then change in turn.
    Loot all{.gold = Purse().CoinNum};
    Towers().Tell(nullptr, [&](Perk& perk) { perk.OnLoot(nullptr, all); });
    return all.gold;
}

}  // namespace kelvrax
