/*
 * Runs an enemy from its entrance until its body is gone. DoUpdate chooses one course each frame:
 * lying dead, behaving freely, striking on while held, or standing. Behave finds a target, then
 * strikes or walks; Strike starts a swing, and StrikeOn counts it down to the blow, which goes to
 * an ally in the way or to a tower. Death passes through OnReceiveDead, which may still save it,
 * and Dead, after which Lie counts the time to the coin and to hiding. OnShow puts the state back
 * at each appearance, so new fields that carry state belong there too.
 */
#include "battle/enemies/EntityEnemy.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/abilities/AddStatusAction.h"
#include "battle/buffs/StatusAbility.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/developer/GameTestData.h"
#include "battle/enemies/Bring.h"
#include "battle/entities/EntityParticle.h"
#include "battle/shots/EntityEnemyShot.h"
#include "battle/waves/WorldWaveControl.h"
#include "battle/worldeffects/WorldEffectBase.h"
#include "data/tables/enemies/DataEnemy.h"
#include "engine/base/Clock.h"
#include "framework/events/BattleEvents.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr float Yards = TowerControl::YardsMultiple;
constexpr float KnockTime = 0.8f, KnockPause = 1;
constexpr float StopLine = -2.5f, BigStopLine = -2;  // nobody walks further left
constexpr engine::Color Furious{1, 0.55f, 0.5f};
constexpr float StrongAfter = 0.1f;
constexpr float DropAfter = 0.3f, LieWithoutRow = 1.6f;
constexpr int NewEnemyMark = 4308;
constexpr float AlliesSeen = 6.4f;  // from the wall, by those who shoot
constexpr float RowHeight = 1;      // who stands further up or down is passed by

// The first hero's talents may take a share of it.
void LoseCriticalResistance(const EntityEnemy& enemy) {
    const EntityTower* first = enemy.Level().Towers().MainEntityTower();
    FloatNumeric& resistance = enemy.Combat().Attributes()->CriticalResistance();
    // The rate is added to 1: at -0.2 a resistance of 0.5 becomes 0.4. Without a first hero it
    // stays as it is.
    if (first)
        resistance.SetBase(resistance.Value * (1 + first->Attribute(AttributeType::TargetCriticalResistanceRate)));
}

bool Reaches(const EntityEnemy& enemy, const EntityAllianceBase& ally) {
    const float reach = enemy.AttackRange / Yards;
    if (!enemy.IsLongRange()) {
        const engine::Vec3 way = enemy.GetNode().WorldPosition() - ally.GetNode().WorldPosition();
        const float step = enemy.MoveSpeed() * enemy.Level().Now().dt / Yards;  // a long one ends behind the ally
        // Usually this is 0, so the ally must be in front. With a reach of 0.2 and a step of 0.5
        // it is -0.3, and an ally that was just overrun by 0.25 still stops the enemy.
        const float nearest = std::min(reach - step, 0.f);
        return !ally.CanOnlyLongRange() && way.x > nearest && way.x <= reach && std::abs(way.y) < RowHeight;
    }
    const engine::Vec3 from = enemy.HarmPoint().WorldPosition(), way = from - ally.GetHurtPos();
    const EntityPlayer* wall = enemy.Level().Towers().entityPlayer();
    const bool close = wall && from.x - wall->GetWallPointX() < AlliesSeen && enemy.InReach();  // heroes can shoot back
    // Shots measure the straight distance, so the limit on rows above doesn't hold for them.
    return close && way.x > 0 && way.Flat().Length() < reach;
}
// A decoy draws shots from the others.
EntityAllianceBase* AllyInTheWay(const EntityEnemy& enemy) {
    EntityAllianceBase* first = nullptr;
    for (EntityAllianceBase* ally : enemy.Level().Allies().Allies()) {
        if (!ally->CanHurt() || ally->IsDead() || !Reaches(enemy, *ally)) continue;
        // A decoy ends the search at once, while any other ally is only remembered, as a decoy may
        // still follow. Melee enemies don't get here with one, because Reaches refuses it to them.
        if (ally->CanOnlyLongRange()) return ally;
        if (!first) first = ally;
    }
    return first;
}

}  // namespace

