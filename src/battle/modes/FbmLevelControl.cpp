/*
 * Leads a battle through a row of halls, each holding one wave. The level starts in Waiting,
 * enters Combat after the announcement, and from then on alternates: a won wave freezes the field,
 * the arrival of the next wave's enemies begins the walk, and its end begins combat again. That
 * state is shared with the wave controls below, which let enemies fight only in Combat, and it
 * tells the base when the team waits. Table rows found by dungeon and difficulty supply the waves,
 * the places and the strength of the enemies.
 */
#include "battle/modes/FbmLevelControl.h"

#include "battle/combat/MasterEntity.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/perks/EntityOnField.h"
#include "battle/records/Grown.h"
#include "battle/results/LairRecords.h"
#include "battle/shown/LairHalls.h"
#include "battle/waves/WorldWaveControl.h"
#include "battle/worldeffects/DungeonEffects.h"
#include "battle/worldeffects/WorldEffectBase.h"
#include "data/tables/assets/DataScene.h"
#include "data/tables/worlds/DataSettingFbm.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/motion/Puppet.h"
#include "framework/storage/DBComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

constexpr float Announced = 2.3f;    // the fight is announced
constexpr float BetweenHalls = 13;   // from one to the next
constexpr float SlimeHeight = 1.9f;  // places name its middle, and it stands on its feet

const DRSettingFbmWave& WavesOf(const ProcedureData& data) {
    const DRSettingFbmWave* waves = GetData<DataSettingFbm>().GetWave(data.DungeonsId, data.Difficulty);
    if (waves) return *waves;
    throw std::runtime_error(fmt::format("未配置的副本-id:{0} - {1}", data.DungeonsId, data.Difficulty));
}
const DRSettingFbmScene& SceneOf(const ProcedureData& data) {
    const DRSettingFbmScene* scene = GetData<DataSettingFbm>().GetScene(data.DungeonsId, data.Difficulty);
    if (scene) return *scene;
    throw std::runtime_error(fmt::format("未配置的副本-id:{0} - {1}", data.DungeonsId, data.Difficulty));
}

// Builds one enemy of a wave. Its base strength is JSON in the enemy's own row, which Grown then
// raises. A missing row or unreadable strength throws, so no wave is built with an enemy left out.
EnemySpawnTimeData GuardOf(const DRSettingFbmWaveEnemy& row, int difficulty, int wave) {
    const DRSettingFbmEnemy* kind = GetData<DataSettingFbm>().GetEnemy(row.FbmEnemyId);
    if (!kind) throw std::runtime_error(fmt::format("There is no enemy {} in dungeons", row.FbmEnemyId));
    MonsterAttirbute strength;
    try {
        strength = rec::FromJson<MonsterAttirbute>(kind->Attribute);
    } catch (const std::exception& fault) {
        engine::Log::Error("CoverDrEnemyLevel for {} / {} error: {}", row.FbmEnemyId, kind->Attribute, fault.what());
        throw;
    }
    // With EnemyLevel 5, a growth of 2 and StartDifficulty 3, difficulty 6 gives 5 + 2 * 3 - 1 =
    // 10. Level 1 at the start difficulty gives 0.
    const int level = row.EnemyLevel + row.EnemyLevelGrowth * (difficulty - row.StartDifficulty) - 1;
    EnemyLevelData guard{.DrEnemyLevel = Grown(kind->EnemyId, {.base = strength, .time = level, .always = true}),
                         .PositionId = row.PositionId,
                         .ScaleValue = kind->Scale};
    // Set after Grown, whose row would otherwise bring its own value: Level holds the wave's
    // index, counted from 0, and not the growth computed above.
    guard.DrEnemyLevel.Level = wave;
    EnemySpawnTimeData spawn(std::move(guard));
    spawn.SetDREnemySpawnTime({.SpawnTime = static_cast<float>(row.EnemyRefreshSec)});
    return spawn;
}

// Whoever waits in a hall stands still until the slime is there.
class HallEnemies final : public WaveEnemyControl {
public:
    HallEnemies(FbmLevelControl& level, WorldWaveControl& waves, int index, std::vector<EnemySpawnTimeData> rows)
        : WaveEnemyControl(level, waves, index, std::move(rows)), lair_(level) {}

private:
    // Outside Combat only Arrive runs, so the wave can still fill its hall while the rest of the
    // base's update is held back.
    void Update(const BattleTime& time) override {
        if (lair_.State() == DungeonsGameState::Combat) return WaveEnemyControl::Update(time);
        Arrive(time);
    }
    engine::Vec3 Entrance(const EnemyElement& enemy) const override { return lair_.PlaceOf(enemy.Spawn, WaveIndex()); }
    // Wave 0 comes while the level is still Waiting and needs no walk. Later waves come while the
    // state is still Combat from the last hall. BeginSearching leaves that state, so a further
    // call during the walk can't start it again.
    void OnCame() override {
        if (lair_.State() == DungeonsGameState::Combat && WaveIndex() > 0) lair_.BeginSearching(WaveIndex());
        for (EntityEnemy* enemy : Enemies()) enemy->Play("daiji", true);
    }
    // Without AllCame, a wave with enemies still to come would be over as soon as the first ones
    // had fallen.
    bool IsOver() const override { return AllCame() && GetAliveEnemies().empty(); }  // bodies may still lie there
    FbmLevelControl& lair_;
};

