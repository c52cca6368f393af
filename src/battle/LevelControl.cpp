/*
 * Holds one battle together: it builds the controls, passes them each frame, stops and resumes
 * them, and ends the battle once. OnEnter prepares the team and the controls and then starts the
 * waves; from there Update moves everything with now_. Three states hold it back: paused_ and
 * over_ stop Update altogether, while a skill that stops time leaves it running with a step of 0.
 * That last state is kept by MasterEntity under the name of the battle area. Every way to the end
 * goes through Gameover.
 */
#include "battle/LevelControl.h"

#include <algorithm>

#include "battle/combat/MasterEntity.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/developer/GameTestData.h"
#include "battle/level/ThisPlayer.h"
#include "battle/perks/Phase.h"
#include "battle/screens/GameControl.h"
#include "battle/statistics/BattleStatistics.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/waves/WorldWaveControl.h"
#include "battle/worldeffects/WorldEffectBase.h"
#include "data/EnumEntity.h"
#include "data/tables/heroes/DataWall.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "engine/app/Scene.h"
#include "engine/base/Random.h"
#include "engine/motion/Drift.h"
#include "engine/motion/Puppet.h"
#include "net/archive/BuiltinDataComponent.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

// Compared with the attack speed times the speed of the clock, so a faster game reaches it sooner.
constexpr float TooFastToRead = 10;  // shots a second

// What belongs to nobody on the field
class Root final : public Acting<engine::Scope> {
public:
    explicit Root(LevelControl& level) : level_(level) {}
    LevelControl& Level() const override { return level_; }
    CombatEntity* Actor() const override { return nullptr; }
    engine::Vec3 ShotsFrom() const override { return {}; }

private:
    LevelControl& level_;
};

std::vector<EntityEnemy*> EnemiesOf(const WorldWaveControl& waves) {  // those beside others, too
    // Without a wave there is no enemy control to ask. The list made below is a copy, so adding
    // the special ones doesn't touch the wave's own.
    if (!waves.HasWave()) return {};
    std::vector<EntityEnemy*> all = waves.CurrentWaveEnemyControl().Enemies();
    for (EntityEnemy* special : waves.CurrentWaveEnemyControl().Specials()) all.push_back(special);
    return all;
}

// Only their figures: whoever is hidden meanwhile comes back with its own speed.
void SetFigureSpeed(const WorldWaveControl& waves, float speed) {
    for (const EntityEnemy* enemy : EnemiesOf(waves))
        if (auto* figure = enemy->Find<engine::Puppet>("imgIcon")) figure->SetSpeed(speed);
}

void HoldScenery(bool hold) {
    for (engine::Drift* air : engine::Scene::Root().GetAllInChildren<engine::Drift>())
        hold ? air->Pause() : air->Resume();
}

}  // namespace

LevelControl::LevelControl(std::string battleAreaName) : LevelControl(0, {}, std::move(battleAreaName)) {}
// lasting_ is built from *root_, so root_ must be declared before it in the class: members are
// initialised in the order of their declaration, whatever the order here.
LevelControl::LevelControl(int worldId, const std::vector<int>& team, std::string battleAreaName)
    : CurrentWorldId(worldId),
      battleAreaName_(std::move(battleAreaName)),
      owner_(std::make_unique<ThisPlayer>(*this)),
      team_(team, worldId),
      talents_(std::make_unique<GameTalentControl>(*this)),
      allies_(std::make_unique<AllianceControl>(*this)),
      root_(std::make_unique<Root>(*this)),
      lasting_(std::make_unique<Phase>(*root_)),
      area_(std::make_unique<BattleAreaControl>(*this)),
      casts_(std::make_unique<GameSkillCastControl>(*this)) {
    // These are given the battle itself, and are made when all the members above are in place.
    towers_ = std::make_unique<TowerControl>(*this);
    waves_ = WorldWaveControl::Create(*this, worldId);
    world_ = WorldEffectFactory::CreateWorldEffect(worldId, *this);
}

// Enemies and heroes still ask the battle while they go.
LevelControl::~LevelControl() {
    lasting_->EndAll();
    allies_->ClearAlliance();
    // Ended by hand while towers_ still exists, and not left to the order in which the members are
    // destroyed.
    waves_.reset();
    towers_->HideAllEntity();
    HideAllEntity();
}