REGISTER_FOES(EntityEnemy, "EntityEnemy");

bool EntityEnemy::IsLongRange() const {
    // A projectile is enough to make it a shooter, whatever its range type says.
    return Data().EnemyRangeType == "LongRange" || Data().ProjectileEntityId > 0;
}

float EntityEnemy::PartOfHealth(float share) const {
    // In a guild raid harm measured by a share of health comes to nothing.
    return Level().GetGameMode() == GameMode::GuildRaid ? 0 : share * MaxHP();
}

void EntityEnemy::OnShow() {
    EntityTargetable::OnShow();
    // Without spawn data there is no level to read from, so the rest is skipped.
    if (!Spawned()) return;
    const DREnemyLevel& level = Element().Spawn.Level.DrEnemyLevel;
    // A range below 1 in the table counts as 1.
    AttackRange = std::max(static_cast<float>(level.AttackRange), 1.f);
    belongWaveIndex = Wave() ? Wave()->WaveIndex() : 0;
    AttackPriority = 99;
    IsFristAttack = isSummon = IsEaten = clearWaveFlag = hasElementsStun = false;
    Thoms = StunCD = KnockCD = SlownDownCD = 0;
    ParentEntityEnemy = Spawned()->parentEntityEnemy;
    atTarget_ = striking_ = blowPending_ = walking_ = false;
    ally_.Reset();
    facesAlly_ = false;
    sinceStrike_ = untilBlow_ = untilStruck_ = knockLeft_ = knockBy_ = casting_ = passedByFor_ = flyFor_ = 0;
    canAttacked_ = needCheckNewEnemyTip_ = true;
    wasHalfDead_ = wasLow_ = false;
    // Bosses keep to their first clip unless told otherwise, the others go through theirs in turn.
    strikeClip_ = IsBoss() ? 0 : InTurn;
    strikes_ = 0;
    walkClip_ = "walk";
    strong_ = {};
    untilDrop_ = DropAfter;
    untilGone_ = Data().DeadSpineTime > 0 ? Data().DeadSpineTime : LieWithoutRow;
    marks_.Begin(BuffMarks::Enemy, Combat(), EnemyId(), IsBig());
    frost_.Reset();
    Combat().monsterType = Data().EnemyType;
    Combat().monsterRangeType = Data().EnemyRangeType;
    Combat().IsRangedUnit = IsLongRange();
    Combat().EnemyAttackTowerDto = EnemyAttackTowerDto{.CriticalRate = level.CriticalRate,
                                                       .CriticalMultiplier = level.CriticalMultiplier,
                                                       .SplashRate = level.SplashRate,
                                                       .SplashMultiplier = level.SplashMultiplier,
                                                       .BaseCriticalMultiplier = level.CriticalMultiplier,
                                                       .BaseCriticalRate = level.CriticalRate,
                                                       .ArmorPenetration = level.ArmorPenetration};
    if (figure_) {
        figure_->SetSpeed(1);
        figure_->SetClipSpeed(1);
        figure_->SetColor({});
    }
    Play("walk", true);
    // What follows needs a level; elsewhere only the figure is shown.
    if (!Battle()) return;
    LoseCriticalResistance(*this);
    ReadParams();
    OnStart();
    Level().World().WorldAttributeToEnemy(*this);
    // Comes after the changes to its attributes above, just as it follows the new health in Rise
    // and TakeAfterParent.
    ResetDamageBefore();
}

void EntityEnemy::OnHide() {
    if (Battle()) EndAll();
    marks_.End();
    lent_.clear();
    EntityTargetable::OnHide();
}

