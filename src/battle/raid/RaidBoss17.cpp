// Nobody dodges its blows. Each critical one lights a rune, which makes it stronger, and enough of them protect it.
// Badly hurt, some of its blows are poisoned and pass all shields, and it calls a storm on one hero.
#include "battle/combat/DamageAction.h"
#include "battle/raid/EntityRaidBossBase.h"

namespace kelvrax {
namespace {

// Chooses each blow before it is struck and lets the choice decide its clip, its sound and how it
// lands. Strike sets blow_ and hands over to the base strike; Land reads blow_ and notes in weak_
// how the hero fares, which shapes the strike after it. OnHit turns critical hits into layers of
// Rune and, once there are enough, into Protects. Fight clears what an earlier fight left in these
// fields before it sets up the storm, which keeps its own time beside the strikes.
class EntityRaidBoss17 final : public EntityRaidBossBase {
    static constexpr int Runes = 34212, Storm = 34223, Venom = 34224;
    static constexpr const char *Rune = "RaidBoss17FirstAttack", *Protects = "RaidBoss17FirstDamageReduce";
    static constexpr const char *Exhausts = "AbyssFeudalLordExhaust", *Breaks = "DevilGunBreak",
                                *Poisons = "PoisonDoctorCureReduce";
    struct Numbers {
        float firstTime = 0, firstAttackAdd = 0, firstAttackSpeedAdd = 0, firstDamageReduce = 0,
              firstCriticalDamageAdd = 0;  // of the runes
        int firstMaxLayer = 0, firstUpLayer = 0;
        float secondProbability = 0, secondTime = 0, secondAtkReduce = 0, secondDamageAdd = 0;   // what blows may bring
        float thirdProbability = 0, thirdAtkDamagePercent = 0, thirdTime = 0, thirdHpRegen = 0;  // of the poison
        // forthInterval divides forthTime in CallStorm, so it starts at 1 and not at 0 like the
        // rest.
        float forthCd = 0, forthTime = 0, forthInterval = 1, forthAtkDamagePercent = 0, forthDamageIncrease = 0;
        FIELDS(firstTime, firstAttackAdd, firstAttackSpeedAdd, firstDamageReduce, firstCriticalDamageAdd, firstMaxLayer,
               firstUpLayer, secondProbability, secondTime, secondAtkReduce, secondDamageAdd, thirdProbability,
               thirdAtkDamagePercent, thirdTime, thirdHpRegen, forthCd, forthTime, forthInterval, forthAtkDamagePercent,
               forthDamageIncrease)
    };
    // The value is handed to SetStrikeClip as a number, so the order here must fit the order of
    // the strike clips. Sure differs from Plain in its clip alone.
    enum Blow { Plain, Sure, Poisoned };
    Params<Numbers> numbers_{*this};
    RaidSkill storm_{*this};
    Phase strikes_{*this};
    Blow blow_ = Plain;
    bool weak_ = false;  // the last one that it has struck has two of its harms
    engine::Ref<EntityLogicEx> runes_;

    void Fight() override {
        constexpr float Calls = 1.5f;
        blow_ = Plain;
        weak_ = false;
        runes_ = See(Runes, GetNode().WorldPosition());
        LightRunes(0);
        if (!numbers_) return;
        const float lasts = Calls / AttackSpeed();
        // The call takes 1.5 seconds at an attack speed of 1, and lasts and pause together come to
        // forthTime + forthCd at any speed. With 3 and 10 at speed 1 that is 1.5 + 11.5 = 13; at
        // speed 2 it is 0.75 + 12.25. The speed is read once, when the fight begins.
        storm_.Begin({.below = 0.5f,
                      .first = numbers_->forthCd,
                      .pause = numbers_->forthTime + numbers_->forthCd - lasts,
                      .early = true,
                      .lasts = lasts,
                      .clip = "zhaohuan",
                      .thenStrikes = true},
                     [this](Phase&) { CallStorm(); });
    }
    void CallStorm() {
        const engine::Ref<EntityTower> target(AttackedTower());
        if (!target) return;
        PlaySound(EnumSound::tf_Boss17skill2);
        // The cast drops a broken interval, and at least one blow remains: 3.5 seconds at an
        // interval of 1 give 3 blows, 0.4 seconds give 1.
        const int times = std::max(static_cast<int>(numbers_->forthTime / numbers_->forthInterval), 1);
        const float damage = Attack() * numbers_->forthAtkDamagePercent * storm_.Grown(numbers_->forthDamageIncrease);
        // The half interval on top keeps the last blow clear of the end of the phase: 3 blows at
        // an interval of 1 need 3 seconds, and the phase lasts 3.5.
        strikes_.Begin(numbers_->forthInterval * (static_cast<float>(times) + 0.5f));
        strikes_.See(Storm, target->GetNode().WorldPosition());
        // The hero and the damage are fixed when the storm is called. If that hero falls, the
        // remaining blows are lost and pass to nobody else.
        strikes_.Every(numbers_->forthInterval, [this, target, damage] {
            if (target && target->Stands()) DoSkillDirectAttackTower(*target, damage);
        });
    }

