// Neprus turns into a crab for a while: its claws reach those beside its target. Puppets of water stand in the enemies'
// way, and the more it is hurt, the better it heals.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/allies/EntityAllianceBase.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/AreaDamage.h"
#include "battle/perks/RangeGround.h"
#include "data/EnumEntity.h"
#include "data/EnumItem.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// Who has suffered much in this wave hits harder.
class NeprusBreak final : public Perk {
    struct Numbers {
        float param1 = 0, atk = 0, param2 = 0;
        FIELDS(param1, atk, param2)
    };
    Params<Numbers> numbers_{*this};
    // The wave starts at index -1, so that a fresh record counts as one from another wave and is
    // begun anew at the first blow.
    struct Hurt {
        std::pair<int, int> wave{-1, 0};
        float damage = 0;
    };
    // Kept by tower, since Whom lets the hooks hear of others' blows as well as the hero's own.
    PerTower<Hurt> hurts_;

    Hears Whom() const override { return Hears::All; }
    std::pair<int, int> Wave() const { return {Level().CurrentWaveIndex(), Level().reviveCount}; }  // or it anew
    void OnHurt(EntityTower& tower, DamageAction& hit) override {
        Hurt& hurt = hurts_[tower];
        // Nothing clears the sums when a wave ends. A record from another wave, or from before a
        // revival, is replaced here with its damage back at 0, before the new blow is added.
        if (hurt.wave != Wave()) hurt = {Wave()};
        hurt.damage += hit.DamageValue;
    }
    void OnRise(EntityTower& tower) override { hurts_.Forget(tower); }
    float DamageShare(EntityTower& tower) override {
        const Hurt* hurt = hurts_.Find(tower);
        // A record from an earlier wave may still lie here until its tower is hurt again, so the
        // wave is compared on reading too. The last test keeps param1 from dividing by zero.
        if (!hurt || hurt->wave != Wave() || numbers_->param1 <= 0) return 0;
        // Only full steps count, and healing takes none back. With 1000 health, 450 damage
        // suffered and param1 at 0.2, 2.25 is floored to 2, so atk at 0.1 gives a share of 0.2,
        // unless param2 is lower.
        return std::min(numbers_->atk * std::floor(hurt->damage / tower.MaxHp() / numbers_->param1), numbers_->param2);
    }
};
REGISTER_PERK(NeprusBreak, Level150, 113);

class DemonCrabSkillHandler final : public Perk {
    struct Numbers {
        float attack = 0, HPheal = 0, AllyHP = 0, aoeAttack = 0, time = 0, target = 0;
        FIELDS(attack, HPheal, AllyHP, aoeAttack, time, target)
    };
    Params<Numbers> numbers_{*this};
    Phase crab_{*this};
    static constexpr const char* Form = "SSWaterAttackAdd";
    static constexpr float Reach = 1.8f;

    // A crab that casts again stays one for longer.
    void OnCast(EntityTower& neprus, engine::Vec3) override {
        // Change hangs its check and its end hooks on the phase, so it runs only for a new crab. A
        // cast in the middle just renews the buff and works out the added damage again.
        if (!crab_.Running()) Change();
        crab_.Renew(neprus, {.BuffName = Form,
                             .Value1 = ByCaster(numbers_->attack) * 100,
                             .Duration = numbers_->time,
                             .Value2 = numbers_->HPheal * 100,
                             .Value3 = numbers_->target});
        // Worked out once at the cast: health gained later counts only from the next cast on. The
        // phase's end sets it back to 0.
        neprus.Combat().addOtherDamage = ByCaster(numbers_->AllyHP * neprus.MaxHp()) * Increased();  // of each hit
    }
    void Change() {
        crab_.Begin();
        // Begin was given no length, so this check is what ends the phase when the buff is gone.
        crab_.Every(0, [this] {  // it lasts as long as its buff, which others may prolong
            if (!Tower().Combat().HaveBuff(Form)) crab_.End();
        });
        crab_.AtEnd([this] { Tower().Combat().addOtherDamage = 0; });
        PlaySound(EnumSound::tf_neprustrans);
        Tower().TakeForm("crab");
        // The form is given back even if Neprus has fallen, but the sound and the animation of
        // turning back are for one that still stands.
        crab_.AtEnd([this] {
            Tower().TakeForm("");
            if (!Tower().Stands()) return;
            PlaySound(EnumSound::tf_neprustrans2);
            CombatBody& body = Tower();
            body.OnAnimation("bianshen");
        });
    }
    float Increased() const { return 1 + Tower().Attribute(AttributeType::ExtraDamageRate); }  // by worlds, by others
    // The damage is fixed when the shot leaves. If ByCaster changes nothing, an attack of 200 with
    // aoeAttack at 0.5 and an extra rate of 0.25 gives 200 * 0.5 * 1.25 = 125. OnHit later knows
    // these hits by their kind of range damage.
    void OnShot(EntityTower&, EntityDataProjectile& shot) override {  // also the second of a double attack
        if (!crab_.Running()) return;
        for (const auto& bullet : shot.BulletAttributes) {
            bullet->needSSWaterAOERangeDamage = true;
            bullet->aoeRangeDamageValue = ByCaster(Attack() * numbers_->aoeAttack) * Increased();
        }
    }
    void OnHit(EntityTower&, EntityEnemy& enemy, DamageAction& hit) override {
        // The hit itself tells whether to splash, not the phase, so a bullet marked as a crab's
        // keeps its splash if the crab ends while it flies.
        if (!hit.RangeDamage(RangeDamageType::SSWater)) return;
        Splash(enemy, AreaDamage(hit, RangeDamageType::SSWater), Within(enemy, Reach), EnumItem::SSWaterAOE,
               hit.rangDamageCritical);
    }
};
REGISTER_PERK(DemonCrabSkillHandler, Skill, 11301);

