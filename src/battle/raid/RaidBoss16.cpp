// Shields that heroes get crack before it, and make it faster. It puts single heroes into a cage of ice. Badly hurt, it
// swings a great sword of frost, and its critical blows make it stronger.
#include "battle/combat/CureAction.h"
#include "battle/combat/DamageAction.h"
#include "battle/raid/EntityRaidBossBase.h"

namespace kelvrax {
namespace {

// Much of what it does answers events. A listener on each hero leads new shields to CrackShieldOf,
// BuffGroup may add the cage to a blow, and OnHit then hurts caged heroes further and may call
// GrowStronger. Only the sword runs on a timer, armed in Fight for the lower half of its health.
// Fight also clears wounds_ and hooks up the listeners, which AtEnd unhooks again.
class EntityRaidBoss16 final : public EntityRaidBossBase {
    static constexpr int Sword = 34221, Crack = 34222;
    static constexpr const char* Cage = "RaidBoss16SecondAtk";
    struct Numbers {
        float firstShieldRate = 0, firstAttackSpeedAdd = 0, firstCriticalAdd = 0, firstTime = 0;  // of cracked shields
        float secondProbability = 0, secondTime = 0, secondAtkReduce = 0, secondAtkSpeedReduce = 0, secondHealRate = 0,
              secondProbabilityFreeze = 0, secondTimeFreeze = 0;  // of the cage
        float thirdCd = 0, thirdAtkDamagePercent = 0, thirdHealDamagePercent = 0, thirdDamageIncrease = 0;  // the sword
        float forthProbability = 0, forthHpReduce = 0, forthAttackAdd = 0, forthCriticalMultiplierAdd = 0,
              forthTime = 0;
        FIELDS(firstShieldRate, firstAttackSpeedAdd, firstCriticalAdd, firstTime, secondProbability, secondTime,
               secondAtkReduce, secondAtkSpeedReduce, secondHealRate, secondProbabilityFreeze, secondTimeFreeze,
               thirdCd, thirdAtkDamagePercent, thirdHealDamagePercent, thirdDamageIncrease, forthProbability,
               forthHpReduce, forthAttackAdd, forthCriticalMultiplierAdd, forthTime)
    };
    Params<Numbers> numbers_{*this};
    RaidSkill sword_{*this};
    // Empty until GrowStronger first needs it, then kept for the rest of this life. It holds a
    // number of steps and not a time.
    std::optional<float> wounds_;  // when it first grew stronger

    void Fight() override {
        constexpr float Lasts = 1.1f;
        wounds_.reset();
        for (EntityTower* tower : Level().Towers().All()) ListenToShieldsOf(*tower);
        // A thirdCd of zero leaves the sword out. Otherwise the swing is taken off the pause, so
        // swings start thirdCd apart: at 12 s, 10.9 s of rest and 1.1 s of swing.
        if (numbers_->thirdCd > 0)
            sword_.Begin({.below = 0.5f,
                          .first = numbers_->thirdCd,
                          .pause = numbers_->thirdCd - Lasts,
                          .early = true,
                          .lasts = Lasts,
                          .clip = "attack2"},
                         [this](Phase& sword) { SwingSword(sword); });
    }