    void LightRunes(int count) {
        if (!runes_) return;
        // Also puts runes out, since every rune above count is switched off: 0 darkens all four,
        // and more than 4 layers still light just four.
        for (int i = 1; i <= 4; ++i)
            if (auto* rune = runes_->Find<engine::Node>("rune" + std::to_string(i))) rune->SetActive(i <= count);
    }
    void OnHit(EntityTower&, DamageAction& hit) override {
        if (!hit.IsCritical || numbers_->firstMaxLayer <= 0) return;
        Give(*this, {.BuffName = Rune,
                     .Value1 = numbers_->firstAttackAdd * 100,
                     .Duration = numbers_->firstTime,
                     .CustomStackCount = numbers_->firstMaxLayer,
                     .Value2 = numbers_->firstAttackSpeedAdd * 100});
        // Read after Give, so that the layer just gained counts. With a firstUpLayer of 4, a count
        // of 3 ends here and a count of 4 goes on to Protects, which is not given again while it
        // is held.
        const int lit = Combat().GetBuffStackCount(Rune);
        LightRunes(lit);
        if (lit < numbers_->firstUpLayer || Combat().HaveBuff(Protects)) return;
        constexpr float Grows = 1.125f;
        Give(*this, {.BuffName = Protects,
                     .Value1 = numbers_->firstDamageReduce,
                     .Value2 = numbers_->firstCriticalDamageAdd * 100});
        Scales().ApplyScaleModifier(Protects, {Grows, Grows, 1}, 0.3f, ScaleMode::Multiply);
    }
    void OnRemoveBuff(const BuffData& buff) override {
        EntityRaidBossBase::OnRemoveBuff(buff);
        // The runes go dark when their buff ends, but Protects is left alone, so the protection
        // does not hang on the layers that earned it.
        if (buff.BuffName == Rune) LightRunes(0);
    }

    void Strike() override {
        // The poison is tried first and wins over Sure. Above half health the chance is not even
        // rolled.
        blow_ = HP() <= MaxHP() / 2 && Chance(numbers_->thirdProbability) ? Poisoned : weak_ ? Sure : Plain;
        SetStrikeClip(blow_);
        EntityRaidBossBase::Strike();
    }
    EnumSound StrikeSound() const override {
        return blow_ == Poisoned ? EnumSound::tf_Boss17skill1 : EntityRaidBossBase::StrikeSound();
    }
    // A poisoned blow goes its own way without the base Land and leaves weak_ as it was, so the
    // next strike still goes by the last hero struck without poison.
    void Land(EntityTower& tower) override {
        if (blow_ != Poisoned) {
            weak_ = HarmsOn(tower) >= 2;
            return EntityRaidBossBase::Land(tower);
        }
        See(Venom, tower.GetNode().WorldPosition());
        DoSkillDirectAttackTower(tower, Attack() * numbers_->thirdAtkDamagePercent);
        Give(tower, {.BuffName = Poisons, .Value1 = -numbers_->thirdHpRegen, .Duration = numbers_->thirdTime});
    }
    void OnBlow(EnemyHit& hit) override { hit.ignoreDodge = hit.mustCritical = true; }
    static int HarmsOn(EntityTower& tower) {
        int count = 0;
        for (const char* harm : {Exhausts, Breaks, Poisons}) count += tower.Combat().HaveBuff(harm);
        return count;
    }
    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {  // one after the other
        if (!Chance(numbers_->secondProbability)) return {};
        CombatEntity& hero = tower->Combat();
        // A hero with neither harm gets one of the two by an even chance, and a hero with one gets
        // the other. With both, Breaks is given again. This is how blows bring a hero to the two
        // harms that weak_ looks for.
        const bool exhausts = !hero.HaveBuff(Exhausts) && (hero.HaveBuff(Breaks) || Chance(0.5f));
        if (exhausts)
            return {{.BuffKind = Exhausts, .BuffTime = numbers_->secondTime, .BuffValue = numbers_->secondAtkReduce}};
        return {{.BuffKind = Breaks,
                 .BuffTime = numbers_->secondTime,
                 .BuffValue = -numbers_->secondDamageAdd * ShareOf(tower)}};
    }
};
REGISTER_FOES(EntityRaidBoss17, "EntityRaidBoss17");

}  // namespace
}  // namespace kelvrax
