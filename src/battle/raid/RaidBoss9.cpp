// The more it is hurt, the harder it strikes. It exhausts single heroes with its tide, and badly hurt it sends great
// waves.
#include "battle/combat/AttributeComponent.h"
#include "battle/raid/EntityRaidBossBase.h"

namespace kelvrax {
namespace {

class EntityRaidBoss9 final : public EntityRaidBossBase {
    struct Numbers {
        float hpPerReduceRate = 0, atkAddRate = 0, avoAddRate = 0, hpMaxRate = 0;  // what it gains with each wound
        float probability = 0, atkSecondRate = 0, timeSecond = 0, damageReduceRate = 0, cureReduceRate = 0;  // tide
        float cd = 0, timeThird = 0, intervalThird = 1, atkThirdRate = 0, damageIncreas = 0;                 // waves
        FIELDS(hpPerReduceRate, atkAddRate, avoAddRate, hpMaxRate, probability, atkSecondRate, timeSecond,
               damageReduceRate, cureReduceRate, cd, timeThird, intervalThird, atkThirdRate, damageIncreas)
    };
    Params<Numbers> numbers_{*this};
    RaidSkill wave_{*this};
    // Lost health counted in steps of hpPerReduceRate, fractions included. UpdatePower sets it;
    // FinalDamage and the AvoRate bonus grow with it.
    float wounds_ = 0;

    void Fight() override {
        constexpr float Ebbs = 0.3f;
        UpdatePower();
        if (!numbers_) return;
        // With first at 0, the first wave comes as soon as health is at 30% or less. No clip is
        // given, so the boss isn't taken over and goes on striking while a wave runs.
        wave_.Begin({.below = 0.3f, .first = 0, .pause = numbers_->cd + Ebbs, .lasts = numbers_->timeThird},
                    [this](Phase& wave) { SendWave(wave); });
    }
    void SendWave(Phase& wave) {
        PlaySound(EnumSound::tf_boss9skill2);
        EntityTower* tower = AttackedTower();
        if (!tower) return;
        wave.See(EnumEntity::GuildRaidWorld9Jlcj, tower->HitPoint().WorldPosition());
        // Before() is 0 at the first wave, so the increase counts from the second on: with rates
        // of 0.5 and 0.1 the third wave has 0.5 + 0.1 * 2 = 0.7 of Attack().
        const float share = numbers_->atkThirdRate + numbers_->damageIncreas * static_cast<float>(wave_.Before());
        Give(*tower, {.BuffName = "RaidBoss9Damage",
                      .Value1 = Attack() * share,
                      .Duration = numbers_->timeThird,
                      .Interval1 = numbers_->intervalThird});
    }

    void OnHurt(DamageAction&) override { UpdatePower(); }
    void UpdatePower() {
        if (numbers_->hpPerReduceRate <= 0) return;
        // Health below hpMaxRate counts as hpMaxRate, which caps the gain. With steps of 0.1 and
        // an hpMaxRate of 0.2, half health gives 5 wounds, and 10% health gives 8, not 9.
        const float lost = 1 - std::max(HP() / MaxHP(), numbers_->hpMaxRate);
        wounds_ = std::max(lost, 0.f) / numbers_->hpPerReduceRate;
        // Hands over the whole bonus, not its increase, as every call works it out anew from the
        // current health.
        Combat().Attributes()->AvoRate().SetFinalAdd4EntityRaidBoss9(numbers_->avoAddRate * wounds_);
    }
    float FinalDamage(EntityTower*) override { return Attack() * (1 + numbers_->atkAddRate * wounds_); }

    void Strike() override { Chance(numbers_->probability) ? SendTide() : EntityRaidBossBase::Strike(); }
    void SendTide() {
        constexpr float Lasts = 2, Breaks = 1.5f;
        TakeOver("attack2", Lasts, true);
        const engine::Ref<EntityTower> target(AttackedTower());
        if (!target) return;
        PlaySound(EnumSound::tf_Boss9skill1);
        See(EnumEntity::GuildRaidWorld9Cjzq, target->HitPoint().WorldPosition());
        // The tide breaks while the clip still runs, 1.5 of its 2 seconds in. The hero may have
        // fallen by then, so it is held by a Ref and checked again.
        After(Breaks, [this, target] {
            if (target && target->Stands()) Exhaust(*target);
        });
    }
    void Exhaust(EntityTower& tower) {
        Give(tower,
             {.BuffName = "RaidBoss9Exhaust", .Value1 = numbers_->damageReduceRate, .Duration = numbers_->timeSecond});
        Give(
            tower,
            {.BuffName = "RaidBoss9CureReduce", .Value1 = -numbers_->cureReduceRate, .Duration = numbers_->timeSecond});
        Hit(tower, Attack() * numbers_->atkSecondRate);
    }
};
REGISTER_FOES(EntityRaidBoss9, "EntityRaidBoss9");

}  // namespace
}  // namespace kelvrax