void LevelControl::OnEnter() {
    const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(CurrentWorldId);
    // A world that isn't in the table counts as 0.
    RealWorldId = world ? world->Row.RealWorldId : 0;
    rates_ = Owner().Rates();
    talents_->SetTeam(Loadouts());
    On<HolySoringBuffRefreshArgs>([this](const HolySoringBuffRefreshArgs& buff) {
        if (buff.TalentId != 0 && Owner().IsReported()) talents_->RefreshTalent(buff.TalentId, Loadouts());
    });
    InitControl();
    towers_->OnEnter(team_.TowerIdList());
    casts_->OnEnter();
    Tell(PlayerSilverChangeEventArgs{CountChange::Add, purse_.SilverNum});
    // Comes last: the first wave may start only when the towers and the casts have been entered.
    Begin();
}
void LevelControl::Begin() {
    const int first = FastTravelController::FastTravelWaveIndex();
    // An index past the last wave starts from the beginning: with 20 waves, 19 is taken and 20
    // becomes 0.
    waves_->StartWave(first < waves_->WaveCount() ? first : 0);
}
std::vector<Loadout> LevelControl::Loadouts() const {
    std::vector<Loadout> team;
    for (const int slime : team_.TowerIdList()) team.push_back(Owner().LoadoutOf(slime));
    return team;
}

void LevelControl::Update(engine::FrameTime frame) {
    // Counts on during a pause and after the end, unlike WaveSpendTime, which also stands still
    // while a skill stops time.
    LevelSpendTime += frame.dt;
    if (paused_ || over_) return;
    // While a skill stops time the first value is 0 and the last one keeps the true length: a
    // frame of 0.02 s gives 0, the real time and 0.02.
    now_ = {GetTimeSpacePause() ? 0 : frame.dt, frame.real, frame.dt};
    WaveSpendTime += now_.dt;
    time_.Advance(now_, AllWait());
    waves_->Update(now_);
    // Only heroes, casts and allies are held back here; the waves and the world are still updated.
    if (!TeamWaits()) {
        towers_->Update(now_);
        casts_->Update(now_);
        allies_->Update(now_);
    }
    world_->Update(now_);
}
AppMetricaDataDto LevelControl::Source(const char* name) const {
    return {.Action = "get",
            .Screen = "level",
            .Source = name,
            .ItemId = fmt::format("world_{}_wave_{}", CurrentWorldId, CurrentWaveIndex()),
            .Type = "material"};
}
int LevelControl::CurrentWaveIndex() const {
    return waves_->CurrentWaveIndex();
}
void LevelControl::EachEnemy(const std::function<void(EntityTargetable&)>& action) {
    root_->EachEnemy([&](EntityEnemy& enemy) { action(enemy); });
}

// Not what the player doesn't want to read, but for giants, who choose themselves, and in the lair. Heroes that shoot
// faster than anybody can follow show only the hits that stand out, and of these each second one; what is only seen
// takes nothing from the battle's chance.
bool LevelControl::ShowsNumber(engine::RowId entity) const {
    const GameMode mode = GetGameMode();
    if (mode == GameMode::GuildRaid) return true;
    const auto isOne = [entity](std::initializer_list<EnumEntity> of) {
        return std::ranges::count(of, static_cast<EnumEntity>(entity.value)) > 0;
    };
    if (isOne({EnumEntity::Bossjured, EnumEntity::BossCriticalStrike, EnumEntity::BossMiss})) return true;
    const bool ofSlime = isOne({EnumEntity::SlmInjured, EnumEntity::SlmCritical, EnumEntity::SlmMiss});
    const GameTestData& test = GameTestData::Now();
    const bool wanted = GameControl::CanShowDamageTips() && (ofSlime ? test.isTowerDamageTips : test.isEnemyDamageTips);
    // In the dungeons the numbers are shown even if the player has turned them off.
    if (!wanted && mode != GameMode::Dungeons) return false;
    const EntityTower* main = towers_->MainEntityTower();
    // Numbers of the heroes' own injuries are never thinned out, nor is anything without a main
    // hero who acts. An attack speed of 6 at double clock speed makes 12 and goes on to the
    // stricter choice below.
    if (ofSlime || !main || !main->Actor() || main->AttackSpeed() * engine::Clock::Speed() < TooFastToRead) return true;
    // Drawn by chance, so two hits in a row may both show or both be missing. Being static, the
    // generator runs on from one battle to the next.
    static engine::XorShiftRandom chance(1);
    return isOne({EnumEntity::DeadHit, EnumEntity::CriticalStrike, EnumEntity::Miss}) && chance.Range(0, 100) < 50;
}

