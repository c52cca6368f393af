/*
 * Runs one battle from entry to result: it owns the controls for waves, towers, allies, talents
 * and world effects, and hands them each frame in a fixed order. OnEnter has to come before
 * Update, because it loads the world's row, gives the talents their team and starts the first
 * wave. Win and Gameover both close the battle through Finish and then ShowResult; over_, set in
 * Finish, stops further frames and a second ending. Where CheckCanRevive allows it, a first
 * failure opens the revive form instead, and ReviveSlime starts the same wave again.
 */
#include "battle/LevelControl.h"

#include <algorithm>

#include "battle/combat/MasterEntity.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/perks/Phase.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/waves/WorldWaveControl.h"
#include "battle/worldeffects/WorldEffectBase.h"
#include "data/player/Worlds.h"
#include "data/player/relics/NatureGrimoire.h"
#include "data/player/talents/Loadout.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "engine/base/Log.h"
#include "ui/OpenUIForm.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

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

}  // namespace

LevelControl::LevelControl(std::string battleAreaName) : LevelControl(0, {}, std::move(battleAreaName)) {}
// Members are built in the order of their declaration, so root_ must be declared before lasting_,
// which dereferences it here.
LevelControl::LevelControl(int worldId, const std::vector<int>& team, std::string battleAreaName)
    : CurrentWorldId(worldId),
      battleAreaName_(std::move(battleAreaName)),
      team_(team, worldId),
      talents_(std::make_unique<GameTalentControl>(*this)),
      allies_(std::make_unique<AllianceControl>(*this)),
      root_(std::make_unique<Root>(*this)),
      lasting_(std::make_unique<Phase>(*root_)) {
    towers_ = std::make_unique<TowerControl>(*this);
    waves_ = std::make_unique<WorldWaveControl>(*this, worldId);
    world_ = WorldEffectFactory::CreateWorldEffect(worldId, *this);
}

// Enemies and heroes still ask the battle while they go.
LevelControl::~LevelControl() {
    // All this happens in the body, since the members themselves are destroyed only after it.
    // Lasting effects end first, while allies, waves and towers are still there.
    lasting_->EndAll();
    allies_->ClearAlliance();
    waves_.reset();
    towers_->HideAllEntity();
    HideAllEntity();
}

void LevelControl::OnEnter() {
    const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(CurrentWorldId);
    if (!world) throw std::runtime_error(fmt::format("Load worldId param invaild '{}'.", CurrentWorldId));
    RealWorldId = world->Row.RealWorldId;
    // Read at the start, so that the result shows the best wave from before this battle.
    BestIdLast = MemberDataManager::GetGameWorldDto(CurrentWorldId).MaxWave;
    // Reads the loadouts anew with each call, so a talent that is refreshed in mid-battle sees
    // them as they are then, not as they were on entry.
    const auto loadouts = [this] {
        std::vector<Loadout> team;
        for (const int slime : team_.TowerIdList()) team.push_back(LoadoutOf(slime));
        return team;
    };
    talents_->SetTeam(loadouts());
    On<HolySoringBuffRefreshArgs>([this, loadouts](const HolySoringBuffRefreshArgs& buff) {
        if (buff.TalentId != 0) talents_->RefreshTalent(buff.TalentId, loadouts());
    });
    InitControl();
    towers_->OnEnter(team_.TowerIdList());
    FireNow(PlayerSilverChangeEventArgs{CountChange::Add, purse_.SilverNum});
    MemberDataManager::AddGameCount(CurrentWorldId);
    // Last, when talents, towers and the silver display are ready for the first enemies.
    waves_->StartWave(0);
}
// Nothing to do here. OnEnter calls it when the talents know their team, but before the towers
// enter and the first wave starts.
void LevelControl::InitControl() {}

Loadout LevelControl::LoadoutOf(int towerId) const {
    return Loadout::OfPlayer(towerId);
}

void LevelControl::Update(engine::FrameTime frame) {
    // Counts before the check below, so it goes on while the battle is paused or over.
    LevelSpendTime += frame.dt;
    if (paused_ || over_) return;
    // While a skill stops time the first value is 0: with a frame of 0.02 s WaveSpendTime stands
    // still, LevelSpendTime still grows by 0.02, and the third value keeps the 0.02 for whoever
    // moves on regardless.
    now_ = {GetTimeSpacePause() ? 0 : frame.dt, frame.real, frame.dt};
    WaveSpendTime += now_.dt;
    time_.Advance(now_);
    waves_->Update(now_);
    towers_->Update(now_);
    allies_->Update(now_);
    world_->Update(now_);
}
int LevelControl::CurrentWaveIndex() const {
    return waves_->CurrentWaveIndex();
}
void LevelControl::EachEnemy(const std::function<void(EntityTargetable&)>& action) {
    root_->EachEnemy([&](EntityEnemy& enemy) { action(enemy); });
}

void LevelControl::Pause() {
    paused_ = true;
    MasterEntity::Pause();
}
void LevelControl::Resume() {
    paused_ = false;
    MasterEntity::Resume();
}

// ---- a skill stops time