class EntityElementalPuppet final : public EntityAllianceBase {  // only stands there, so that enemies stop at it
public:
    static constexpr EnumEntity Entity = EnumEntity::kuilei;
    struct Numbers {
        float health = 0, toughness = 0, resistance = 0;  // the hero's own share that blows lose, and the skill's
    } numbers;

    // Toughness is simply replaced, but health can only grow. The gain goes to both the maximum
    // and what is left, so wounds stay as they are: at 400 of 1000, a new health of 1200 gives 600
    // of 1200. The maximum is raised first to make room for what is added.
    void Grow(float health, float toughness) {  // talents were bought
        Combat().Attributes()->AvoRate().SetBase(toughness);
        const float more = health - Combat().CurrentHealth().MaxValue();
        if (more <= 0) return;
        Combat().CurrentHealth().SetMaxValue(health);
        Combat().CurrentHealth().Add(more);
    }

private:
    static constexpr float Collapses = 1.33f;

    AllianceType Type() const override { return AllianceType::ElementalPuppet; }
    bool CanHurt() const override { return true; }
    void OnStart() override {
        SetHealth(numbers.health);
        Combat().Attributes()->AvoRate().SetBase(numbers.toughness);
        // Without resistance there is nothing to give, so the buff is left out.
        if (numbers.resistance > 0)
            Give(*this, {.BuffName = "WaterElementalPuppetAlliance", .Value1 = numbers.resistance});
        Play("chuxian");
    }
    void OnFall() override {
        Play("dead");
        Stay(Collapses);
    }
};

class WaterElementalPuppetSkillHandler final : public Perk {
    struct Numbers {
        float cd = 0, range = 0, AllyHP = 0, resistance = 0, ATK = 0;
        int max = 0;
        FIELDS(cd, range, AllyHP, resistance, ATK, max)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float Pace = 0.2f;