engine::RowId LevelControl::Wall() const {
    const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(CurrentWorldId);
    // An unknown world gets wall 1. If the table lacks the wall, this throws, as there is no id to
    // return.
    const WallData* wall = GetData<DataWall>().GetWallData(world ? world->WallId : 1);
    if (!wall) throw std::runtime_error("there is no wall for this world");
    return wall->BaseWall;
}
// On the wall, which is lower in the hardest chapters
std::vector<engine::Vec3> LevelControl::Seats(std::size_t heroes) const {
    constexpr float Usual = 5.43f;  // its height where those places are
    std::vector<engine::Vec3> seats = FightSlimeControl::GetTowerPos(heroes);
    // Moves every seat by the wall's distance from the usual height: a wall at 4.43 lowers them by
    // 1. Without a wall entity they stay as they are.
    if (const EntityPlayer* wall = towers_->entityPlayer())
        for (engine::Vec3& seat : seats) seat.y += wall->GetNode().WorldPosition().y - Usual;
    return seats;
}
EnumUIForm LevelControl::Screen() const {
    return EnumUIForm::GameSceneView;
}

bool LevelControl::AnnouncesBosses() const {
    return GetGameMode() != GameMode::Champion && GetGameMode() != GameMode::GuildRaid;
}

// ---- its end

void LevelControl::Gameover(EnumGameOverType type, bool pause) {
    // The first end counts: leaving after a victory changes nothing.
    if (!over_) Finish(type, pause);
}
void LevelControl::CompleteWaveEndCallback(int) {
    Gameover(EnumGameOverType::Success, true);
}
void LevelControl::Leave() {
    Gameover(EnumGameOverType::Leave, true);
}
void LevelControl::Finish(EnumGameOverType type, bool pause) {
    if (waves_->HasWave()) waves_->CurrentWaveEnemyControl().CollectDrops();
    // Set before the rest, so that an end or a stop of time that is asked for during the next
    // steps does nothing.
    over_ = true;
    now_ = {};  // what flies stands still
    // Also holds the area when pause is false; paused_ and the figures are then left alone.
    MasterEntity::Pause(battleAreaName_);
    // Has to come before Pause: it wakes enemies and heroes, and Pause then sets the figures'
    // speed to 0 as the last word.
    if (GetTimeSpacePause()) DoSkillTimeSpaceResume();
    if (pause) Pause();
    SoundExtension::StopHums();  // whoever makes them stands still now, and would never end them
    // Whatever isn't a success is told as a defeat, leaving included.
    Tell(GameStateUpdateEventArgs{type == EnumGameOverType::Success ? "Victory" : "Defeat", 0});
    BuiltinDataComponent::Instance().RenewSaveGameData();
}

void LevelControl::Pause() {
    paused_ = true;
    MasterEntity::Pause(battleAreaName_);
    SetFigureSpeed(*waves_, 0);
}
// After the end this sets the figures going again, but Update still returns because of over_.
void LevelControl::Resume() {
    paused_ = false;
    MasterEntity::Resume(battleAreaName_);
    SetFigureSpeed(*waves_, 1);
}

// ---- a skill stops time

bool LevelControl::GetTimeSpacePause() const {
    return MasterEntity::GetTimeSpacePause(battleAreaName_);
}
// Shots in the air are lost. Who is dying goes on with that.
void LevelControl::DoSkillTimeSpacePause() {
    if (over_) return;  // by the cast that would stop time
    MasterEntity::TimeSpacePause(battleAreaName_);
    for (const auto& slot : towers_->Slots()) {
        EntityTower* tower = slot->entityTower();
        // An immune hero keeps both its movement and its target. A slot may also be empty.
        if (!tower || tower->IsImmuneTimeSpacePause) continue;
        tower->SetTimeSpacePause();
        slot->ClearAttackEnemy();
    }
    towers_->ClearProjectile();
    for (EntityEnemy* enemy : EnemiesOf(*waves_)) {
        if (enemy->IsDead()) continue;
        enemy->SetTimeSpacePause();
        enemy->ResetDamageBefore();
    }
    HoldScenery(true);
}
void LevelControl::DoSkillTimeSpaceResume() {
    MasterEntity::ResumeTimeSpacePause(battleAreaName_);
    // Nobody is left out here, unlike at the stop: immune heroes and dying enemies get the call
    // too.
    for (EntityEnemy* enemy : EnemiesOf(*waves_)) enemy->ReSumeTimeSpacePause();
    for (EntityTower* tower : towers_->All()) tower->ReSumeTimeSpacePause();
    HoldScenery(false);
}

}  // namespace kelvrax
