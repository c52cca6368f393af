// Boreas the Stormy brings thunder along: whoever he hits may be struck by lightning as well, and is weaker then. Once
// he is furious, he grows, and sparks never stop to hurt the heroes.
#include "battle/bosses/EntityBossEnemy.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// storm_ turns true once in a fight and stays so. It picks the clip for critical strikes, and lets
// every new bar renew the sparks.
class EntityBossBoreas final : public EntityBossEnemy {
    static constexpr int Storm = 33215, Lightning = 33216;  // what is seen
    static constexpr float Grows = 2, Larger = 1.15f;
    static constexpr const char* Sparks = "BoreasDianxingDamage";
    enum Clip { Fist, Slap, Thunderclap };
    struct Numbers {  // of its bar
        float probability = 0, atk = 0, duration = 0, reduceSlimeAttack = 0, reduceSlimeAttackSpeed = 0, dxDamage = 0;
        FIELDS(probability, atk, duration, reduceSlimeAttack, reduceSlimeAttackSpeed, dxDamage)
    };
    Params<Numbers> numbers_{*this};
    bool storm_ = false, critical_ = false;

    EnumSound StrikeSound() const override {
        return critical_ ? EnumSound::tf_Boreasattack2 : EnumSound::tf_Boreasattack1;
    }
    void OnStart() override {
        // This has to come before the base's OnStart, which takes the first bar and so calls
        // OnBar: a storm left from an earlier fight would electrify the heroes at once.
        storm_ = false;
        EntityBossEnemy::OnStart();
    }
    void OnBar() override {
        // Sparks carry the damage of the bar at which they were given, so they are given again
        // with the new bar's dxDamage.
        if (storm_) Electrify();
    }

    void BeginAttack(bool critical) override {
        // StrikeSound reads this, so it is set before the strike begins.
        critical_ = critical;
        const Clip strong = storm_ ? Thunderclap : Slap;
        StrikeWith(critical ? strong : Fist);
    }
    void AttackTower() override {
        EntityBossEnemy::AttackTower();
        // Prey is asked for after the blow, since that may have felled the hero; then no lightning
        // follows. The chance is the same for critical and plain blows, with or without the storm.
        if (EntityTower* tower = Prey(); tower && Chance(numbers_->probability)) StrikeByLightning(*tower);
    }
    void StrikeByLightning(EntityTower& tower) {
        SoundExtension::PlaySound(EnumSound::tf_Boreasattack3);
        See(Lightning, tower.GetNode().WorldPosition());
        // Shares from the table become negative percent, scaled by ShareOf: a reduceSlimeAttack of
        // 0.2 with a share of 0.5 gives -10.
        const float weaker = -100 * ShareOf(&tower);
        Renew(tower, {.BuffName = "BoreasDianjiAtkReduce",
                      .Value1 = weaker * numbers_->reduceSlimeAttack,
                      .Duration = numbers_->duration});
        Renew(tower, {.BuffName = "BoreasDianjiAtkSpeedReduce",
                      .Value1 = weaker * numbers_->reduceSlimeAttackSpeed,
                      .Duration = numbers_->duration});
        // Hit and not HitDirectly, because AttackTower has already counted this attack.
        Hit(tower, Attack() * numbers_->atk);
    }

    void showKuangvbao70() override {
        Fury(30, 0);
        BringStorm();
        // The current bar was taken before the storm, so its OnBar gave no sparks; without this
        // call they would wait for the next bar.
        Electrify();
    }
    void showKuangvbao30() override {
        Fury(69, 30);
        SetSecondRedAni();
        BringStorm();
    }
    void BringStorm() {
        SoundExtension::PlaySound(EnumSound::tf_Boreasattack3);
        Change("zhuanchang", Grows);
        // At 30 seconds the storm is usually there already. Then only the thunder and the change
        // of shape are repeated, while growing, the storm's picture and the rain aren't started
        // twice.
        if (std::exchange(storm_, true)) return;
        Scales().ApplyScaleModifier("BoreasStorm", {Larger, Larger, 1}, 0, ScaleMode::Multiply);
        See(Storm, GetNode().WorldPosition());
        // The rain's handle is kept by value, so hush can still stop it long after this method has
        // returned.
        const auto hush = [rain = PlaySound(EnumSound::tf_Boreasarea)] { SoundExtension::StopSound(rain); };
        AtEnd(hush);
        Hear<GameStateUpdateEventArgs>(*this, Level(), [hush](const auto&) { hush(); });  // won or lost
    }
    void Electrify() {
        EachSlime([this](EntityTower& tower) {
            Renew(tower, {.BuffName = Sparks, .Value1 = numbers_->dxDamage, .Interval1 = 1});
        });
    }
};
REGISTER_FOES(EntityBossBoreas, "EntityBossBoreas");

}  // namespace
}  // namespace kelvrax
