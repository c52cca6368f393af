// Fenicis sets the whole road on fire. The more enemies burn, the stronger it gets, and fire slimes with it.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/artifacts/ArtifactPhoenixCrest.h"
#include "battle/perks/EntityOnField.h"
#include "battle/perks/ForTeam.h"
#include "battle/perks/SkillCounter.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

// This asks for the element the slime has now. CommandOfInferno changes it at the start, so slimes
// it has turned count as fire here too.
bool IsFire(const EntityTower& tower) {
    return tower.Combat().ElementType == EnumElement::Fire;
}

class FenicisMechanic150 final : public ForTeam {  // fire slimes never miss, the others miss less, without her too
    struct Numbers {
        float otherHitRate = 0, shareRate = 0;
        FIELDS(otherHitRate, shareRate)
    };
    Params<Numbers> numbers_{*this};

    Hears Whom() const override { return Hears::Always; }
    // The element is asked at each call, so a slime gets either the hit rate or the certainty of
    // hitting, by what it is at that moment.
    void Help(EntityTower& tower) override {
        if (!IsFire(tower)) return Renew(tower, {.BuffName = "FenicisOtherHitRate", .Value1 = numbers_->otherHitRate});
        NeverMiss(tower);
    }

public:
    float ShareRate() const { return numbers_->shareRate; }  // of what the flame gives Fenicis
};
REGISTER_PERK(FenicisMechanic150, Level150, 130);

class ScorchingHeavenlyFlameSkillHandler final : public Perk {
    struct Numbers {
        float duration1 = 0, interval = 1, damageincrease = 0, atkPercent = 0, maxHpDamage = 0, bossRate1 = 0;
        int number = 0, stack = 0;
        float attack1 = 0, attack2 = 0;
        FIELDS(duration1, interval, damageincrease, atkPercent, maxHpDamage, bossRate1, number, stack, attack1, attack2)
    };
    Params<Numbers> numbers_{*this};
    // The effect, the repeated burns and the stacks given by Empower all belong to this phase, and
    // its remaining time sets how long enemies burn.
    Phase flame_{*this};
    static constexpr const char* Burns = "FenicisHeavenlyFlame";

    Hears Whom() const override { return Hears::All; }
    // Burn is also called directly, so the fire bites with the cast itself and doesn't wait for
    // the interval.
    void OnCast(EntityTower&, engine::Vec3) override {
        flame_.Begin(numbers_->duration1);
        flame_.See(EnumEntity::FenicisHeavenlyFlameEffect, Road());
        flame_.Every(numbers_->interval, [this] { Burn(); });
        Burn();
    }
    // A slime that rises while the road burns gets its stacks at once, not at the next burn.
    void OnRise(EntityTower&) override {
        if (flame_.Running()) Empower();
    }
    // The order matters: enemies are marked first because Empower counts the marks, and Empower
    // comes before the hits so that they profit from it.
    void Burn() {
        EachEnemy([this](EntityEnemy& enemy) {
            // The mark lasts as long as the flame. At the very last burn nothing may be left of
            // it, and the floor of 0.05 still gives the enemy a mark that can be counted.
            Renew(enemy, {.BuffName = Burns,
                          .Value1 = Evolved() ? numbers_->damageincrease : 0,
                          .Duration = std::max(flame_.Left(), 0.05f)});
        });
        Empower();
        EachEnemy([this](EntityEnemy& enemy) {  // already with what their number gives
            // The critical is rolled for each enemy, so one burn can be critical for some and not
            // for others.
            Hit(enemy, {numbers_->atkPercent, numbers_->maxHpDamage, numbers_->bossRate1}, SkillCritical());
        });
    }
    void Empower() {
        // Besides switching the bonus off, a number of 0 has to stop here because it is the
        // divisor below.
        if (numbers_->number <= 0 || !AtItsBest()) return;
        const auto burning = Enemies([](EntityEnemy& enemy) { return enemy.Combat().HaveBuff(Burns); });
        // Whole groups count: with number 5, 17 burning enemies make 3 stacks, and a stack limit
        // of 2 would cut that to 2. With 4 burning there are none.
        const int stacks = std::min(static_cast<int>(burning.size()) / numbers_->number, numbers_->stack);
        const auto* mechanic = Other<FenicisMechanic150>();
        EachSlime([&](EntityTower& tower) {
            // Fenicis gets the whole, fire slimes the share if she has the mechanic, others
            // nothing. With attack1 0.05 and a share of 0.4, she gets 5 a stack and they get 2.
            const float share = &tower == &Tower() ? 1 : mechanic && IsFire(tower) ? mechanic->ShareRate() : 0;
            if (share > 0)
                flame_.Stack(tower,
                             {.BuffName = "FenicisHeavenlyFlameEmpowerment",
                              .Value1 = numbers_->attack1 * share * 100,
                              .CustomStackCount = numbers_->stack,
                              .Value2 = numbers_->attack2 * share},
                             stacks);
        });
    }
};
REGISTER_PERK(ScorchingHeavenlyFlameSkillHandler, Skill, 13001);

