/*
 * Puts the words of Acts into deeds: timers on the field's clock, choice of enemies, hits, buffs,
 * auras and changes of attributes. Whatever has to end with its giver is noted as it begins, in
 * timers_, gifts_ or undo_, and EndAll works through these lists. Start appends each new timer, so
 * callers adjust it through timers_.back() right after. A Phase has such lists of its own: Begin
 * clears what an earlier run left, End calls its EndAll, and the owner's EndAll ends it as well.
 */
#include "battle/perks/Acting.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/CombatTower.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/Params.h"
#include "battle/perks/Phase.h"
#include "battle/shots/EntityThrown.h"
#include "battle/waves/WorldWaveControl.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr float AuraPace = 0.1f;  // seconds between two looks at who is near
constexpr std::size_t ManyGifts = 64;
constexpr float LongestFlight = 10;
constexpr float BeforeWall = 5;  // where most fights happen

float Distance(engine::Vec3 a, engine::Vec3 b) {
    return std::hypot(a.x - b.x, a.y - b.y);
}
CombatEntity& CombatOf(CombatBody& whom) {
    return *whom.CombatSide();
}

// Who holds a buff of an aura. The last lender takes it back.
class Lending {
public:
    Lending(Acts& lender, Aura aura, const bool* waits) : lender_(lender), aura_(std::move(aura)), waits_(waits) {}
    void Look() {
        // All loans go back while the lender waits; the first look after that lends anew.
        if (waits_ && *waits_) return End();  // until its lender is free
        std::erase_if(lent_, [&](const auto& loan) {
            EntityEnemy* enemy = loan.first.Get();
            if (enemy && !enemy->IsDead() && aura_.where.Fits(*enemy)) return false;
            Return(loan);
            return true;
        });
        lender_.EachEnemy(aura_.where, [&](EntityEnemy& enemy) {
            const bool has = std::ranges::any_of(lent_, [&](const auto& loan) { return loan.first.Get() == &enemy; });
            if (!has && Takes(enemy)) Lend(enemy);
        });
    }
    void End() {
        for (const auto& loan : lent_) Return(loan);
        lent_.clear();
    }

private:
    using Loan = std::pair<engine::Ref<EntityEnemy>, std::string>;
    // Who has changed sides, such as a seed that heals heroes, takes nothing from other enemies.
    bool Takes(const EntityEnemy& enemy) const {
        const bool fromEnemy = lender_.Actor() && lender_.Actor()->IsMonster();
        return !fromEnemy || !enemy.Element().IsClone || enemy.Element().IsCloneAffectedByAbility;
    }
    void Lend(EntityEnemy& enemy) {
        const StatusConfigDto buff = aura_.make ? aura_.make(enemy) : aura_.buff;
        // Noted even if another lender's buff is already there: each Borrow needs its own Return,
        // or the last lender could not be told.
        lent_.emplace_back(enemy, buff.BuffName);
        if (!enemy.Borrow(buff.BuffName)) return;
        aura_.give ? aura_.give(enemy) : void(enemy.Combat().AddBuff(buff, lender_.Actor()));
    }
    void Return(const Loan& loan) {
        EntityEnemy* enemy = loan.first.Get();
        if (!enemy || !enemy->Return(loan.second) || !enemy->HasCombat()) return;
        aura_.take ? aura_.take(*enemy) : enemy->Combat().RemoveBuff(loan.second);
    }

    Acts& lender_;
    const Aura aura_;
    const bool* const waits_;
    std::vector<Loan> lent_;
};

}  // namespace

Where Within(engine::Vec3 place, float radius) {
    return [=](EntityEnemy& enemy) { return Distance(enemy.GetNode().WorldPosition(), place) <= radius; };
}
// Takes the position of this moment and does not follow whom; without a combat side it is the
// default Vec3.
Where Within(const CombatBody& whom, float radius) {
    const auto* side = const_cast<CombatBody&>(whom).CombatSide();
    return Within(side ? side->Position : engine::Vec3(), radius);
}
Where Acts::InRange() const {
    return &EntityEnemy::InReach;
}

engine::Vec3 Acts::Road() const {
    const EntityPlayer* wall = Level().Towers().entityPlayer();
    return wall ? wall->GetNode().WorldPosition() + engine::Vec3{BeforeWall, 0} : engine::Vec3();
}

bool Acts::AgainstGiant() const {
    const GameMode mode = Level().GetGameMode();
    return mode == GameMode::GuildRaid || mode == GameMode::BossChallenge;
}

