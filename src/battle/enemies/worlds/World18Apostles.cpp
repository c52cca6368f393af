// The boss of the Twilight Altar has three bodies. The Apostles of light and of shadow come together; when both have
// fallen, they rise again as one.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/Heard.h"
#include "battle/enemies/WorldBoss.h"
#include "battle/entities/EntityParticle.h"
#include "battle/shots/EntityButtleHitEffect.h"
#include "battle/shown/EntityLineRenderer.h"
#include "battle/waves/WaveEnemyControl.h"
#include "data/EnumEntity.h"
#include "engine/motion/Tween.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// Three enemies share the health of one boss: light and shadow hold a quarter each, the awakened
// one holds half. The light starts first and creates the shadow as its child; a twin that dies
// stays behind as a glow and reports to the light. Once both wait, the light creates the awakened
// body, draws the glows to it and hides them. The light also answers for the pair: the shadow asks
// it for the countdown and the total health, and gets its rage from it. The awakened body takes
// over the light's countdown through the same parent link.
constexpr int ShadowId = 1807, AwakenedId = 1808;
constexpr float StandsAt = 0.7f, Unites = 0.7f;  // the latter in seconds

class Apostle : public WorldBoss<HeardMaster> {
public:
    // A fallen twin stays on the field as a glow, so a dead body counts as 0 whatever HP() says.
    // The sums in WholeHealth rely on this.
    float Left() const { return IsDead() ? 0 : HP(); }
    // Public because the light also calls it on the shadow. The flag makes OnBlow ignore dodging
    // from now on; the buff takes percent, so 0.4 becomes 40.
    void Enrage() {
        raged_ = true;
        Give(
            *this,
            {.BuffName = "ValkyrieThridAttack", .Value1 = numbers_->atkAdd * 100, .Value2 = numbers_->atkspeed2 * 100});
    }

protected:
    // Rates are fractions here. Where a buff wants percent, the call multiplies by 100; where it
    // wants a fraction, as with damagereduce, the number goes in as it is.
    struct Numbers {
        float avoRate = 0.2f, HpRegen = 0.05f;                  // lent to the others
        float atkspeed = 0.3f, time = 1, atk = 1.5f;            // of the light, which slows and burns all heroes
        float rate = 0.3f, atk1 = 1.5f;                         // of the volley of blades
        float rate1 = 0.3f, atk2 = 1.5f, hpScale = 0.1f;        // of the judgement
        float time1 = 3, atkscale = 0.5f, damagereduce = 0.3f;  // likewise
        float atkAdd = 0.4f, atkspeed2 = 0.4f;                  // of its rage
        int number = 2;
        FIELDS(avoRate, HpRegen, atkspeed, time, atk, rate, atk1, rate1, atk2, hpScale, time1, atkscale, damagereduce,
               atkAdd, atkspeed2, number)
    };
    Params<Numbers> numbers_{*this};

    struct Body {
        float height, health;  // above the heroes' middle; its share of the whole boss
    };
    virtual Body GetBody() const = 0;
    // The height counts from the wall's own point, or from 0 when there is no wall. So the light
    // hovers 1.5 above it, the shadow 1.33 below, and Place(0) is where they meet.
    engine::Vec3 Place(float height) const {
        const EntityPlayer* wall = Level().Towers().entityPlayer();
        return {StandsAt, (wall ? wall->GetEntityPlayerPointY() : 0) + height};
    }