// Weaker slimes turn to fire. Those of fire are stronger, whatever becomes of Fenicis, and lend her of their strength;
// fallen ones leave some.
class CommandOfInfernoSkillHandler final : public Perk {
    struct Numbers {
        float damageincrease = 0, attack = 0, inheritAtk = 0, inheritHp = 0, critRate = 0;
        FIELDS(damageincrease, attack, inheritAtk, inheritHp, critRate)
    };
    Params<Numbers> numbers_{*this};
    // The attribute keeps this very object from OnStart on. Gather changes its value instead of
    // raising again, so the chances don't pile up.
    std::shared_ptr<FloatModifier> critical_ = std::make_shared<FloatModifier>();
    static constexpr int Common = 4;  // the rarity up to which slimes turn

    Hears Whom() const override { return Hears::Always; }
    // Slimes have to turn before Gather runs, because it takes only those that are fire. The
    // modifier starts at 0 so that nothing is carried over from before.
    void OnStart() override {
        for (EntityTower* tower : Level().Towers().All())
            if (tower->Row().RarityLevelId <= Common) tower->Combat().ElementType = EnumElement::Fire;
        critical_->Value = 0;
        Raise(Tower(), AttributeType::CriticalChance, ModifierType::Add, critical_);
        Gather();
    }
    void OnFall(EntityTower&) override { Gather(); }
    void OnRise(EntityTower&) override { Gather(); }
    void OnTalent(EntityTower&) override { Gather(); }
    // Everything is summed anew from zero at each fall, rise and talent, so a slime that rises
    // stops counting as fallen without anything being subtracted.
    void Gather() {
        const bool inherits = AtItsBest();
        float attack = 0, health = 0, critical = 0;
        for (EntityTower* tower : Level().Towers().All()) {
            if (tower == &Tower() || tower->IsSeal || !IsFire(*tower)) continue;
            // The sums start from the slime's own numbers: at 200 attack, a living one lends 20
            // with attack 0.1, and a fallen one leaves 10 with inheritAtk 0.05.
            const auto base = static_cast<float>(tower->Numbers().attack);
            if (!tower->IsDead()) {
                Renew(*tower, {.BuffName = "FenicisWanYan", .Value1 = numbers_->damageincrease});
                attack += Evolved() ? base * numbers_->attack : 0;
            } else if (inherits) {
                attack += base * numbers_->inheritAtk;
                health += static_cast<float>(tower->Numbers().health) * numbers_->inheritHp;
                critical += Newest() ? numbers_->critRate : 0;
            }
        }
        // The others have been renewed by now, so they keep their bonus while Fenicis is down.
        // Only her own part is skipped.
        if (!Tower().Stands()) return;
        // This has to be read before the old buff goes, so that only the difference counts. If her
        // maximum goes from 1000 to 1150 she gains 150 health; if it shrinks, the floor of 0 adds
        // nothing.
        const float before = Tower().MaxHp();
        Tower().RemoveBuff("FenicisWanYan");  // a renewed one would keep the values that are 0 now, or were
        Renew(Tower(),
              {.BuffName = "FenicisWanYan", .Value1 = numbers_->damageincrease, .Value2 = attack, .Value3 = health});
        Tower().Combat().CurrentHealth().Add(std::max(Tower().MaxHp() - before, 0.f));
        critical_->Value = critical;
        // The value was changed inside the shared modifier, so the attribute has to be told to
        // reckon it in.
        Tower().Combat().Attributes()->CriticalChance().UpdateModifier(ModifierType::Add);
    }
};
REGISTER_PERK(CommandOfInfernoSkillHandler, Skill, 13002);