// The clock may still hold these timers, and their calls point to us, so they are marked as ended.
// Buffs and changes are not undone here; that takes EndAll, while the object is still whole.
Acts::~Acts() {
    for (const FieldClock::Handle& timer : timers_) timer->ended = true;
}

bool Acts::Chance(float p) {
    return RandomUtils::Chance(p);
}

void Acts::Start(FieldClock::Timer timer) {
    Forget();
    // RunsOn is asked once and holds for the whole life of the timer, whereas WaitsWhile gives a
    // pointer to a flag that may change later.
    timer.runsOn = RunsOn();
    timer.waitsWhile = WaitsWhile();
    timers_.push_back(Level().Time().Start(std::move(timer)));
}
void Acts::Forget() {
    std::erase_if(timers_, [](const FieldClock::Handle& timer) { return timer->ended; });
    if (gifts_.size() > ManyGifts)
        std::erase_if(gifts_, [](const Gift& gift) { return !gift.whom || !gift.whom->HaveBuff(gift.buff); });
}
void Acts::After(float seconds, Call call) {
    Start({.left = seconds, .call = std::move(call)});
}
void Acts::Every(float seconds, Call call) {
    Every(seconds, seconds, std::move(call));
}
void Acts::Every(float first, float then, Call call) {
    Start({.left = first, .period = then, .repeats = true, .call = std::move(call)});
}
void Acts::WheneverReady(float seconds, std::function<bool()> tryIt) {
    WheneverReady(seconds, seconds, std::move(tryIt));
}
void Acts::WheneverReady(float first, float then, std::function<bool()> tryIt) {
    // Period 0 means a call each frame, with the time counted here. With first 3 and then 5, tryIt
    // runs once 3 seconds have passed; while it returns false, left stays at or below 0 and the
    // next frame tries again; true sets it to 5.
    Every(0, [this, then, left = first, tryIt = std::move(tryIt)]() mutable {
        left -= RunsOn() ? Level().Now().on : Level().Now().dt;
        if (left <= 0 && tryIt()) left = then;
    });
}

std::vector<EntityEnemy*> Acts::Enemies(const Where& where) {
    if (!Level().Waves().HasWave()) return {};
    return Level().Waves().CurrentWaveEnemyControl().GetAliveEnemies(
        [&](EntityEnemy& enemy) { return enemy.GetNode().Active() && where.Fits(enemy); });  // not who is swallowed
}
void Acts::EachEnemy(const Where& where, const EnemyCall& call) {
    // The list is complete before the first call, as a call may kill, remove or spawn enemies. The
    // Refs tell who is gone, the dead are skipped, and newcomers are not in it.
    std::vector<engine::Ref<EntityEnemy>> meant;
    for (EntityEnemy* enemy : Enemies(where)) meant.push_back(enemy);
    for (const auto& enemy : meant)
        if (enemy && !enemy->IsDead()) call(*enemy);
}
void Acts::EachSlime(const TowerCall& call) {
    const auto& slots = Level().Towers().Slots();
    for (std::size_t i = 0; i < slots.size(); ++i)
        if (EntityTower* tower = slots[i]->entityTower(); tower && tower->Stands()) call(*tower);
}
std::vector<EntityEnemy*> Acts::Nearest(int n, const Where& where) {
    std::vector<EntityEnemy*> enemies = Enemies(where);
    std::ranges::stable_sort(enemies, {}, [from = ShotsFrom()](const EntityEnemy* enemy) {
        return Distance(enemy->HarmPoint().WorldPosition(), from);
    });
    if (enemies.size() > static_cast<std::size_t>(std::max(n, 0))) enemies.resize(std::max(n, 0));
    return enemies;
}
std::vector<EntityEnemy*> Acts::Some(int n, const Where& where) {
    std::vector<EntityEnemy*> rest = Enemies(where), drawn;
    // Nobody is drawn twice: with 5 enemies and n = 2, one of 5 is taken, then one of the
    // remaining 4. An n above their number gives all, in the order drawn.
    while (n-- > 0 && !rest.empty()) {
        const auto at = rest.begin() + RandomUtils::Next(static_cast<int>(rest.size()));
        drawn.push_back(*at);
        rest.erase(at);
    }
    return drawn;
}