void EntityEnemy::Play(std::string_view clip, bool loop, Call done) {
    // Callers always ask for "walk", and walkClip_ decides which clip that is. Asking for the clip
    // by its own name would leave walking_ false.
    walking_ = clip == "walk";
    if (figure_) figure_->Play(walking_ ? walkClip_ : clip, loop, std::move(done));
}
void EntityEnemy::SetWalkClip(std::string clip) {
    walkClip_ = std::move(clip);
    // The new clip shows at once if it is walking, else with its next step.
    if (walking_) Play("walk", true);
}
void EntityEnemy::SetSecondRedAni() {
    if (figure_) figure_->SetColor(Furious);
}
void EntityEnemy::Look(std::string_view sprite) {
    if (figure_) figure_->SetSprite(engine::Sprites::Find(sprite));
}

// The dead lie for a while; who was swallowed neither moves nor ages.
void EntityEnemy::DoUpdate(const BattleTime& time) {
    if (IsEaten) return;
    if (needCheckNewEnemyTip_) ShowNewEnemyTip();
    // Runs ahead of the checks below, so cooldowns go on while it is held and after its death.
    CountDown(time.dt);
    // The dead count by another time than the living, who act only while dt is above 0.
    if (IsDead()) return Lie(time.on);
    if (time.dt > 0 && Combat().CanMove()) return Behave(time.dt);
    if (time.dt > 0 && StrikesWhileHeld()) return StrikeOn(time.dt);
    // It is free but no time has passed, so its clip is left alone.
    if (Combat().CanMove()) return;
    const bool swinging = striking_ && untilStruck_ > untilBlow_;
    // The standing clip replaces the swing, so nothing is left to play after the blow. With 0.2 to
    // the blow and 0.5 to the end, both become 0.2, and once it is free the blow lands and the
    // swing ends together. The next held frame finds them equal and doesn't start the clip again.
    if (swinging) untilStruck_ = untilBlow_;  // its blow is only put off
    if (walking_ || swinging) Play("daiji", true);
}

// Screens introduce an enemy that the player has never met, as soon as it is in sight and has made its entrance. They
// stop the battle for that; whoever came with it has to wait.
void EntityEnemy::ShowNewEnemyTip() {
    constexpr float Sight = 4.9f;
    // Standing still while it can't be attacked is taken for an entrance that isn't over.
    const bool arrives = StandsStill() && !CanAttacked();
    if (GetNode().Position().x >= Sight || arrives || Level().Paused()) return;
    // Set before the modes are checked, so the question is settled once. While the battle is
    // paused it stays open and is asked again.
    needCheckNewEnemyTip_ = false;
    const GameMode mode = Level().GetGameMode();
    if (mode == GameMode::Champion || mode == GameMode::Pvp || mode == GameMode::GuildWar) return;
    if (mode == GameMode::Dungeons) return;  // its screen introduces nobody: the chapter will
    if (!GetData<DataEnemy>().needNewEnemyTips(EnemyId()) || !Level().Owner().Meets(EnemyId())) return;
    ShowEntity<EntityParticleAutoHide>(NewEnemyMark, EntityDataFollower(HarmPoint()));
    Level().Tell(GameNewEnemyEventArgs{{.EnemyType = Data().EnemyType,
                                        .EnemyId = Data().NewEnemyTipsItemId,
                                        .NewEnemyDescription = Data().NewEnemyDescription,
                                        .EnemyName = Data().EnemyName,
                                        .Pos = GetNode().WorldPosition(),
                                        .levelControl = &Level()}});
}

void EntityEnemy::CountDown(float seconds) {
    // These may end slightly below 0, so they are to be compared with 0 by order and not for
    // equality.
    for (float* left : {&KnockCD, &StunCD, &SlownDownCD, &casting_, &flyFor_})
        if (*left > 0) *left -= seconds;
    if (passedByFor_ <= 0) return;
    passedByFor_ -= seconds;
    if (passedByFor_ > 0) return;
    // The time set by AddStateCantBulletAttack is over: shots may hit it again, and its mark goes.
    canAttacked_ = true;
    marks_.Gone(passedByMark_);
}