// Kills set off soulflames; their fire turns the next cast into a shock.
class SoulflameSkillHandler final : public Perk {
    struct Numbers {
        float probability = 0, atkPercent = 0, maxHpDamage = 0, bossRate = 0;
        int soulfire = 0, max = 0, consume = 0;
        float shockRate = 1, stun = 0, increasedDamage = 0, crestDamage = 0;  // the last comes with her artifact
        FIELDS(probability, atkPercent, maxHpDamage, bossRate, soulfire, max, consume, shockRate, stun, increasedDamage,
               crestDamage)
    };
    Params<Numbers> numbers_{*this};
    SkillCounter soulfire_{*this};
    float damage_ = 0;  // of the last soulflame
    static constexpr float Reach = 1.5f, ShockAfter = 0.5f;

    // The damage is measured on the killed enemy and dealt alike to all near it. It is also kept
    // for Shock, which may come much later.
    void OnKill(EntityTower&, EntityEnemy& killed, DamageAction&) override {
        if (!Chance(numbers_->probability)) return;
        damage_ = DamageTo(killed, {numbers_->atkPercent, numbers_->maxHpDamage, numbers_->bossRate});
        See(EnumEntity::FenicisSoulflameNearEffect, killed.GetNode().WorldPosition());
        // The lambda takes a copy, because a hit that kills can bring on another soulflame, which
        // would overwrite damage_ while this one is still going round.
        EachEnemy(Within(killed, Reach), [this, damage = damage_](EntityEnemy& enemy) { Hit(enemy, damage); });
        if (Evolved()) soulfire_.Add(numbers_->soulfire, numbers_->max);
    }
    void OnCast(EntityTower&, engine::Vec3) override {
        // Spend comes last because it uses the fire up. When there is too little, the cast goes on
        // without a shock.
        if (!Evolved() || !soulfire_.Spend(numbers_->consume)) return;
        See(EnumEntity::FenicisSoulflameShockEffect, Road());
        After(ShockAfter, [this] { Shock(); });
    }
    void Shock() {
        // With the last soulflame at 400 and shockRate 1.5 the shock deals 600, and 400 while it
        // isn't the newest.
        const float last = damage_ * (Newest() ? numbers_->shockRate : 1);
        EachEnemy([&](EntityEnemy& enemy) {
            // If no soulflame has burned yet, damage_ is 0 and the shock falls back on her attack
            // alone, reckoned for each enemy.
            Hit(enemy, last > 0 ? last : DamageTo(enemy, {.attack = numbers_->atkPercent}));
            auto* crest = Other<ArtifactPhoenixCrest>();
            // The return leaves only this enemy's turn, after its damage; the rest are still
            // visited. Without the crest nothing limits the stun here.
            if (numbers_->stun <= 0 || (crest && !crest->CanApplyStun(enemy))) return;
            Renew(enemy, {.BuffName = "FenicisSoulflameStunFireAmp",
                          .Value1 = (Newest() ? numbers_->increasedDamage : 0) + numbers_->crestDamage,
                          .Duration = HeldByCaster(numbers_->stun)});
            // The mark is set only once the stun has been given, so an enemy that was passed over
            // isn't counted as stunned.
            if (crest) crest->MarkStunApplied(enemy);
        });
    }
};
REGISTER_PERK(SoulflameSkillHandler, Skill, 13003);

class RebirthInFlamesSkillHandler final : public Perk {
    struct Numbers {
        float Time = 0, finalDamageRate = 0;
        FIELDS(Time, finalDamageRate)
    };
    Params<Numbers> numbers_{*this};
    bool reborn_ = false;  // once in a battle

    bool Rescue(EntityTower& tower) override {
        // The exchange sets the flag and hands back the old one: false at the first rescue, which
        // goes on, and true afterwards. The numbers are tested first, so a call without them
        // doesn't use up the rebirth.
        if (!numbers_ || std::exchange(reborn_, true)) return false;
        tower.Combat().CurrentHealth().Reset();
        Give(tower, {.BuffName = "FenicisRebirthInvincible", .Duration = numbers_->Time});
        if (Evolved()) Give(tower, {.BuffName = "FenicisRebirthInFlames", .Value1 = numbers_->finalDamageRate});
        return true;
    }
};
REGISTER_PERK(RebirthInFlamesSkillHandler, Skill, 13004);

}  // namespace
}  // namespace kelvrax