class FbmWaveControl final : public WorldWaveControl {
public:
    explicit FbmWaveControl(FbmLevelControl& level) : WorldWaveControl(level, 0), lair_(level) {}
    int WaveCount() const override { return lair_.WaveCount(); }

private:
    // The hall is recorded when its wave control is made, which is before the slime has walked
    // there.
    std::unique_ptr<WaveEnemyControl> AcquireWaveEnemyControl(int index) override {
        LairRecords::HallReached(index);
        return std::make_unique<HallEnemies>(lair_, *this, index, lair_.Wave(index));
    }
    FbmLevelControl& lair_;
};

}  // namespace

REGISTER_MODE_LEVEL(FbmLevelControl, GameMode::Dungeons);

// WavesOf and SceneOf throw for a dungeon or difficulty without rows, so a level that exists has
// both.
FbmLevelControl::FbmLevelControl(const ProcedureData& data)
    : ModeLevel(data, GameMode::Dungeons, static_cast<float>(WavesOf(data).TotalLimitSec), "Lair"),
      DungeonsId(data.DungeonsId),
      Difficulty(data.Difficulty),
      scene_(SceneOf(data)) {
    CurrentWorldId = GetData<DataScene>().GetSceneData(scene_.SceneId)->WorldId;
    // Takes the place of the control that ModeLevel's constructor made. It has to be there before
    // Begin, which starts wave 0 on waves_.
    waves_ = std::make_unique<FbmWaveControl>(*this);
    world_ = CreateDungeonEffect(DungeonsId, Difficulty, *this);
}

int FbmLevelControl::WaveCount() const {
    // Not checked for null, since the constructor has already thrown where this row is missing.
    return GetData<DataSettingFbm>().GetWave(DungeonsId, Difficulty)->WaveCount;
}

// ---- its halls

void FbmLevelControl::InitControl() {
    const auto low = Area().GetPosInBattleAreaByName("hall/low"), high = Area().GetPosInBattleAreaByName("hall/high");
    if (!low || !high) throw std::runtime_error("battleAreas is not set.");
    // The two named points are opposite corners: (-5, -4) and (6, 8) make a hall 11 wide and 12
    // high. Hall, Seats and PlaceOf all derive from this rectangle, so it must be set before they
    // are asked.
    hall_ = {low->x, low->y, high->x - low->x, high->y - low->y};
    std::vector<engine::Rect> halls;
    for (int wave = 0; wave < WaveCount(); ++wave) halls.push_back(Hall(wave));
    ShowLairHalls(halls);
}
// Halls differ only in x: if the first starts at -5, that of wave 2 starts at -5 + 13 * 2 = 21.
engine::Rect FbmLevelControl::Hall(int wave) const {
    return {hall_.x + BetweenHalls * static_cast<float>(wave), hall_.y, hall_.w, hall_.h};
}

// Places are computed for the heroes given, not for SlimeCount; too few of them are only logged.
// Each place is lowered by half the slime's height, 0.95 at scale 1, to get from its middle to its
// feet.
std::vector<engine::Vec3> FbmLevelControl::Seats(std::size_t heroes) const {
    if (static_cast<int>(heroes) < scene_.SlimeCount)
        engine::Log::Error("需要{0}个参战的史莱姆，实际只配置了{1}个,请检查", scene_.SlimeCount, heroes);
    std::vector<engine::Vec3> seats;
    for (const TowerPositionInfo& place : SlimePositionCalculator::CalcPositions(
             scene_.SlimePosition, hall_, static_cast<int>(heroes), scene_.SlimeScale))
        seats.push_back(place.Position - engine::Vec3{0, scene_.SlimeScale * SlimeHeight / 2});
    return seats;
}
engine::Vec3 FbmLevelControl::PlaceOf(const EnemySpawnTimeData& enemy, int wave) const {
    return EnemyPositionCalculator::CalcEnemyPosition(scene_.EnemyRefreshType, scene_.EnemyRefreshGridRaw,
                                                      enemy.Level.PositionId, Hall(wave), wave);
}

// The table counts waves from 1, the code from 0. Only the lookup gets the + 1; GuardOf takes the
// index as it is.
ModeLevel::Spawns FbmLevelControl::Wave(int index) {
    Spawns wave;
    for (const DRSettingFbmWaveEnemy* row : GetData<DataSettingFbm>().GetWaveEnemies(DungeonsId, Difficulty, index + 1))
        wave.push_back(GuardOf(*row, Difficulty, index));
    return wave;
}