void EntityEnemy::Behave(float seconds) {
    // The frost has taken over its movement, so neither its abilities nor its strikes run until
    // that ends.
    if (frost_.Running()) {
        if (!walking_) Play("walk", true);  // what else befell it with the last hit is over
        return frost_.Walk(seconds);
    }
    OnExecute(seconds);
    // OnExecute may have killed it, begun a cast or made it stand, so all three are checked only
    // afterwards.
    if (IsDead() || casting_ > 0 || StandsStill()) return;
    if (knockLeft_ > 0) return StepBack(seconds);
    // The target is kept from the start of a swing until its blow has landed, and only then chosen
    // anew.
    if (!blowPending_) ChooseTarget();
    if (CanAttack()) StrikeOn(seconds);
    // It doesn't set out in the middle of a swing, even if the target has gone.
    if (!atTarget_ && !striking_ && CanMove()) Walk(seconds);
    if (atTarget_ && walking_) Play("daiji", true);  // it has come back too early for its next blow
}

// Allies that stand in the way come first, then the wall.
void EntityEnemy::ChooseTarget() {
    ally_ = StopsAtAllies() && CanAttack() ? AllyInTheWay(*this) : nullptr;
    // Kept beside the reference, which may run empty before the blow lands; BlowAtAlly checks for
    // that.
    facesAlly_ = static_cast<bool>(ally_);
    const EntityPlayer* wall = Level().Towers().entityPlayer();
    const auto reachesWall = [&] {
        // While its blows fly, the wall counts as reached from anywhere. AttackRange is in yards
        // and has to be divided to compare it with positions.
        return flyFor_ > 0 || HarmPoint().WorldPosition().x - wall->GetWallPointX() <= AttackRange / Yards;
    };
    atTarget_ = FacesAlly() || (wall && reachesWall());
}

void EntityEnemy::StepBack(float seconds) {
    // The step is held to the time left, so the sum of all steps is the full distance. For a
    // distance of 2, frames of 0.5 seconds move it by 1.25 and then by 0.75.
    const float step = std::min(seconds, knockLeft_);
    knockLeft_ -= seconds;
    GetNode().SetWorldPosition(GetNode().WorldPosition() + engine::Vec3{knockBy_ * step / KnockTime, 0});
    // Its old target may be out of reach now, so it has to be found again.
    atTarget_ = false;
    if (knockLeft_ > 0) return;
    // The pause begins when it comes to rest, not with the push. The blow it was about to land is
    // lost.
    KnockCD = KnockPause;
    blowPending_ = striking_ = false;
    Play(StandsStill() ? "daiji" : "walk", true);
}

void EntityEnemy::StrikeOn(float seconds) {
    if (striking_) {
        untilBlow_ -= seconds;
        untilStruck_ -= seconds;
        // The blow falls within the swing, and blowPending_ lets it fall once while the rest of
        // the clip plays.
        if (blowPending_ && untilBlow_ <= 0) {
            blowPending_ = false;
            AttackTower();
            // Its own blow may have cost it its life, and then the swing must not go on.
            if (IsDead()) return;
        }
        if (untilStruck_ <= 0) {
            striking_ = false;
            if (figure_) figure_->SetClipSpeed(1);
            Play(atTarget_ ? "daiji" : "walk", true);
        }
    }
    if (!atTarget_) return;
    // Zero means that it hasn't struck yet, so the first strike comes at once. After that it waits
    // 1 / AttackSpeed: at a speed of 2 more than half a second. This time runs only while it is at
    // its target, because of the return above.
    if (sinceStrike_ == 0 || sinceStrike_ > 1 / AttackSpeed()) {
        sinceStrike_ = 0;
        Land();
        Strike();
    }
    sinceStrike_ += seconds;
}

