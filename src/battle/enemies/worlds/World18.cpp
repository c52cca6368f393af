// Twilight Altar
#include "battle/enemies/Bring.h"
#include "battle/enemies/Heard.h"
#include "battle/enemies/MultiMode.h"
#include "battle/entities/EntityParticle.h"

namespace kelvrax {
namespace {

constexpr int Cinder = 1805, Ember = 1804, Ritual = 43007, Rising = 80565;

REGISTER_FOES(EntityEnemy, "EntityAltarInfantryEnemy", "EntityAltarShooterEnemy");
REGISTER_FOES(MultiModeInfantry<>, "MMEntityAltarInfantryEnemy");
REGISTER_FOES(MultiModeArcher<>, "MMEntityAltarShooterEnemy");

class EntityAltarMasterEnemy final : public HeardMaster {  // heals itself and the common ones near it
    struct Numbers {
        float hpScale = 0;
        FIELDS(hpScale)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        const auto heals = [this, near = Near(2)](EntityEnemy& other) {
            return &other == this || (!other.IsMaster() && !other.IsBoss() && near.Fits(other));
        };
        Lend({.buff = {.BuffName = "FlamePriestCure"}, .where = heals, .make = [this](EntityEnemy& enemy) {
                  return StatusConfigDto{
                      .BuffName = "FlamePriestCure", .Value1 = enemy.MaxHP() * numbers_->hpScale, .Interval1 = 1};
              }});
    }
};
REGISTER_FOES(EntityAltarMasterEnemy, "EntityAltarMasterEnemy");

// Sacrifices one of its own, has the victim's strength for a while, and then calls another one to where it stood.
class EntityAltarEmberPriestEnemy final : public EntityEnemy {
    static constexpr const char* Blessing = "AltarEmberPriestBlessing";
    static constexpr float Everywhere = 100;
    struct Numbers {
        float time = 5, time1 = 3;
        FIELDS(time, time1)
    };
    Params<Numbers> numbers_{*this};
    Phase blessed_{*this};

    bool StrikesWhileHeld() const override { return blessed_.Running(); }
    void OnStart() override {
        Every(numbers_->time, [this] { Sacrifice(); });
    }

    void Sacrifice() {
        const auto drawn = Some(1, [](EntityEnemy& other) { return other.Data().EnemyType == "Ordinary"; });
        if (drawn.empty()) return;
        EntityEnemy& victim = *drawn.front();
        const engine::Vec3 grave = victim.GetNode().WorldPosition();
        const float attack = victim.Attack(), health = victim.MaxHP();

        blessed_.Begin();
        Combat().AddActionControl(Blessing, ActionControlType::ImmuneAllEffect | ActionControlType::ImmuneKnockBack);
        blessed_.AtEnd([this] { Combat().RemoveActionControl(Blessing); });
        blessed_.Give(*this, {.BuffName = Blessing, .Value1 = attack, .Value2 = health});
        CureBefore(health);
        Combat().AddHP(health);
        UpdateHealth();
        Level().ShowEntity<EntityParticleAutoHide>(Ritual, EntityData(grave));
        blessed_.After(numbers_->time1, [this, grave] {
            Call(grave);
            blessed_.End();
            Combat().Attributes()->HealthPoint().SetBase(std::min(HP(), MaxHP()));
            UpdateHealth();
        });
        victim.Frost().SetDeathMartyrdomExplosionJuli(Everywhere, 0);  // in a lich's ice, too, it falls there
        victim.DieNow();
    }
    void Call(engine::Vec3 grave) {
        constexpr engine::Vec3 Above{0, 0.5f};
        Level().ShowEntity<EntityParticleAutoHide>(Rising, EntityData(grave));
        Bring(*this, Chance(0.5f) ? Cinder : Ember, grave + Above);
    }
};
REGISTER_FOES(EntityAltarEmberPriestEnemy, "EntityAltarEmberPriestEnemy");

class EntityAltarTwilightGuardianEnemy final : public EntityEnemy {  // close to death, it draws all shots to itself
    static constexpr const char* Armour = "AltarTwilightGuardianZhanjia";
    struct Numbers {
        float time = 1, healRate = 0.1f, rate = 0.3f, time1 = 3, multiAttackNum = 2;
        FIELDS(time, healRate, rate, time1, multiAttackNum)
    };
    Params<Numbers> numbers_{*this};
    bool guarded_ = false;

    void OnStart() override {
        guarded_ = false;
        Give(*this, {.BuffName = "AltarTwilightGuardianCure",
                     .Value1 = MaxHP() * numbers_->healRate,
                     .Interval1 = numbers_->time});
    }
    void Damage(EnumAttackEnemy state, float value, const DamageAction* hit) override {
        EntityEnemy::Damage(state, value, hit);
        if (!guarded_ && HP() > 0 && HP() < MaxHP() * numbers_->rate) Guard();
    }
    void Guard() {
        guarded_ = IsFristAttack = true;
        Marks().Came("Taunts");
        Combat().RemoveAllDeBuffs();
        Combat().AddActionControl(Armour, ActionControlType::ImmuneControl);
        Give(*this, {.BuffName = Armour, .Duration = numbers_->time1}, [this] {
            IsFristAttack = false;
            Marks().Gone("Taunts");
            Combat().RemoveActionControl(Armour);
        });
        EachSlime([this](EntityTower& tower) {
            Give(tower, {.BuffName = "AltarReduceMultiAttackNumRate",
                         .Value1 = -numbers_->multiAttackNum,
                         .Duration = numbers_->time1});
        });
    }
};
REGISTER_FOES(EntityAltarTwilightGuardianEnemy, "EntityAltarTwilightGuardianEnemy");

}  // namespace
}  // namespace kelvrax