// What a cast has thrown may still be in the air: whether that is critical stays as it was drawn.
void Acts::Hit(CombatBody& whom, float damage, bool critical) {
    if (damage <= 0) return;
    // A Ref, since the hit may remove the actor; the flag is put back only if it is still there.
    const engine::Ref<CombatEntity> actor(Actor());
    const bool cast = actor && actor->skillCriticalStrike;
    DamageActionEx::Create(actor.Get(), &CombatOf(whom), damage, critical).ApplyDamage();
    if (actor) actor->skillCriticalStrike = cast;
}
void Acts::Hit(EntityEnemy& enemy, const Harm& harm, bool critical) {
    Hit(enemy, DamageTo(enemy, {.attack = harm.attack}), critical);
    // The first hit may have killed; then the share of health is dropped.
    if (!enemy.IsDead())
        Hit(enemy,
            DamageTo(enemy, {.maxHp = harm.maxHp, .lessForBosses = harm.lessForBosses, .ofGiants = harm.ofGiants}));
}
float Acts::ByCaster(float damage) const {
    CombatTower* caster = Actor() ? Actor()->Tower() : nullptr;
    return caster ? damage * (1 + caster->CasterSetDamagePercent()) : damage;
}
float Acts::HeldByCaster(float seconds) const {
    CombatTower* caster = Actor() ? Actor()->Tower() : nullptr;
    return caster ? seconds * (1 + caster->CasterSetControlPercent()) : seconds;
}
float Acts::DamageTo(const EntityEnemy& enemy, const Harm& harm) const {
    // Without an actor this part is 0. With an attack of 200 and harm.attack 1.5 it is 300; if
    // PartOfHealth gives 50 for a boss and lessForBosses is 0.6, 20 are added, and a caster bonus
    // of 0.25 turns the 320 into 400.
    float damage = Actor() ? Actor()->AttributeValue(AttributeType::Attack) * harm.attack : 0;
    if (harm.ofGiants || Level().GetGameMode() != GameMode::BossChallenge)
        damage += enemy.PartOfHealth(harm.maxHp) * (enemy.IsBoss() ? 1 - harm.lessForBosses : 1);
    return ByCaster(damage);
}
bool Acts::SkillCritical() const {
    return Actor() && Chance(Actor()->AttributeValue(AttributeType::SkillCriticalChance));
}
void Acts::Splash(EntityEnemy& middle, float damage, const Where& whom, engine::RowId item, bool critical) {
    const std::string seen = "Splash" + std::to_string(item.value);
    middle.HideBuffEffectItemEx(seen);
    if (item.value > 0)
        middle.ShowBuffEffectItemEx(seen, item, middle.HarmPoint(), {.scale = engine::Vec3{0.5f, 0.5f, 1}});
    const bool alone = Level().GetGameMode() == GameMode::BossChallenge;  // its giant bears what others would
    EachEnemy(whom, [&](EntityEnemy& enemy) {
        if ((alone || &enemy != &middle) && enemy.CanAttacked()) enemy.ReceiveShare(damage, critical);
    });
}
void Acts::ShootAt(EntityEnemy& whom, engine::RowId entity, EnemyCall onHit, float speed) {
    // The timer does nothing but lend its flag: EndAll and the destructor set ended, and the shot
    // keeps the handle, so it can look even when we are destroyed.
    After(LongestFlight, [] {});  // ends with us: then those in flight do nothing more
    const auto hit = [us = timers_.back(), onHit = std::move(onHit)](EntityEnemy& enemy) {
        if (!us->ended) onHit(enemy);
    };
    Level().ShowEntity<EntityThrown>(entity, EntityDataThrown(ShotsFrom(), Level(), whom, speed, hit));
}