// ---- from hall to hall

void FbmLevelControl::Begin() {
    // Comes before the first wave is started, since wave controls report to LairRecords too.
    LairRecords::Begin(DungeonsId, Difficulty);
    BeginAfter(Announced, [this] { StartCombat(); });
}
// Reached from two sides: when the announcement has passed, and from Update when the walk is done.
void FbmLevelControl::StartCombat() {
    state_ = DungeonsGameState::Combat;
    // The exchange empties the list, so each thing moves on by one hall only once: from x = 2 to x
    // = 15. In the first hall the list is empty, and things that are gone by now are skipped.
    for (const auto& thing : std::exchange(taken_, {})) {
        if (!thing) continue;
        thing->GetNode().SetWorldPosition(thing->GetNode().WorldPosition() + engine::Vec3{BetweenHalls, 0});
        thing->GetNode().SetActive(true);
    }
    Clock().Resume();
    MasterEntity::Resume(BattleAreaName());
}

// Nobody is left here, and the next ones are about to come: until they are reached, nothing that the slime bears runs
// out.
void FbmLevelControl::OnWaveWon(int wave) {
    LairRecords::HallWon();
    if (wave + 1 < WaveCount()) Freeze();
}
void FbmLevelControl::Freeze() {
    MasterEntity::Pause(BattleAreaName());
    Towers().ClearProjectile();
}
// A cage, a domain, an ally: it isn't seen on the way, and lies in the next hall as it did in the last one.
void FbmLevelControl::TakeAlong() {
    for (EntityOnField* thing : engine::Stage::Entities().Root().GetAllInChildren<EntityOnField>()) {
        thing->GetNode().SetActive(false);
        taken_.emplace_back(thing);
    }
}
void FbmLevelControl::BeginSearching(int wave) {
    state_ = DungeonsGameState::Searching;
    Clock().Pause();
    MasterEntity::Pause(BattleAreaName());  // whoever has opened the settings since the last fall has ended that
    TakeAlong();
    EntityPlayer* player = Towers().entityPlayer();
    const engine::Vec3 now = player->GetNode().WorldPosition();
    // The slime heads for the seat it would have alone in the first hall, moved along by the
    // distance between the halls. A seat at x = -3.75 becomes 22.25 for wave 2; y stays as it is.
    player->SetTargetBattleArea({Hall(wave).x - hall_.x + Seats(1).front().x, now.y}, Hall(wave));
    Show("walk");
}
void FbmLevelControl::Update(engine::FrameTime frame) {
    ModeLevel::Update(frame);
    // Asked after the base's update, which may itself have ended the battle. While the game is
    // paused the walk stands still too.
    if (state_ != DungeonsGameState::Searching || Paused() || IsGameOver()) return;
    if (Towers().entityPlayer()->MoveToTarget(frame.dt)) StartCombat();
}
// During the walk, the pause set by BeginSearching must hold until StartCombat, so it is set again
// once the base has resumed.
void FbmLevelControl::Resume() {
    ModeLevel::Resume();
    if (state_ == DungeonsGameState::Searching) MasterEntity::Pause(BattleAreaName());
}
// Shifts by x instead of placing at x, which keeps the distances between the heroes.
void FbmLevelControl::MoveTowers(float x) {
    for (const EntityTower* tower : Towers().All())
        tower->GetNode().SetWorldPosition(tower->GetNode().WorldPosition() + engine::Vec3{x, 0});
}
void FbmLevelControl::Show(const char* clip) {
    for (EntityTower* tower : Towers().All()) tower->Play(clip, true);
}

// ---- its end

void FbmLevelControl::Settle(EnumGameOverType how) {
    state_ = DungeonsGameState::GameOver;
    // Anything but a success is only recorded, and rewards_ stays empty.
    if (how != EnumGameOverType::Success) return LairRecords::Lose(DungeonsId, how == EnumGameOverType::Leave);
    // The storing may happen later, when this level is gone. So the ids are copied, the level is
    // held by a Ref that is checked, and the rewards are set only after the commit.
    StoreNowOrLater([lair = engine::Ref<FbmLevelControl>(*this), dungeon = DungeonsId, difficulty = Difficulty] {
        DBComponent::AfterCommit([lair, won = LairRecords::Win(dungeon, difficulty)] {
            if (lair) lair->rewards_ = won;
        });
    });
}
EnumUIForm FbmLevelControl::Result(EnumGameOverType how) const {
    return how == EnumGameOverType::Success ? EnumUIForm::DungeonsGameOverSuccess : EnumUIForm::DungeonsGameOverFail;
}

}  // namespace kelvrax
