// It parries some hits, and strikes back; it grows stronger as long as the fight lasts. Badly hurt, it raises a shield
// that parries everything for a while, and may strike three times at once.
#include "battle/enemies/Riposte.h"
#include "battle/raid/EntityRaidBossBase.h"
#include "battle/talents/GameTalentControl.h"

namespace kelvrax {
namespace {

// Parrying rests on the forceDamageZeroRate of its combat entity: LowerShield sets it to the usual
// chance, and RaiseShield to 1 for a counted number of hits. BeforeHurt sees the parried hits,
// counts the shield down and strikes back. The threefold blow runs beside that: Strike decides on
// it, clip and sound follow, and Land uses the decision up. Fight resets both before it arms
// strength_ and shield_.
class EntityRaidBoss15 final : public EntityRaidBossBase {
    static constexpr int Spear = 34220;
    static constexpr const char* Shield = "RaidBoss15Shield";
    struct Numbers {
        float firstCd = 0, firstAttackAdd = 0, firstAttackSpeedAdd = 0, firstCriticalAdd = 0;  // of its strength
        float secondProbability = 0, secondHealRate = 0, secondTime = 0, secondAtkReduce = 0, secondHpRegen = 0;
        float thirdCd = 0, thirdAtkDamagePercent = 0, thirdHealDamagePercent = 0, thirdDamageIncrease = 0;  // shield
        int thirdCount = 0;                                // hits that it parries
        float forthProbability = 0, forthCriticalAdd = 0;  // of the three blows
        FIELDS(firstCd, firstAttackAdd, firstAttackSpeedAdd, firstCriticalAdd, secondProbability, secondHealRate,
               secondTime, secondAtkReduce, secondHpRegen, thirdCd, thirdAtkDamagePercent, thirdHealDamagePercent,
               thirdDamageIncrease, thirdCount, forthProbability, forthCriticalAdd)
    };
    Params<Numbers> numbers_{*this};
    RaidSkill strength_{*this}, shield_{*this};
    // Above zero only while the shield is up; ordinary parries leave it at zero.
    int parries_ = 0;  // left of the shield
    bool thrice_ = false;

    void Fight() override {
        constexpr float Calls = 1.5f, Rests = 1;
        thrice_ = false;
        // Needed even when no shield was left over from an earlier life, as this also sets the
        // usual chance to parry.
        LowerShield();
        if (numbers_->firstCd > 0)
            strength_.Begin({.first = numbers_->firstCd, .pause = numbers_->firstCd}, [this](Phase&) {
                Give(*this, {.BuffName = "RaidBoss15FirstAttack",
                             .Value1 = numbers_->firstAttackAdd * 100,
                             .Value2 = numbers_->firstAttackSpeedAdd * 100,
                             .Value3 = numbers_->firstCriticalAdd});
            });
        // At an attack speed of 2 the call takes 0.75 s. With a thirdCd of 10 the pause is then
        // 10.25 s, so the two add up to thirdCd + 1 at any speed. The speed is read once here, and
        // later haste doesn't change it.
        const float lasts = Calls / AttackSpeed();
        if (numbers_->thirdCd > 0)
            shield_.Begin({.below = 0.5f,
                           .first = numbers_->thirdCd,
                           .pause = numbers_->thirdCd + Rests - lasts,
                           .early = true,
                           .lasts = lasts,
                           .clip = "zhaohuan",
                           .thenStrikes = true},
                          [this](Phase&) { RaiseShield(); });
    }

    void RaiseShield() {
        PlaySound(EnumSound::tf_Boss15skill1);
        EntityTower* tower = AttackedTower();
        // Without a hero to throw the spear at, no shield goes up either.
        if (!tower) return;
        parries_ = numbers_->thirdCount;
        // No timer takes this back: it holds until BeforeHurt has counted the parries down, or
        // until Fight starts anew.
        Combat().forceDamageZeroRate = 1;
        Marks().Came(Shield);
        See(Spear, tower->GetNode().WorldPosition());
        Hit(*tower, (Attack() * numbers_->thirdAtkDamagePercent + tower->MaxHp() * numbers_->thirdHealDamagePercent) *
                        shield_.Grown(numbers_->thirdDamageIncrease));
    }
    void LowerShield() {
        parries_ = 0;
        Combat().forceDamageZeroRate = numbers_->secondProbability;
        Marks().Gone(Shield);
    }
    void BeforeHurt(DamageAction& hit) override {
        if (!IsParried(hit) || IsDead()) return;
        // The first test keeps ordinary parries from counting below zero. With a count of 3 the
        // third parry brings it to 0 and lowers the shield, and that hit is still answered below.
        if (parries_ > 0 && --parries_ == 0) LowerShield();
        StrikeBack(
            *this, hit,
            {numbers_->secondHealRate, numbers_->secondTime, numbers_->secondAtkReduce, numbers_->secondHpRegen});
    }

    void Strike() override {
        // Decided before the base class begins the blow, since StrikeSound and the clip depend on
        // it. Above half health there is no roll.
        thrice_ = HP() <= MaxHP() / 2 && Chance(numbers_->forthProbability);
        SetStrikeClip(thrice_);
        EntityRaidBossBase::Strike();
    }
    EnumSound StrikeSound() const override {
        return thrice_ ? EnumSound::tf_Boss15skill2 : EntityRaidBossBase::StrikeSound();
    }
    void Land(EntityTower& tower) override {
        constexpr int Blows = 3;
        constexpr float Pace = 0.1f;
        // Reading the flag clears it, so one decision gives one threefold blow.
        if (!std::exchange(thrice_, false)) return EntityRaidBossBase::Land(tower);
        // One roll serves all three blows, so they are all critical or none is.
        const EnemyHit hit{.value = Attack(), .ignoreDodge = true, .rolled = RollCritical(tower)};
        // The first comes with no delay. At an attack speed of 2 the others follow after 0.05 and
        // 0.1 s.
        for (int i = 0; i < Blows; ++i)
            After(Pace / AttackSpeed() * static_cast<float>(i), [this, hit, struck = engine::Ref<EntityTower>(tower)] {
                Level().Towers().EnemyAttackTower(*this, struck.Get(), hit);
            });
    }
    FortressAttribute RollCritical(const EntityTower& tower) {
        // A reference into the boss's own data, so the raised value is real for a moment. It must
        // be put back before anything else reads it, and a return added in between would leave it
        // raised.
        double& multiplier = Combat().EnemyAttackTowerDto->BaseCriticalMultiplier;
        const double usual = multiplier;
        const double now = Combat().CriticalMultiplier();
        // Chosen so that this value and now add up to the old sum grown by forthCriticalAdd. With
        // usual 1.5, now 0.5 and 0.2 to add, it becomes 2 * 1.2 - 0.5 = 1.9, and 1.9 + 0.5 is 2.4,
        // which is 2 * 1.2.
        multiplier = (usual + now) * (1 + numbers_->forthCriticalAdd) - now;
        const FortressAttribute rolled =
            Level().Talents().FindFortressAttribute(tower, Combat(), {Attack(), true, true});
        multiplier = usual;
        return rolled;
    }
};
REGISTER_FOES(EntityRaidBoss15, "EntityRaidBoss15");

}  // namespace
}  // namespace kelvrax