    bool CanMove() const override { return false; }
    void OnStart() override {
        WorldBoss::OnStart();
        // Set again here and not just where it is declared, so that a body which is started a
        // second time begins calm.
        raged_ = false;
        ResistAll();
        Combat().AddActionControl("Apostle", ActionControlType::ImmuneKnockBack);
        GetNode().SetWorldPosition(Place(GetBody().height));
        // Each body takes its share of the level's health: with 1000, the twins get 250 each and
        // the awakened one 500. Maximum and present health are both set, so it begins full.
        const double health = Element().Spawn.Level.DrEnemyLevel.Hp * GetBody().health;
        Combat().Attributes()->HealthPointMax().SetBase(health);
        Combat().Attributes()->HealthPoint().SetBase(health);
        // The values are made for each receiver because the regeneration depends on its own
        // maximum: at 200 health, 0.05 gives 10. Bosses are left out.
        Lend({.buff = {.BuffName = "AltarBossEffect"},
              .where = [](EntityEnemy& other) { return !other.IsBoss(); },
              .make =
                  [this](EntityEnemy& other) {
                      return StatusConfigDto{.BuffName = "AltarBossEffect",
                                             .Value1 = numbers_->avoRate,
                                             .Value2 = numbers_->HpRegen * other.MaxHP(),
                                             .Interval2 = 1};
                  }});
    }
    void OnBlow(EnemyHit& hit) override { hit.ignoreDodge = raged_; }

    // Chains of light slow the heroes, and burn them from time to time.
    void Shine() {
        // The slowing is given once, to the heroes who stand there now. The burning below looks
        // them up again at each tick, so it also reaches those who came later.
        EachSlime([this](EntityTower& tower) {
            Give(tower, {.BuffName = "AltarBossReduceAttackSpeed", .Value1 = numbers_->atkspeed * -100});
        });
        DrawChains();
        Every(numbers_->time, [this] {
            EachSlime([this](EntityTower& tower) {
                Level().Towers().EnemyAttackTower(*this, &tower, {.value = Attack() * numbers_->atk});
            });
        });
    }

    // The blades start one after another: with two of them at 0.4 and 0.6 seconds, and they hurt
    // half a second later. The hero may be gone by then, so each timer holds a Ref and tests it
    // before use.
    void Volley(EntityTower& tower) {
        constexpr float First = 0.4f, Pace = 0.2f;
        Play("baoji");
        SoundExtension::PlaySound(EnumSound::tf_Boss11skill2);
        for (int i = 0; i < numbers_->number; ++i)
            After(First + Pace * static_cast<float>(i), [this, tower = engine::Ref<EntityTower>(tower)] {
                if (tower) Launch(*tower);
            });
    }

private:
    void Launch(EntityTower& tower) {
        constexpr float Flight = 0.5f;
        // The blade is only for show. It flies to where the hero's hit point is now, and the
        // damage comes from the timer below, so the hit lands even when no blade could be shown.
        const auto blade =
            Level().ShowEntity<EntityParticle>(EnumEntity::EntityTwinApostleCJB, EntityData(ShotsFrom()));
        if (blade)
            engine::Tween::Move(blade->GetNode(), tower.HitPoint().WorldPosition(), Flight).OnDone([blade] {
                if (blade) blade->Hide();
            });
        // Waits as long as the blade flies, so that damage and picture meet. A hero who has fallen
        // in the meantime is spared, and no hit effect appears.
        After(Flight, [this, tower = engine::Ref<EntityTower>(tower)] {
            if (!tower || !tower->Stands()) return;
            Level().ShowEntity<EntityButtleHitEffect>(Data().ProjectileHitEffectEntityId,
                                                      EntityDataProjectileHit(tower->HitPoint().WorldPosition()));
            Hit(*tower, Attack() * numbers_->atk1);
        });
    }
    void DrawChains() {
        constexpr int Most = 3;
        int drawn = 0;
        chains_.Begin();
        EachSlime([&](EntityTower& tower) {
            // EachSlime can't be left early, so the heroes after the third are skipped here. They
            // are slowed and burnt all the same, but without a chain.
            if (drawn++ >= Most) return;
            EntityDataLine chain(HarmPoint(), tower.HitPoint());
            chain.Color = {1, 0.84f, 0.37f, 0.7f};
            chains_.ShowEntity<EntityLineRenderer>(EntityDataLine::Soul, std::move(chain));
        });
    }

    Phase chains_{*this};
    bool raged_ = false;
};