const AttackSpine& EntityEnemy::NextStrike() {
    static const AttackSpine usual{"attack", 0.3, 0.6};
    const auto& known = Data().AttackSpines;
    if (known.empty()) return usual;
    const int count = static_cast<int>(known.size());
    // With three clips the turn goes 0, 1, 2, 0. A fixed clip beyond the end is held to the last:
    // 4 of 2 clips becomes 1.
    return known[strikeClip_ == InTurn ? strikes_++ % count : std::min(strikeClip_, count - 1)];
}
void EntityEnemy::Strike() {
    const AttackSpine& blow = NextStrike();
    striking_ = blowPending_ = true;
    untilBlow_ = static_cast<float>(blow.time) / AttackSpeed();
    // Both times shrink with the attack speed: the usual 0.3 and 0.6 become 0.15 and 0.3 at a
    // speed of 2. The larger time is taken so that the swing can't end before its blow.
    untilStruck_ = static_cast<float>(std::max(blow.totalTime, blow.time)) / AttackSpeed();
    if (StrikeSound() != EnumSound()) SoundExtension::PlaySound(StrikeSound());
    Play(blow.name);
    // The clip runs at the same pace as these times, and StrikeOn sets it back to 1 at the end.
    if (figure_) figure_->SetClipSpeed(AttackSpeed());
}

EntityTower* EntityEnemy::AttackedTower() const {
    return Level().Towers().getTargetTower();
}

void EntityEnemy::AttackTower() {
    // Flying blows go over allies to the towers, unless it is a shooter anyway: then the ally in
    // the way is hit.
    const bool passesAllies = flyFor_ > 0 && !Shoots();
    if (FacesAlly() && !passesAllies) return BlowAtAlly();
    if (EntityTower* tower = AttackedTower()) Blow(*tower, FinalDamage(tower), BuffGroup(tower));
}
void EntityEnemy::BlowAtAlly() {
    if (!ally_) return;
    auto& ally = static_cast<EntityAllianceBase&>(*ally_);
    if (ally.IsDead()) return;
    if (Shoots()) return EntityEnemyShot::Shoot(*this, ally, FinalDamage(nullptr));
    AllianceControl::EnemyAttackAlly(Combat(), ally, FinalDamage(nullptr));
    // The second blow comes later, so the ally is held by a reference that is checked again, and
    // the damage is worked out anew.
    BlowAgain([this, struck = engine::Ref<EntityAllianceBase>(ally)](float share) {
        if (struck) AllianceControl::EnemyAttackAlly(Combat(), *struck, FinalDamage(nullptr) * share);
    });
}
void EntityEnemy::Blow(EntityTower& tower, float damage, std::vector<BuffInfo> buffs) {
    EnemyHit hit{.value = damage, .buffs = std::move(buffs), .mustCritical = MustCritical(&tower)};
    // OnBlow may change the hit before it goes out, whichever of the three ways it takes.
    OnBlow(hit);
    if (Shoots()) return EntityEnemyShot::Shoot(*this, tower, std::move(hit));
    if (flyFor_ > 0) return EntityEnemyShot::Shoot(*this, tower, std::move(hit), {.entity = flyAs_});
    Level().Towers().EnemyAttackTower(*this, &tower, std::move(hit));
    BlowAgain([this, struck = engine::Ref<EntityTower>(tower)](float share) {
        if (struck)
            Level().Towers().EnemyAttackTower(*this, struck.Get(), {.value = FinalDamage(struck.Get()) * share});
    });
}
void EntityEnemy::BlowAgain(std::function<void(float share)> blow) {
    // Each call rolls the chance anew, so it is asked once for a blow and the answer is kept.
    const StrongAttackData again = GetStrongAttackData();
    if (!again.CanStrongAttack || IsDead()) return;
    After(StrongAfter, [share = again.StrongAttackDamagePer, blow = std::move(blow)] { blow(share); });
}