    void OnStart() override {
        // Without a cooldown there is no timer, and so no puppet is called.
        if (numbers_->cd > 0) Every(numbers_->cd, [this] { Call(); });
        // The count is taken anew at this pace, so puppets that came or fell show up in the stacks
        // without a hook of their own.
        Every(Pace, [this] {  // each that stands strengthens Neprus
            Stack(Tower(), {.BuffName = "WaterElementalPuppetTower", .Value1 = numbers_->ATK * 100}, Standing());
        });
    }
    int Standing() const {
        const auto puppets = Level().Allies().Allies<EntityElementalPuppet>();
        // A fallen puppet stays for a moment while it collapses. It must not count then, or it
        // would keep a place from the next one and still strengthen Neprus.
        return static_cast<int>(std::ranges::count_if(puppets, [](const auto* puppet) { return !puppet->IsDead(); }));
    }
    // Puppets that already stand get the new numbers here. Later ones read them in Call.
    void OnTalent(EntityTower&) override {
        for (auto* puppet : Level().Allies().Allies<EntityElementalPuppet>())
            if (!puppet->IsDead()) puppet->Grow(Health(), Toughness());
    }
    float Health() const { return static_cast<float>(Tower().Numbers().health) * numbers_->AllyHP; }
    float Toughness() const { return static_cast<float>(Tower().Numbers().damageResistance); }
    void Call() {
        // A call that finds the places full is dropped, not saved up: the next try comes with the
        // next turn of the timer. With max at 0 none is ever called.
        if (Standing() >= numbers_->max) return;
        Summon<EntityElementalPuppet>(
            Level().Allies().GetElementalPuppetPos(numbers_->range),
            {.health = Health(), .toughness = Toughness(), .resistance = numbers_->resistance});
    }
};
REGISTER_PERK(WaterElementalPuppetSkillHandler, Skill, 11302);

class UndertowPowerSkillHandler final : public Perk {
    struct Numbers {
        float HPheal = 0, param1 = 0, param2 = 0, resistance = 0;
        FIELDS(HPheal, param1, param2, resistance)
    };
    Params<Numbers> numbers_{*this};
    // Handed over once in OnStart and changed in place by Pull, so that steps replace one another
    // instead of adding up as new modifiers.
    std::shared_ptr<FloatModifier> cure_ = std::make_shared<FloatModifier>(),
                                   steal_ = std::make_shared<FloatModifier>();

    void OnStart() override {
        // Both go in at 0, and Pull then sets them for the health at the start. If HPheal is 0,
        // Pull returns early and they stay at 0.
        cure_->Value = steal_->Value = 0;
        Raise(Tower(), AttributeType::CureRate, ModifierType::FinalPctAdd, cure_);
        Raise(Tower(), AttributeType::SuckBlood, ModifierType::FinalPctAdd, steal_);
        Pull();
    }
    void OnHurt(EntityTower&, DamageAction&) override { Pull(); }
    void OnCure(EntityTower&, float) override { Pull(); }
    void Pull() {  // stronger with each share of the health that is gone
        if (numbers_->HPheal <= 0) return;
        // With 350 of 1000 health and HPheal at 0.2, 0.65 / 0.2 is floored to 3 steps, and param1
        // at 0.1 gives 30. Health above the maximum would make the steps negative, hence the lower
        // bound of 0.
        const float steps = std::max(std::floor((1 - Tower().HP() / Tower().MaxHp()) / numbers_->HPheal), 0.f);
        cure_->Value = numbers_->param1 * steps * 100;
        steal_->Value = (IsOld() ? numbers_->param1 : numbers_->param2) * steps * 100;
        // The values were changed behind the attributes' backs, so each must be told to reckon
        // with its modifier again.
        Tower().Combat().Attributes()->CureRate().UpdateModifier(ModifierType::FinalPctAdd);
        Tower().Combat().Attributes()->SuckBlood().UpdateModifier(ModifierType::FinalPctAdd);
    }
    // Lessens the blow in place, at 0.2 from 100 to 80, and returns whether there was any
    // resistance to apply.
    bool Block(EntityTower&, float& damage) override {
        damage *= 1 - numbers_->resistance;
        return numbers_->resistance != 0;
    }
};
REGISTER_PERK(UndertowPowerSkillHandler, Skill, 11303);

class TranquilLakeGlowSkillHandler final : public Perk {  // a lake before the wall, in which enemies are slow
    struct Numbers {
        float param1 = 0, slow = 0;
        FIELDS(param1, slow)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        SeeInRange(*this, EnumEntity::EntityZhaozeGround, 3.1f);
        // The setting is a positive share and the buff takes a negative percentage: 0.3 becomes
        // -30. This slower attack needs no evolution, unlike the slower walk below.
        Lend({.buff = {.BuffName = "SSWaterAttackSpeedReduce", .Value1 = numbers_->param1 * -100}, .where = InRange()});
        if (!Evolved() || Level().GetGameMode() == GameMode::BossChallenge) return;
        // The old variant has one number for both, so param1 slows the walk as well.
        const float slow = IsOld() ? numbers_->param1 : numbers_->slow;
        Lend({.buff = {.BuffName = "SSWaterMoveSpeedReduce", .Value1 = slow * -100}, .where = InRange()});
    }
};
REGISTER_PERK(TranquilLakeGlowSkillHandler, Skill, 11304);

}  // namespace
}  // namespace kelvrax
