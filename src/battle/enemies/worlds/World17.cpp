// Orc Camp
#include "battle/enemies/MultiMode.h"
#include "battle/enemies/OrcTribe.h"
#include "battle/shots/EntityEnemyShot.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

using Orc = EntityOrcTribeBase;
REGISTER_FOES(Orc, "EntityOrcInfantryEnemy", "EntityOrcShooterEnemy");
REGISTER_FOES(MultiModeInfantry<Orc>, "MMEntityOrcInfantryEnemy");
REGISTER_FOES(MultiModeArcher<Orc>, "MMEntityOrcShooterEnemy");

using EntityOrcMasterEnemy = SendsForward<Orc, 16>;
REGISTER_FOES(EntityOrcMasterEnemy, "EntityOrcMasterEnemy");

// Between its blows it throws its axe, whose wounds are deep.
class EntityOrcAxemanEnemy final : public Orc {
    struct Numbers {
        float cd = 2, damage = 0, time = 3, addDamage = 0.1f, grievousWounds = 0.1f;
        FIELDS(cd, damage, time, addDamage, grievousWounds)
    };
    Params<Numbers> numbers_{*this};
    float untilThrow_ = 0;

    void OnStart() override {
        Orc::OnStart();
        untilThrow_ = 0;
        Every(0, [this] { GetReady(Level().Now().dt); });  // also while it is held
        Cast("daiji", 1 / AttackSpeed());
    }
    void GetReady(float seconds) {
        if (StandsStill() || !InReach()) return;
        untilThrow_ -= seconds;
        if (untilThrow_ > 0) return;
        untilThrow_ = numbers_->cd + 1 / AttackSpeed();
        Cast("diufutou", 1 / AttackSpeed());
        StrikeAtOnce();
        After(0.5f / AttackSpeed(), [this] { ThrowAxe(); });
    }
    void ThrowAxe() {
        EntityTower* tower = AttackedTower();
        if (!tower) return;
        const float taken = ShareOf(tower);
        EntityEnemyShot::Shoot(*this, *tower,
                               {.value = Attack() * numbers_->damage,
                                .buffs = {{.BuffKind = "DevilGunBreak",
                                           .BuffTime = numbers_->time,
                                           .BuffValue = -numbers_->addDamage * taken},
                                          {.BuffKind = "PoisonDoctorCureReduce",
                                           .BuffTime = numbers_->time,
                                           .BuffValue = -numbers_->grievousWounds * taken}}},
                               {.entity = EnumEntity::EntityWorld17AxemanProjectile,
                                .type = "EntityEnemyAxemanProjectile",
                                .hitEffect = EnumEntity::EntityEnemyZzbzHpHitEffect,
                                .scale = 1.4f});
    }
};
REGISTER_FOES(EntityOrcAxemanEnemy, "EntityOrcAxemanEnemy");

class EntityOrcShamanEnemy final : public Orc {  // silences some whom it hits, and makes orcs thirst for blood
    struct Numbers {
        float cd = 3, time = 2, atkspeed = 0.5f, probability = 0.2f, time1 = 2;
        int number = 1;
        FIELDS(cd, time, atkspeed, probability, time1, number)
    };
    Params<Numbers> numbers_{*this};
    float untilBlessing_ = 0;

    std::vector<BuffInfo> BuffGroup(EntityTower*) override {
        if (!Chance(numbers_->probability / 100)) return {};
        return {{.BuffKind = "Silence", .BuffTime = numbers_->time1}};
    }
    void OnStart() override {
        Orc::OnStart();
        untilBlessing_ = 0;
    }
    void OnExecute(float seconds) override {
        if (StandsStill() || !InReach()) return;
        untilBlessing_ -= seconds;
        if (untilBlessing_ > 0) return;
        untilBlessing_ = numbers_->cd;
        const auto isOrc = [](EntityEnemy& enemy) { return dynamic_cast<Orc*>(&enemy) != nullptr; };
        for (EntityEnemy* orc : Some(numbers_->number + 1, isOrc)) {
            if (orc->Combat().HaveBuff(Bloodthirst) || numbers_->atkspeed == 0) continue;
            Give(*orc, {.BuffName = Bloodthirst, .Value1 = numbers_->atkspeed, .Duration = numbers_->time});
            static_cast<Orc*>(orc)->CantBeHeldWith(Bloodthirst);
        }
    }
};
REGISTER_FOES(EntityOrcShamanEnemy, "EntityOrcShamanEnemy");

}  // namespace
}  // namespace kelvrax