// Several slows together may take more than all of its speed: then it stands.
void EntityEnemy::Walk(float seconds) {
    const engine::Vec3 here = GetNode().WorldPosition();
    const float line = IsBig() ? BigStopLine : StopLine, speed = MoveSpeed();
    const bool walks = here.x > line && speed > 0;
    // The clip changes only when walking begins or ends; started every frame, it would never get
    // beyond its beginning.
    if (walks != walking_) Play(walks ? "walk" : "daiji", true);
    if (!walks) return;
    const float next = here.x - speed * seconds / Yards;
    // A long frame can't carry it over the line.
    GetNode().SetWorldPosition({std::max(next, line), here.y, here.z});
}

bool EntityEnemy::InReach() const {
    const EntityPlayer* wall = Level().Towers().entityPlayer();
    return wall && HarmPoint().WorldPosition().x <= wall->GetRangePointX();
}

void EntityEnemy::OnKnockBack(float distance) {
    // A push during another one, or in the pause after it, has no effect. The way through the wave
    // ground skips this check and starts the push over.
    if (knockLeft_ <= 0 && KnockCD <= 0) OnKnockBackByWaveGround(distance);
}
void EntityEnemy::OnKnockBackByWaveGround(float distance) {
    // While time stands still it isn't pushed, and a push under way is dropped together with its
    // pause.
    if (GetTimeSpacePause()) {
        knockLeft_ = KnockCD = 0;
        return;
    }
    knockBy_ = distance;
    knockLeft_ = KnockTime;
    if (!IsDead()) Play("defend");
}

void EntityEnemy::AddStateCantBulletAttack(float seconds, const std::string& mark) {
    if (IsDead()) return;
    // A new call replaces the old one: the former mark goes first, and the time starts over even
    // if it is shorter.
    marks_.Gone(passedByMark_);
    canAttacked_ = false;
    passedByFor_ = seconds;
    passedByMark_ = mark;
    marks_.Came(mark);
}

// For this time ChooseTarget takes the wall as reached, and Blow sends each blow of a melee enemy
// as this shot.
void EntityEnemy::LetBlowsFly(engine::RowId shot, float seconds) {
    flyAs_ = shot;
    flyFor_ = seconds;
}

void EntityEnemy::Cast(std::string_view clip, float atSeconds, Call then) {
    // A swing under way is given up, and its blow with it.
    striking_ = blowPending_ = false;
    // Behave does nothing more while this runs, so it lasts as long as the clip, or until the
    // effect if that comes later.
    casting_ = figure_ ? std::max(figure_->Duration(clip), atSeconds) : atSeconds;
    Play(clip, false, [this] { walking_ = false; });
    if (then)
        After(atSeconds, [this, then = std::move(then)] {
            // Who dies during the cast doesn't finish it.
            if (!IsDead()) then();
        });
}

void EntityEnemy::Summon(int enemyId, int count, const std::function<engine::Vec3(int index)>& where) {
    for (int i = 0; i < count; ++i)
        if (EntityEnemy* enemy = Bring(*this, enemyId, where(i), Brought::Called)) enemy->isSummon = true;
}

// Takes back what Dead did: skills find it again, it has health, and the times for its body start
// over, so a later death runs its full course.
void EntityEnemy::Rise(float share) {
    SetIsDead(false);
    frost_.Reset();
    CombatContext::AddObject2CombatEntity(GetNode(), Combat());
    Combat().Attributes()->HealthPoint().SetBase(MaxHP() * share);
    untilDrop_ = DropAfter;
    untilGone_ = Data().DeadSpineTime > 0 ? Data().DeadSpineTime : LieWithoutRow;
    striking_ = blowPending_ = false;
    sinceStrike_ = knockLeft_ = casting_ = 0;
    ResetDamageBefore();
    UpdateHealth();
    Scales().Refresh();
    Play("walk", true);
    // Runs a second time within one appearance, so an OnStart must bear being repeated.
    OnStart();
    if (Level().GetTimeSpacePause()) SetTimeSpacePause();  // it had been let go to fall
}

void EntityEnemy::LieOn(float seconds) {
    // Called from OnGone, this keeps the body there, because Lie looks at the time again
    // afterwards.
    untilGone_ = seconds;
}