// Dead, a twin waits as a glow for the other one.
class Twin : public Apostle {
public:
    // Holds for the twins alone; the awakened body doesn't override it.
    bool CanDropItem() const override { return false; }
    bool Waits() const { return waits_; }

protected:
    virtual void OnWaits() = 0;
    void OnStart() override {
        waits_ = false;
        Apostle::OnStart();
    }
    // When the wave is being cleared nobody waits and nobody rises. Otherwise waits_ must be set
    // before OnWaits, because the light tests it there to see whether both have fallen. The long
    // time for lying only has to outlast the other twin; the light hides both when they unite.
    void OnGone() override {
        constexpr int Glow = 2273;
        constexpr float Long = 3600;
        if (clearWaveFlag) return;
        LieOn(Long);
        waits_ = true;
        ShowBuffEffectItemEx("Glow", Glow, GetNode());
        OnWaits();
    }

private:
    bool waits_ = false;
};

// It strikes no blows of its own: Strike is empty, and its harm comes from Shine.
class EntityAltarTwinApostleLightEnemy final : public Twin {
public:
    std::optional<Health> WholeHealth() const override {  // whom they become has the other half
        // The maximum is a quarter of the whole, so 250 / 0.25 gives 1000. With 100 left here and
        // the shadow dead, the boss has 500 + 100 + 0 = 600 of 1000.
        const float full = MaxHP() / GetBody().health;
        return Health{full / 2 + Left() + (shadow_ ? shadow_->Left() : 0), full};
    }
    // Called for the fall of either twin, and public so that the shadow can reach it. The first
    // fall returns here because the other one still lives; the second goes on. If there never was
    // a shadow, the light's own fall is enough.
    void OnWaits() override {
        if (!Waits() || (shadow_ && !shadow_->Waits()) || !Wave()) return;
        ++Wave()->ResurrectingEnemyCount;
        Wave()->CreateEnemy(Other(AwakenedId), Place(0), this);
        for (Twin* twin : {static_cast<Twin*>(this), shadow_.Get()})
            if (twin) engine::Tween::Move(twin->GetNode(), Place(0), Unites);
        // The glows vanish when their way is done, which is also how long the entrance of the
        // awakened body takes. The light hides itself last, after the shadow.
        After(Unites, [this] {
            if (shadow_) shadow_->Hide();
            Hide();
        });
    }

private:
    Course GetCourse() const override { return {.entrance = 2, .change = 0, .explodes = 0}; }
    Body GetBody() const override { return {.height = 1.5f, .health = 0.25f}; }
    bool Shoots() const override { return false; }
    void Strike() override {}
    // Keeps its own spawn and changes just the enemy's data, so all three bodies take their shares
    // from the same level health.
    EnemyElement Other(int body) const {
        return EnemyElement::Create(Element().Spawn, GetData<DataEnemy>().GetEnemyData(body));
    }

    void OnStart() override {
        Twin::OnStart();
        if (!Wave()) return;
        EnemyElement shadow = Other(ShadowId);
        shadow.IsHideDropCoin = true;
        // The light goes along as the parent, which is how the shadow finds it again. If the data
        // yields something other than a Twin, the cast gives null, and every use of shadow_ tests
        // for that.
        shadow_ = dynamic_cast<Twin*>(Wave()->CreateEnemy(std::move(shadow), Place(0), this));
    }
    void Enter() override {
        Play("attack2", true);
        Shine();
    }
    void Rage() override {
        Enrage();
        // The shadow has no countdown of its own, so it can't rage unless it is told to here.
        if (shadow_ && !shadow_->IsDead()) shadow_->Enrage();
    }

    engine::Ref<Twin> shadow_;
};
REGISTER_FOES(EntityAltarTwinApostleLightEnemy, "EntityAltarTwinApostleLightEnemy");

