// Arduron the Hotheaded catches fire when time runs short. From then on the heroes burn, and his flames keep them from
// being healed.
#include "battle/LevelControl.h"
#include "battle/bosses/EntityBossEnemy.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// onFire_ divides the fight in two: until CatchFire sets it BeginAttack has only the two plain
// clips, afterwards each attack may turn into SpitFire instead.
class EntityBossArduron final : public EntityBossEnemy {
    static constexpr int Ground = 33213, Flames = 33214;  // what is seen
    static constexpr float Ignites = 2.4f, Scorches = 0.5f, SpellHits = 0.8f, SpellLasts = 1;
    static constexpr const char* Burning = "BurnDamage";
    enum Clip { Horns, Charge };
    struct Numbers {  // of its bar
        float maxHpPer = 0, probability = 0, damage = 0, duration = 0, cureReduce = 0;
        FIELDS(maxHpPer, probability, damage, duration, cureReduce)
    };
    Params<Numbers> numbers_{*this};
    bool onFire_ = false, critical_ = false;

    EnumSound StrikeSound() const override {
        return critical_ ? EnumSound::tf_FlameDemoncriticalattack : EnumSound::tf_FlameDemonattack;
    }
    // Both are put back here, so that one who burned in an earlier fight starts unlit.
    void OnStart() override {
        onFire_ = false;
        Look("foe.BossArduron");
        EntityBossEnemy::OnStart();
    }
    // A new bar may bring another maxHpPer, so burns that still run get the new value.
    void OnBar() override {  // who has put the fire out doesn't burn again
        EachSlime([this](EntityTower& tower) {
            if (tower.Combat().HaveBuff(Burning)) tower.Combat().ResetBuffValue(Burn(tower), &Combat());
        });
    }
    // The burn is a share of the hero's own greatest health: with a maxHpPer of 0.02, a hero of
    // 5000 gets a Value1 of 100.
    StatusConfigDto Burn(const EntityTower& tower) const {
        return {.BuffName = Burning, .Value1 = tower.MaxHp() * numbers_->maxHpPer, .Interval1 = 1};
    }

    void BeginAttack(bool critical) override {
        // The table holds percent here, so 30 is passed on as 0.3. Spitting fire takes the place
        // of the strike, and whether that was critical no longer matters.
        if (onFire_ && Chance(numbers_->probability / 100)) return SpitFire();
        critical_ = critical;
        StrikeWith(critical ? Charge : Horns);
    }
    void SpitFire() {
        SoundExtension::PlaySound(EnumSound::tf_FlameDemonskill);
        Perform("attack3_1", SpellLasts / AttackSpeed());
        // Both times shrink with attack speed, which keeps the hit inside the performance: at a
        // speed of 2 it lasts 0.5 seconds and hits after 0.4.
        act_.After(SpellHits / AttackSpeed(), [this] {
            // The hero was chosen when the attack began and may have fallen since, so it is asked
            // for again.
            EntityTower* tower = Prey();
            if (!tower || !Combat().CanMove()) return;  // fire in ice
            See(Flames, tower->GetNode().WorldPosition());
            HitDirectly(*tower, Attack() * numbers_->damage);
            Renew(*tower, {.BuffName = "PoisonDoctorCureReduce",
                           .Value1 = -numbers_->cureReduce,
                           .Duration = numbers_->duration});
        });
    }

    void showKuangvbao70() override {
        Level().Towers().ClearProjectile();
        SoundExtension::PlaySound(EnumSound::tf_FlameDemontrans);
        Fury(30, 0);
        Change("zhuanchang", Ignites);
        // This waits outside act_, so another performance that takes act_ over doesn't cancel it.
        // Until it comes, onFire_ is false and attacks stay plain.
        After(Ignites, [this] { CatchFire(); });
    }
    void CatchFire() {
        onFire_ = true;
        Look("foe.BossArduron.fire");
        See(Ground, GetNode().WorldPosition());
        EachSlime([this](EntityTower& tower) {
            HitDirectly(tower, Attack() * Scorches);
            Give(tower, Burn(tower));
        });
    }
    // Fury replaces what was there: attack goes from 30 to 60 percent, not to 90.
    void showKuangvbao30() override { Fury(60, 30); }
};
REGISTER_FOES(EntityBossArduron, "EntityBossArduron");

}  // namespace
}  // namespace kelvrax