void EntityEnemy::TakeAfterParent(float health, float attack) {
    AttributeComponent& own = *Combat().Attributes();
    // The shares apply to its own numbers: 0.5 halves its health. The maximum goes first, since
    // the next line fills the health up from it.
    own.HealthPointMax().SetBase(MaxHP() * health);
    own.HealthPoint().SetBase(MaxHP());
    own.Attack().SetBase(Attack() * attack);
    // The parent may be gone by now; then it keeps its own hit rate.
    if (ParentEntityEnemy && ParentEntityEnemy->HasCombat())
        own.HitRate().SetBase(ParentEntityEnemy->Attribute(AttributeType::HitRate));
    ResetDamageBefore();
}

float EntityEnemy::ShareOf(const EntityTower* tower) {
    // A tenacity of 0.3 leaves 0.7 of the effect, and without a tower all of it remains.
    return tower ? 1 - tower->Combat().Tenacity() : 1;
}
Where EntityEnemy::Near(float radius) {
    // Measures from where this enemy stands when the test is made, and holds a bare pointer to it,
    // so the result must not outlive the enemy.
    return [this, radius](EntityEnemy& other) {
        return (other.GetNode().WorldPosition() - GetNode().WorldPosition()).Flat().Length() <= radius;
    };
}

void EntityEnemy::OpenStrongAttackAbility(float probability, float damagePer) {
    // The chance comes in percent, so 25 is kept as 0.25; the share of damage is kept as given.
    strong_ = {probability / 100, damagePer};
    marks_.Came("StrongAttack");
}
StrongAttackData EntityEnemy::GetStrongAttackData() const {
    return {strong_.chance > 0 && Chance(strong_.chance), strong_.share};
}
void EntityEnemy::CloseStrongAttackAbility() {
    strong_ = {};
    marks_.Gone("StrongAttack");
}

void EntityEnemy::OnReceiveDamage(CombatAction& action) {
    if (IsDead()) return;
    auto& hit = static_cast<DamageAction&>(action);
    // Zero stands for never hit, so only the first hit sets the time.
    if (Combat().firstReceiveDamageTime == 0) Combat().firstReceiveDamageTime = engine::Clock::Now();
    BeforeHurt(hit);
    EntityTargetable::OnReceiveDamage(action);
    // A hit that was worn down to nothing doesn't count as being hurt.
    if (hit.DamageValue <= 0) return;
    OnHurt(hit);
    if (Battle() && !IsDead()) Level().World().WorldEnemyReceiveDamage(*this);
}
// All harm comes by here, also splashes and thorns.
void EntityEnemy::Damage(EnumAttackEnemy state, float value, const DamageAction* hit) {
    EntityTargetable::Damage(state, value, hit);
    if (!Battle() || IsDead() || IsBoss() || HP() <= 0) return;
    // The answer is kept, so the world is asked again with each harm until it says yes, and then
    // no more.
    if (!wasLow_) wasLow_ = Level().World().WorldAttributeOnEnemyHpFirstBelowThreshold(*this);
    if (wasHalfDead_ || HP() >= MaxHP() / 2) return;
    // Set before the effect runs, so harm done by that effect can't set it off again.
    wasHalfDead_ = true;
    Level().World().WorldAttributeWhenEnemyHalfHP(*this);
}
void EntityEnemy::OnReceiveExtraHpClear() {
    if (Battle()) Level().World().WorldAttributeWhenEnemyExtraHpClear(*this);
}
void EntityEnemy::GiveExtraHp(float amount) {
    Combat().CurrentExtraHp().SetMaxValue(amount);
    Combat().CurrentExtraHp().Reset();
    UpdateHealth();
}

