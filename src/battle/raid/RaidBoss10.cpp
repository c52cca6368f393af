// It throws a share of each shot back at whoever has shot. Critical hits make it faster. Badly hurt, it now and then
// strikes the whole team.
#include "battle/combat/AttributeComponent.h"
#include "battle/combat/DamageAction.h"
#include "battle/raid/EntityRaidBossBase.h"

namespace kelvrax {
namespace {

// Each half of the boss runs on its own: Fight arms the team strike through strike_, and OnHurt
// answers the hits it takes. The strike's callback goes over the heroes and hands each one to
// StrikeWithLight. The only state kept between hits is the pair of buffs that Hasten puts on the
// boss.
class EntityRaidBoss10 final : public EntityRaidBossBase {
    static constexpr int Facets = 34211, Light = 34215;
    struct Numbers {
        float criticalDamageReduce = 0, damageByHp1 = 0;                     // what it doesn't take; what it returns
        float duration = 0, maxLayer = 0, atkSpeedAdd = 0, criticalAdd = 0;  // of its haste
        float damageByAtk = 0, damageByHp2 = 0, damageIncreas = 0;           // of its strike
        FIELDS(criticalDamageReduce, damageByHp1, duration, maxLayer, atkSpeedAdd, criticalAdd, damageByAtk,
               damageByHp2, damageIncreas)
    };
    Params<Numbers> numbers_{*this};
    RaidSkill strike_{*this};

    void Fight() override {
        constexpr float Lasts = 0.8f, Lands = 0.35f;
        Combat().Attributes()->CriticalDamageFinalRateBySelf().SetBase(numbers_->criticalDamageReduce);
        See(Facets, GetNode().WorldPosition());
        strike_.Begin({.below = 0.3f, .lasts = Lasts, .clip = "attack2"}, [this](Phase& strike) {
            PlaySound(EnumSound::tf_Boss10skill);
            // The heroes are gathered when the blow lands, 0.35 s into the phase, and not when it
            // begins.
            strike.After(Lands, [this] { EachSlime([this](EntityTower& tower) { StrikeWithLight(tower); }); });
        });
    }
    void StrikeWithLight(EntityTower& tower) {
        See(Light, tower.GetNode().WorldPosition());
        // With an attack of 1000, damageByAtk 0.5, 4000 maximum health and damageByHp2 0.1, this
        // is 500 + 400 = 900 before Grown.
        DoSkillAttackTower(tower, (Attack() * numbers_->damageByAtk + tower.MaxHp() * numbers_->damageByHp2) *
                                      strike_.Grown(numbers_->damageIncreas));
    }

    void OnHurt(DamageAction& hit) override {
        if (hit.IsCritical) {
            Hasten("RaidBoss10LZYYAttackSpeed", numbers_->atkSpeedAdd * 100);
            Hasten("RaidBoss10LZYYSCritical", numbers_->criticalAdd);
        }
        // Critical hits have hastened the boss by now, whoever dealt them. The return is narrower:
        // it needs an attack, and a creator whose owner is a hero with a body.
        CombatEntity* hero = hit.Creator ? hit.Creator->Owner() : nullptr;
        // What goes back is measured by the shooter's own maximum health and not by the shot: 5000
        // health at 0.02 returns 100, however hard the hit was.
        if (hit.DamageSource == DamageSource::Attack && hero && hero->IsHero() && hero->Body())
            Hit(*hero->Body(), hero->CurrentHealth().MaxValue() * numbers_->damageByHp1);
    }
    void Hasten(const char* buff, float value) {
        Give(*this, {.BuffName = buff,
                     .Value1 = value,
                     .Duration = numbers_->duration,
                     .CustomStackCount = static_cast<int>(numbers_->maxLayer)});
    }
};
REGISTER_FOES(EntityRaidBoss10, "EntityRaidBoss10");

}  // namespace
}  // namespace kelvrax