bool LevelControl::GetTimeSpacePause() const {
    return MasterEntity::GetTimeSpacePause(battleAreaName_);
}
// Marks the area as stopped, then each enemy and each tower that isn't immune. Projectiles are
// cleared, so none hangs in the air until time goes on.
void LevelControl::DoSkillTimeSpacePause() {
    MasterEntity::TimeSpacePause(battleAreaName_);
    root_->EachEnemy([](EntityEnemy& enemy) { enemy.SetTimeSpacePause(); });
    for (EntityTower* tower : towers_->All())
        if (!tower->IsImmuneTimeSpacePause) tower->SetTimeSpacePause();
    towers_->ClearProjectile();
}
void LevelControl::DoSkillTimeSpaceResume() {
    MasterEntity::ResumeTimeSpacePause(battleAreaName_);
    if (waves_->HasWave())
        for (EntityEnemy* enemy : waves_->CurrentWaveEnemyControl().Enemies()) enemy->ReSumeTimeSpacePause();
    // Every tower, immune or not: one whose immunity began during the stop would otherwise stay
    // frozen.
    for (EntityTower* tower : towers_->All()) tower->ReSumeTimeSpacePause();
}

// ---- the end

void LevelControl::CompleteWaveEndCallback(int) {
    const int next = CurrentWorldId + 1;
    const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(next);
    const GameWorldData* own = GetData<DataGameWorld>().getGameWorldData(CurrentWorldId);
    // The next world counts only if it has the same mode and is open; after world 12 that is 13.
    // At the end of a mode nothing follows.
    const bool follows = world && own && world->Row.GameMode == own->Row.GameMode &&
                         MemberDataManager::BoolWorldOpen(world->Row.GameMode, next);
    // Asked before UnLockWorld below, so the result can tell a world that opens just now from one
    // that was open before. Without a next world it is true: there is nothing new to show.
    const bool unlocked = !follows || MemberDataManager::GetGameWorldDto(next).UnLocket;
    Win(unlocked);
    if (follows) MemberDataManager::UnLockWorld(next);
}

void LevelControl::Win(bool unlocked) {
    if (over_) return;
    Finish(EnumGameOverType::Success, true);
    ShowResult(EnumGameOverType::Success, unlocked, true);
    MemberDataManager::AddWorldRepeatsById(CurrentWorldId);
}

void LevelControl::Gameover(EnumGameOverType type, bool pause) {
    if (over_) return;
    // The offer returns without setting over_, so the battle can still go on, or be ended by a
    // later call.
    if (type == EnumGameOverType::Fail && reviveCount == 0 && CheckCanRevive()) {
        if (pause) Pause();
        OpenUIForm(EnumUIForm::GameRevive, UIGameReviveOpenParam{engine::Ref<LevelControl>(this)});
        return;
    }
    Finish(type, pause);
    ShowResult(type, true, false);
}

void LevelControl::Finish(EnumGameOverType type, bool pause) {
    // Drops still on the ground must be collected before the purse is saved, or their gold would
    // miss the last payout.
    if (waves_->HasWave()) waves_->CurrentWaveEnemyControl().CollectDrops();
    purse_.SaveWaveCoinNum();
    over_ = true;
    const GameMode mode = GetGameMode();
    if (mode == GameMode::Normal || mode == GameMode::Hard || mode == GameMode::Hell)
        NatureGrimoire::TryIncreaseBattleCount(LoadoutOf(team_.MainTowerId()));
    // The stop is kept under the area's name, not in this object, so it would outlast the battle.
    if (GetTimeSpacePause()) MasterEntity::ResumeTimeSpacePause(battleAreaName_);
    if (pause) Pause();
    Fire(GameStateUpdateEventArgs{type == EnumGameOverType::Success ? "Victory" : "Defeat", 0});
}

void LevelControl::ShowResult(EnumGameOverType type, bool unlocked, bool won) {
    const bool multi = GetGameMode() == GameMode::Hard || GetGameMode() == GameMode::Hell;
    const EnumUIForm form = won ? (multi ? EnumUIForm::MultiModeGameOverSuccess : EnumUIForm::GameOverSuccess)
                                : (multi ? EnumUIForm::MultiModeGameOver : EnumUIForm::GameOver);
    OpenUIForm(form, UIGameOverFormOpenParam{.Type = type,
                                             .WorldId = CurrentWorldId,
                                             .RealWorldId = RealWorldId,
                                             .StarCount = CurrentWaveIndex() + (won ? 1 : 0),
                                             .BestId = BestIdLast,
                                             .CoinNum = purse_.CoinNum,
                                             .MonthlyCardCoinNum = purse_.MonthlyCardCoinNum,
                                             .UnLock = unlocked,
                                             .levelControl = engine::Ref<LevelControl>(this)});
}

// With this answer Gameover goes straight to the result.
bool LevelControl::CheckCanRevive() const {
    return false;
}

void LevelControl::ReviveSlime(bool paid) {
    const IncomeAttribute income = talents_->FindIncomeAttribute();
    const float perWave = static_cast<float>(income.coinBonuseachWave + income.coinBonuseach50kills);
    // A share of what the waves so far would have brought, with fractions dropped. At 50 silver
    // per wave and index 9 that is 50 * 10 = 500, of which a paid revive returns 100 and another
    // 50.
    const int refund = static_cast<int>(perWave * static_cast<float>(CurrentWaveIndex() + 1) / (paid ? 5 : 10));
    // The old wave and the allies have to go before the towers revive, because StartWave below
    // begins the same index afresh.
    waves_->StopForRevive();
    allies_->ClearAlliance();
    towers_->ReviveTower(paid ? 1 : 0.5f);
    // Added directly, so the wave's silver income doesn't include it.
    purse_.SilverNum += refund;
    Fire(PlayerWaveCoinTipEventArgs{EnumWaveCoinTip::Revive, refund});
    FireNow(PlayerSilverChangeEventArgs{CountChange::Add, purse_.SilverNum});
    waves_->StartWave(CurrentWaveIndex());
    if (paused_) Resume();
}

}  // namespace kelvrax