void EntityEnemy::OnReceiveStatus(CombatAction& action) {
    if (!GameTestData::Now().isEnemyShowBuff) return;
    const auto& came = static_cast<AddStatusAction&>(action);
    marks_.Came(came.AddStatusEffect.AddStatusConfig->ID);
    // Statuses last in milliseconds and Held counts in seconds: 1500 becomes 1.5.
    if (came.Status) Held(came.AddStatusEffect.AddStatusConfig->ID, static_cast<float>(came.Status->Duration) / 1000);
}
void EntityEnemy::OnRemoveStatus(const RemoveStatusEvent& event) {
    marks_.Gone(event.Status.StatusConfig.ID);
}

void EntityEnemy::OnApplyBuff(const BuffData& buff) {
    marks_.Came(buff.BuffName);
    Held(buff.BuffName, buff.Duration);
}
// In hard worlds shots don't stun or slow it again until it has been free for a moment.
void EntityEnemy::Held(const std::string& how, float seconds) {
    constexpr float Free = 1;
    const GameMode mode = Battle() ? Level().GetGameMode() : GameMode::Normal;
    if (mode != GameMode::Hard && mode != GameMode::Hell) return;
    if (how == "Weak") SlownDownCD = seconds + Free;
    if (how == "Vertigo" || how == "CompulsionVertigo") StunCD = seconds + Free;
}

void EntityEnemy::OnReceiveDead(const EntityDeadEvent& event) {
    // Being cleared away can't be escaped. Otherwise the frost is asked first and Rescue only if
    // it declines; either of them stops the death here. Once the frost has exploded, neither gets
    // another turn.
    if (!event.isClearDead && !frost_.Exploded() && (frost_.Begin() || Rescue())) return;
    EntityTargetable::OnReceiveDead(event);
    clearWaveFlag = clearWaveFlag || event.isClearDead;
    Die();
}
void EntityEnemy::DieNow() {
    if (!IsDead()) OnReceiveDead({});
}
void EntityEnemy::Fade() {
    // DieNow sends an event that doesn't say it is cleared away, so the flag is set here. It keeps
    // the perks from hearing of the death and the coin from dropping.
    clearWaveFlag = true;
    DieNow();
}

void EntityEnemy::Dead() {
    if (!Battle()) return EntityTargetable::Dead();
    CombatContext::RemoveObject2CombatEntity(GetNode());  // skills pass through who lies there
    hasElementsStun = false;
    // The perks are told before EndAll and RemoveAllStatus, so they can still see what it bore.
    if (!clearWaveFlag) Level().Towers().Tell(nullptr, [this](Perk& perk) { perk.OnEnemyDying(*this); });
    marks_.Begin(BuffMarks::Enemy, Combat(), EnemyId(), IsBig());  // whatever it bore is gone
    OnFall();
    EndAll();
    RemoveAllStatus();
    if (GetTimeSpacePause()) ReSumeTimeSpacePause();  // it falls, though time stands still
    EntityTargetable::Dead();
    if (figure_) figure_->SetClipSpeed(1);
    Play("dead");
    if (Wave()) Wave()->EnemyDeadCallback(*this);
    Level().World().WorldAttributeWhenEnemyDead(*this);
}

void EntityEnemy::Lie(float seconds) {
    if (untilDrop_ > 0) {
        untilDrop_ -= seconds;
        const bool drops = !clearWaveFlag && !isSummon && !Element().IsSacrificeRevive;
        // The time stays at or below 0 after this, so the coin falls once at most for each death.
        if (untilDrop_ <= 0 && drops && Wave()) Wave()->CreateDropCoin(*this);
    }
    untilGone_ -= seconds;
    if (untilGone_ > 0) return;
    // OnGone may raise it or call LieOn, which is why its state is checked once more before it is
    // counted and hidden.
    OnGone();
    if (!IsDead() || untilGone_ > 0) return;                          // it has risen, or lies on
    if (Wave() && IsKill()) Wave()->EnemyDisappearedCallback(*this);  // heroes hear of it when it has been counted
    if (!clearWaveFlag) Level().Towers().Tell(nullptr, [this](Perk& perk) { perk.OnEnemyGone(*this); });
    Hide();
}

}  // namespace kelvrax