class EntityAltarTwinApostleShadowEnemy final : public Twin {
    // Null when the parent is gone or is no light; each caller then falls back to an answer of its
    // own.
    EntityAltarTwinApostleLightEnemy* Light() const {
        return dynamic_cast<EntityAltarTwinApostleLightEnemy*>(ParentEntityEnemy.Get());
    }
    Course GetCourse() const override { return {.entrance = 2, .change = 0, .countdown = 0}; }
    Body GetBody() const override { return {.height = -1.33f, .health = 0.25f}; }
    int CountdownTimer() const override { return Light() ? Light()->CountdownTimer() : 0; }
    std::optional<Health> WholeHealth() const override {
        return Light() ? Light()->WholeHealth() : Twin::WholeHealth();
    }
    void OnWaits() override {
        // May come while the light still lives. The light then returns at once and goes on when it
        // falls itself.
        if (Light()) Light()->OnWaits();
    }
    void AttackTower() override {
        EntityTower* tower = AttackedTower();
        // The die is cast only when there is somebody to throw at; a volley takes the place of the
        // usual blow.
        if (tower && Chance(numbers_->rate)) return Volley(*tower);
        Twin::AttackTower();
    }
};
REGISTER_FOES(EntityAltarTwinApostleShadowEnemy, "EntityAltarTwinApostleShadowEnemy");

class EntityAltarTwinApostleAwakenedEnemy final : public Apostle {  // has the skills of both, and judges all heroes
    Phase judging_{*this};

    // The entrance lasts as long as the glows need to meet. Without a parent the countdown starts
    // at 30.
    Course GetCourse() const override {  // time goes on where the light fell
        const auto* light = dynamic_cast<const Apostle*>(ParentEntityEnemy.Get());
        return {.entrance = Unites, .change = 0, .countdown = light ? light->CountdownTimer() : 30, .explodes = 0};
    }
    Body GetBody() const override { return {.height = 0.2f, .health = 0.5f}; }
    // Both twins are dead by now, so just its own health counts. At full health it shows 500 of
    // 500 / 0.5 = 1000, just where the light's sum ended.
    std::optional<Health> WholeHealth() const override { return Health{Left(), MaxHP() / GetBody().health}; }
    void Enter() override { Shine(); }
    void Rage() override { Enrage(); }
    void OnBlow(EnemyHit& hit) override {
        Apostle::OnBlow(hit);
        // While a judgement runs, each blow splashes and is critical.
        hit.mustSplash = hit.mustCritical = judging_.Running();
    }
    void AttackTower() override {
        // Judgement is tried first and needs no target, as it strikes all. With 0.3 for both rates
        // it comes in 30 of 100 attacks, a volley in 0.7 * 0.3 = 21, and a plain blow in the other
        // 49, if there is a target.
        if (Chance(numbers_->rate1)) return Judge();
        EntityTower* tower = AttackedTower();
        if (tower && Chance(numbers_->rate)) return Volley(*tower);
        Apostle::AttackTower();
    }
    void Judge() {
        constexpr float Larger = 1.2f, Grows = 0.3f, Stuns = 2;
        // Buff and size belong to this phase and last time1 seconds. The size has to be taken back
        // by hand in AtEnd, under the same name.
        judging_.Begin(numbers_->time1);
        judging_.Give(
            *this,
            {.BuffName = "AltarBossAddAttack", .Value1 = numbers_->atkscale * 100, .Value2 = numbers_->damagereduce});
        Scales().ApplyScaleModifier("Judging", {Larger, Larger, 1}, Grows, ScaleMode::Multiply);
        judging_.AtEnd([this] { Scales().RemoveScaleModifier("Judging", Grows); });
        EachSlime([this](EntityTower& tower) {
            // An attack of 100 against a hero with 1000 health makes 150 + 100 = 250, so sturdy
            // heroes don't escape lightly.
            Hit(tower, Attack() * numbers_->atk2 + tower.MaxHp() * numbers_->hpScale);
            Give(tower, {.BuffName = "AltarBossHyps", .Duration = Stuns});
        });
    }
};
REGISTER_FOES(EntityAltarTwinApostleAwakenedEnemy, "EntityAltarTwinApostleAwakenedEnemy");

}  // namespace
}  // namespace kelvrax
