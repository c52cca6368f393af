// Hizatris the Double-Tempered spits fire, or throws a spear of thunder that exhausts its target. Its second temper
// roars until the heroes burn, and breathes destruction from then on.
#include "battle/bosses/EntityBossEnemy.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// Attacks are chosen in a fixed order: the breath if it is ready, else by chance the spear, else a
// bite or a spit. The breath and the roar share Burn, and both tie their flames to act_.
class EntityBossHizatris final : public RoaringBoss {
    static constexpr int Flames = 33218, Thunder = 33219, Breath = 33220;  // what is seen
    static constexpr float SpearLasts = 2, SpearHits = 0.9f, Larger = 1.12f;
    enum Clip { Spit, Bite };
    struct Numbers {  // of its bar: the spear, the roar, the breath
        float llq_Probability = 0.3f, llq_Atk = 3, llq_Exhaust = 0.3f, llq_ExhaustDuration = 3;
        float second_mlpx_Duration = 3, second_mlpx_time = 1, second_mlpx_atkDamge = 2, second_mlpx_hpDamge = 0.1f;
        float second_hmlx_cd = 8, second_hmlx_duration = 3, second_hmlx_time = 1, second_hmlx_atkDamge = 2,
              second_hmlx_hpDamge = 0.1f;
        FIELDS(llq_Probability, llq_Atk, llq_Exhaust, llq_ExhaustDuration, second_mlpx_Duration, second_mlpx_time,
               second_mlpx_atkDamge, second_mlpx_hpDamge, second_hmlx_cd, second_hmlx_duration, second_hmlx_time,
               second_hmlx_atkDamge, second_hmlx_hpDamge)
    };
    Params<Numbers> numbers_{*this};
    bool breathReady_ = false, critical_ = false;

    // A critical attack is a bite, which sends no shot. That is why critical_ must be set before
    // StrikeWith.
    bool Shoots() const override { return !critical_; }
    EnumSound StrikeSound() const override {
        return critical_ ? EnumSound::tf_IzatrisCriticalattack : EnumSound::tf_Izatrisattack;
    }
    void OnStart() override {
        breathReady_ = critical_ = false;
        Look("foe.BossHizatris");
        RoaringBoss::OnStart();
    }

    void BeginAttack(bool critical) override {
        // breathReady_ is only looked at when an attack begins, so a breath that becomes ready in
        // between waits for the next one.
        if (breathReady_) return Breathe();
        if (Chance(numbers_->llq_Probability)) return ThrowSpear();
        critical_ = critical;
        StrikeWith(critical ? Bite : Spit);
    }
    void ThrowSpear() {
        Perform("attack2", SpearLasts);
        // The spear leaves its hand well after the attack was chosen; if the hero has fallen by
        // then, it has no effect at all.
        act_.After(SpearHits, [this] {
            EntityTower* tower = Prey();
            if (!tower) return;
            SoundExtension::PlaySound(EnumSound::tf_Boreasattack3);
            See(Thunder, tower->GetNode().WorldPosition());
            // The attack is drawn anew for the spear: a draw of 100 with an llq_Atk of 3 deals
            // 300, before the hero's defences.
            HitDirectly(*tower, RollAttack() * numbers_->llq_Atk);
            Renew(*tower, {.BuffName = "AbyssFeudalLordExhaust",
                           .Value1 = numbers_->llq_Exhaust,
                           .Duration = numbers_->llq_ExhaustDuration});
        });
    }

    void Breathe() {
        SoundExtension::PlaySound(EnumSound::tf_IzatrisFlame);
        // This has to come first, since the picture and the burns below belong to the act_ that it
        // begins.
        Perform("zhuanchang2", numbers_->second_hmlx_duration, true);
        act_.See(Breath, ShotsFrom());
        Burn("HizatrisHmlxDamage", numbers_->second_hmlx_atkDamge, numbers_->second_hmlx_hpDamge,
             numbers_->second_hmlx_time);
        // The wait counts from the start of the breath: with 8 seconds and a breath of 3, the next
        // is ready 5 seconds after this one ends.
        DrawBreath();
    }
    void DrawBreath() {
        breathReady_ = false;
        After(numbers_->second_hmlx_cd, [this] { breathReady_ = true; });
    }
    void Roar() {
        SoundExtension::PlaySound(EnumSound::tf_Izatrisroar);
        Perform("zhuanchang1", numbers_->second_mlpx_Duration, true);
        Burn("HizatrisMlpxDamage", numbers_->second_mlpx_atkDamge, numbers_->second_mlpx_hpDamge,
             numbers_->second_mlpx_time);
    }
    void Burn(const char* buff, float attack, float health, float every) {  // as long as it goes on with this
        // Counted once, however many heroes burn, and one draw of the attack serves them all.
        CountAttack();
        const float damage = RollAttack() * attack;
        EachSlime([&](EntityTower& tower) {
            act_.See(Flames, tower.GetNode().WorldPosition());
            // Each hero's burn adds a share of its own health: a draw of 100 times 2, plus 0.1 of
            // 1000, makes 300. Given through act_, it ends with the performance, so a burn needs
            // no Duration.
            act_.Give(tower, {.BuffName = buff, .Value1 = damage + tower.MaxHp() * health, .Interval1 = every});
        });
    }

    void showKuangvbao70() override {
        Fury(30, 0);
        Look("foe.BossHizatris.second");
        Scales().ApplyScaleModifier("HizatrisSecond", {Larger, Larger, 1}, 0, ScaleMode::Multiply);
        Roar();
        // Only this starts the wait for the first breath, so before the second temper breathReady_
        // stays false and none can come.
        DrawBreath();
    }
    void showKuangvbao30() override {
        Fury(69, 30);
        // The roar takes act_ over, so a breath that is under way ends here together with its
        // burns, while the wait for the next one runs on.
        Roar();
    }
};
REGISTER_FOES(EntityBossHizatris, "EntityBossHizatris");

}  // namespace
}  // namespace kelvrax