void Acts::Give(CombatBody& whom, const StatusConfigDto& buff, Call gone) {
    CombatEntity& taker = CombatOf(whom);
    if (!taker.AddBuff(buff, Actor())) return;
    if (TakesBack(buff)) gifts_.push_back({taker, buff.BuffName});
    if (!gone) return;
    Start({.repeats = true});  // looks each frame, until it is gone
    // A reference will do, as the call lives in the timer it refers to; a copy of the handle in
    // there would keep the timer alive for good.
    FieldClock::Timer& watch = *timers_.back();
    watch.call = [&watch, taker = engine::Ref<CombatEntity>(taker), name = buff.BuffName, gone = std::move(gone)] {
        if (taker && taker->HaveBuff(name)) return;
        watch.ended = true;
        gone();
    };
}
void Acts::Renew(CombatBody& whom, const StatusConfigDto& buff) {
    CombatEntity& taker = CombatOf(whom);
    // What is noted already must not be noted again, or EndAll would remove it twice.
    const bool ours = std::ranges::any_of(
        gifts_, [&](const Gift& gift) { return gift.whom.Get() == &taker && gift.buff == buff.BuffName; });
    taker.ResetBuff(buff, Actor());
    if (!ours && TakesBack(buff)) gifts_.push_back({taker, buff.BuffName});
}
void Acts::Lend(CombatBody& whom, const StatusConfigDto& buff) {
    if (CombatOf(whom).AddBuff(buff, Actor())) gifts_.push_back({CombatOf(whom), buff.BuffName});
}
void Acts::Stack(CombatBody& whom, const StatusConfigDto& buff, int count) {
    CombatEntity& taker = CombatOf(whom);
    if (taker.GetBuffStackCount(buff.BuffName) == count) return;
    taker.RemoveBuff(buff.BuffName);
    // Our notes go with the buff, as Give writes new ones where needed. From 2 to 3 that is one
    // removal and three fresh gifts; a count of 0 only removes.
    std::erase_if(gifts_, [&](const Gift& gift) { return gift.whom.Get() == &taker && gift.buff == buff.BuffName; });
    for (int i = 0; i < count; ++i) Give(whom, buff);
}
void Acts::Lend(Aura aura) {
    // Shared by the timer and the undo call. EndAll ends the timers first, so no look lends again
    // after End.
    const auto lending = std::make_shared<Lending>(*this, std::move(aura), WaitsWhile());
    lending->Look();
    Every(AuraPace, [lending] { lending->Look(); });
    timers_.back()->waitsWhile = nullptr;  // it looks on, to take back what it has lent
    AtEnd([lending] { lending->End(); });
}
void Acts::Raise(CombatBody& whom, AttributeType which, ModifierType how, float by) {
    Raise(whom, which, how, std::make_shared<FloatModifier>(FloatModifier{by}));
}
void Acts::Raise(CombatBody& whom, AttributeType which, ModifierType how, std::shared_ptr<FloatModifier> by) {
    CombatEntity& raised = CombatOf(whom);
    raised.Attributes()->GetNumeric(which).AddModifier(how, by);
    AtEnd([=, raised = engine::Ref<CombatEntity>(raised)] {
        if (raised) raised->Attributes()->GetNumeric(which).RemoveModifier(how, by);
    });
}
void Acts::Change(CombatBody& whom, const TraitsCall& now, TraitsCall atEnd) {
    CombatEntity& changed = CombatOf(whom);
    now(changed);
    AtEnd([atEnd = std::move(atEnd), changed = engine::Ref<CombatEntity>(changed)] {
        if (changed) atEnd(*changed);
    });
}
void Acts::NeverMiss(CombatBody& whom) {
    // The key is this object, so several givers can overlap and each takes back only its own
    // entry.
    Change(
        whom, [this](CombatTraits& traits) { traits.neverMisses.insert(this); },
        [this](CombatTraits& traits) { traits.neverMisses.erase(this); });
}
void Acts::AtEnd(Call undo) {
    undo_.push_back(std::move(undo));
}

void Acts::EndAll() {
    // Timers go first, so that nothing acts during the cleanup; then phases, then changes, the
    // latest first, and buffs last.
    for (const FieldClock::Handle& timer : timers_) timer->ended = true;
    timers_.clear();
    for (Phase* phase : phases_) phase->End();
    // The list is emptied before its calls run: an undo that comes back here or adds another can
    // neither disturb the loop nor run twice.
    const auto undo = std::exchange(undo_, {});
    for (auto call = undo.rbegin(); call != undo.rend(); ++call) (*call)();
    for (const Gift& gift : std::exchange(gifts_, {}))
        if (gift.whom) gift.whom->RemoveBuff(gift.buff);
}
void Acts::ReadParams() {
    for (ParamsBase* params : params_) params->Read(ParamsRow(params->pieces_));
}

Phase::~Phase() {
    // Otherwise the owner's EndAll would call End on a destroyed phase. The owner has to outlive
    // its phases.
    std::erase(owner_.phases_, this);
}
void Phase::Begin(float seconds, EntityEnemy* with) {
    // A phase that still runs is ended first, so beginning it twice restarts it instead of
    // doubling its effects. With seconds at 0 or below it has no time limit.
    End();
    running_ = true;
    if (seconds > 0) {
        After(seconds, [this] { End(); });
        until_ = timers_.back();
        until_->whileAllWait = time_ == RunsOut;
    }
    if (with)
        Every(0, [this, enemy = engine::Ref<EntityEnemy>(with)] {
            if (!enemy || enemy->IsDead()) End();
        });
}
void Phase::End() {
    // Cleared before anything else, as what EndAll undoes may call End again. On a phase that does
    // not run it does nothing, not even Reset.
    if (!std::exchange(running_, false)) return;
    until_.reset();
    EndAll();
    Reset();
}

}  // namespace kelvrax