    void ListenToShieldsOf(EntityTower& tower) {
        // The callback holds the boss and the hero by plain pointer and reference, so it mustn't
        // stay registered after the boss's end. The number returned is what unhooks it.
        const int listening = tower.Combat().ListenActionPoint(
            ActionPointType::PostReceiveCure, [this, &tower](ActionPointType, CombatAction* action) {
                // The cast gives null for any other kind of action, and a cure that isn't a shield
                // is passed over too.
                const auto* cure = dynamic_cast<const CureAction*>(action);
                if (cure && cure->CureType == CureType::Shield) CrackShieldOf(tower);
            });
        // The hero may be gone before the boss is, so it is held by a Ref and checked first.
        AtEnd([listening, hero = engine::Ref<CombatEntity>(tower.Combat())] {
            if (hero) hero->UnListenActionPoint(listening);
        });
    }
    void CrackShieldOf(EntityTower& tower) {
        // A zero rate switches off the haste as well as the crack.
        if (numbers_->firstShieldRate <= 0) return;
        See(Crack, tower.GetNode().WorldPosition());
        // Measured by the shield's maximum and not by what is left: with a maximum of 1000 and a
        // rate of 0.3 it takes 300, even from a shield that is down to 400.
        tower.Combat().MinusShieldHp(tower.Combat().CurrentShield().MaxValue() * numbers_->firstShieldRate);
        Give(*this, {.BuffName = "RaidBoss16FirstAttackSpeed",
                     .Value1 = numbers_->firstAttackSpeedAdd * 100,
                     .Duration = numbers_->firstTime,
                     .Value2 = numbers_->firstCriticalAdd});
    }

    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        // A hero already in the cage gets no new one, so blows don't renew its time.
        if (tower->Combat().HaveBuff(Cage) || !Chance(numbers_->secondProbability)) return {};
        std::vector<BuffInfo> cage{{.BuffKind = Cage,
                                    .BuffTime = numbers_->secondTime,
                                    .BuffValue = numbers_->secondAtkReduce * -100,
                                    .BuffValue2 = numbers_->secondAtkSpeedReduce * -100}};
        // Rolled only once the cage is certain: chances of 0.5 and 0.4 freeze a hero with one blow
        // in five.
        if (Chance(numbers_->secondProbabilityFreeze))
            cage.push_back({.BuffKind = "Vertigo", .BuffTime = numbers_->secondTimeFreeze});
        return cage;
    }
    void OnHit(EntityTower& tower, DamageAction& hit) override {
        // The blow itself may have felled the hero, so that is asked before the cage adds its
        // damage.
        if (tower.Stands() && tower.Combat().HaveBuff(Cage)) Hit(tower, tower.MaxHp() * numbers_->secondHealRate);
        // The roll comes last and is made only for critical blows at half health or less.
        if (hit.IsCritical && HP() <= MaxHP() / 2 && Chance(numbers_->forthProbability)) GrowStronger();
    }
    void GrowStronger() {  // by what it had lost the first time
        // This also keeps the division below from meeting a zero.
        if (numbers_->forthHpReduce <= 0) return;
        // Whole steps of lost health, rounded down: at 30 % health with steps of 0.2, 0.7 / 0.2 =
        // 3.5 counts as 3. With forthAttackAdd at 0.05 the buff's first value is then 15, and it
        // stays so however much more health is lost.
        if (!wounds_) wounds_ = std::floor((1 - HP() / MaxHP()) / numbers_->forthHpReduce);
        Give(*this, {.BuffName = "RaidBoss16ForthAttack",
                     .Value1 = numbers_->forthAttackAdd * *wounds_ * 100,
                     .Duration = numbers_->forthTime,
                     .Value2 = numbers_->forthCriticalMultiplierAdd * *wounds_});
    }

    void SwingSword(Phase& sword) {
        constexpr int Cuts = 3;
        constexpr float Lands = 0.45f, Pace = 0.1f;
        PlaySound(EnumSound::tf_Boss16skill);
        const engine::Ref<EntityTower> target(AttackedTower());
        // The sound has played by now, but without a hero there is neither sword nor cut.
        if (!target) return;
        See(Sword, target->GetNode().WorldPosition());
        // Each cut deals this in full, and it isn't split among them: 900 here means up to 2700
        // before growth. It is fixed as the swing starts.
        const float damage =
            Attack() * numbers_->thirdAtkDamagePercent + target->MaxHp() * numbers_->thirdHealDamagePercent;
        // Only the gap between cuts follows the attack speed. At a speed of 2 they land at 0.45,
        // 0.5 and 0.55 s.
        for (int i = 0; i < Cuts; ++i)
            sword.After(Lands + Pace / AttackSpeed() * static_cast<float>(i),
                        [this, target, cut = damage * sword_.Grown(numbers_->thirdDamageIncrease)] {
                            // An earlier cut may have felled the hero, and the rest are then
                            // dropped.
                            if (!target || !target->Stands()) return;
                            // Takes all that is left of the shield before each cut, also one
                            // gained since the cut before.
                            target->Combat().MinusShieldHp(target->Combat().CurrentShield().Value());
                            Hit(*target, cut);
                        });
    }
};
REGISTER_FOES(EntityRaidBoss16, "EntityRaidBoss16");

}  // namespace
}  // namespace kelvrax
