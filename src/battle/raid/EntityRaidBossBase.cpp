/*
 * Runs a boss that stands still, shrugs off control and strikes one hero at a time. OnStart places
 * it, lets it appear and begins the fight. From then on Strike opens a blow, and AttackTower
 * closes it and hands the hero to Land. Around that, TakeOver puts another clip in place of the
 * usual one for a while, WhenBelow waits for lost hit points, and DoMoveEntity sends something
 * flying to a hero and calls back on arrival.
 */
#include "battle/raid/EntityRaidBossBase.h"

#include <algorithm>

#include "battle/combat/DamageAction.h"
#include "battle/enemies/Heard.h"
#include "battle/modes/RaidLevelControl.h"
#include "battle/shots/Flight.h"
#include "battle/talents/GameTalentControl.h"
#include "framework/events/BattleEvents.h"

namespace kelvrax {
namespace {

constexpr float Everywhere = 1000;  // fifths of a unit
// Seconds. The phase, the clip's turn and the moment to which a held figure jumps share it, so
// they agree.
constexpr float Appears = 0.6f;

struct EntityDataFlight : EntityData {
    using EntityData::EntityData;
    // Both may be gone before the flight ends, so they are references that are checked each frame.
    engine::Ref<EntityRaidBossBase> Boss;
    engine::Ref<EntityTower> Target;
    float Seconds = 0;
    Acts::TowerCall OnArrival;
};

class EntityRaidFlight final : public EntityLogicEx {
    float left_ = 0;

    void OnShow() override {
        EntityLogicEx::OnShow();
        const auto* data = GetUserData().Get<EntityDataFlight>();
        left_ = data ? data->Seconds : 0;
    }
    void OnUpdate(engine::FrameTime frame) override {
        EntityLogicEx::OnUpdate(frame);
        const auto* data = GetUserData().Get<EntityDataFlight>();
        // If either side is out of the fight, the flight vanishes and OnArrival is not called.
        if (!data || !data->Boss || data->Boss->IsDead() || !data->Target || !data->Target->Stands()) return Hide();
        if (data->Boss->Level().Paused()) return;
        const float seconds = data->Boss->Level().Now().dt;
        const engine::Vec3 goal = data->Target->HitPoint().WorldPosition();
        const float distance = (goal - GetNode().WorldPosition()).Flat().Length();
        // The step is the share of the remaining way that this frame has of the remaining time.
        // With 0.5 s left, a frame of 0.1 s and 10 units to go, it flies 2; next frame 0.1 of 0.4
        // s over 8 units is 2 again. So it keeps its pace towards a hero who stands still and
        // still follows one who moves. In the last frame, or with no time given, the share is 1.
        const float share = left_ > seconds ? seconds / left_ : 1;
        left_ -= seconds;
        // Time that has run out counts as arrival, too.
        if (!FlyTo(GetNode(), goal, distance * share) && left_ > 0) return;
        data->OnArrival(*data->Target);
        Hide();
    }
};

}  // namespace

// Those that only strike
REGISTER_FOES(EntityRaidBossBase, "EntityRaidBoss1", "EntityRaidBoss2");
using EntityRaidBoss3 = Heard<EnumSound::tf_Boss3attack, EntityRaidBossBase>;
REGISTER_FOES(EntityRaidBoss3, "EntityRaidBoss3");

void EntityRaidBossBase::OnStart() {
    inBlow_ = false;
    AttackRange = Everywhere;
    Combat().AddActionControl("RaidBoss", ActionControlType::ImmuneControl);
    SetWalkClip("daiji");
    auto* raid = dynamic_cast<RaidLevelControl*>(&Level());
    raid ? raid->StandUp(*this) : StandBeforeHeroes();
    if (auto* bar = Find<engine::Node>("HealthBar")) bar->SetAlpha(raid ? 0 : 1);  // the raid's screen has its own
    Level().Tell(RaidBossShowingArgs{});
    // Kept apart from alone_, which later clips use as well: SetTimeSpacePause must know whether
    // it is the appearing that runs.
    appears_.Begin(Appears);
    TakeOver("chuxian", Appears);
    Fight();
}

// A raid says itself where its boss stands. On a road it stands where the heroes reach it.
void EntityRaidBossBase::StandBeforeHeroes() {
    constexpr float Below = 1.6f;
    const EntityPlayer* wall = Level().Towers().entityPlayer();
    if (wall) GetNode().SetWorldPosition({wall->GetRangePointX(), wall->GetEntityPlayerPointY() - Below});
}

// Heroes strike it also while it appears. Held at the beginning of that, it would stand there unseen.
void EntityRaidBossBase::SetTimeSpacePause() {
    auto* figure = Find<engine::Puppet>("imgIcon");
    if (figure && appears_.Running()) figure->SetTime(Appears);
    EntityEnemy::SetTimeSpacePause();
}

void EntityRaidBossBase::TakeOver(std::string_view clip, float seconds, bool thenStrikes) {
    // Begin ends an earlier takeover, so the new ending is added after it, and the clip is played
    // last, lest the old ending's walk replace it.
    alone_.Begin(seconds);
    alone_.AtEnd([this, thenStrikes] {
        Play("walk", true);
        if (thenStrikes) StrikeAtOnce();
    });
    Play(clip);
}

void EntityRaidBossBase::WhenBelow(float share, Call call) {
    Every(0, [this, share, call = std::move(call), done = false]() mutable {
        // Reaching the share is enough: of 1000 hit points, 0.5 calls at 500. It calls once, even
        // if the boss is cured and falls below again.
        if (done || HP() > MaxHP() * share) return;
        done = true;
        call();
    });
}

void EntityRaidBossBase::Strike() {
    // Set before the base strikes, so a blow that lands within that call still leaves it false.
    inBlow_ = true;
    EntityEnemy::Strike();
}
// Allies never stand in its way.
void EntityRaidBossBase::AttackTower() {
    // Cleared before the target is looked up, so a blow that finds nobody ends as well.
    inBlow_ = false;
    if (EntityTower* tower = AttackedTower()) Land(*tower);
}
void EntityRaidBossBase::Land(EntityTower& tower) {
    const float damage = FinalDamage(&tower);
    Blow(tower, damage, BuffGroup(&tower));
}

// The talents' reduction is taken off first, unlike in DoSkillDirectAttackTower, which passes the
// damage on as it is.
void EntityRaidBossBase::DoSkillAttackTower(EntityTower& tower, float damage) {
    Hit(tower, static_cast<float>(Level().Talents().CalculateDamageAfterReduction(tower, damage)));
}
void EntityRaidBossBase::DoSkillDirectAttackTower(EntityTower& tower, float damage) {
    if (damage > 0) DamageActionEx::CreateDirectHp(&Combat(), &tower.Combat(), damage).ApplyDamage();
}
void EntityRaidBossBase::BlowSurely(EntityTower& tower, float damage, std::vector<BuffInfo> buffs) {
    Level().Towers().EnemyAttackTower(*this, &tower, {.value = damage, .buffs = std::move(buffs), .ignoreDodge = true});
}

// The caller's function runs only if the flight arrives, so nothing that must happen in any case
// belongs in it.
void EntityRaidBossBase::DoMoveEntity(engine::RowId entity, engine::Vec3 from, EntityTower& to, float seconds,
                                      TowerCall onArrival) {
    EntityDataFlight data(from);
    data.Boss = *this;
    data.Target = to;
    data.Seconds = seconds;
    data.OnArrival = std::move(onArrival);
    ShowEntity<EntityRaidFlight>(entity, std::move(data));
}

}  // namespace kelvrax
