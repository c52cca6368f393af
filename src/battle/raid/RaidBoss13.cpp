// Its bites bleed, and reach through shields. Badly hurt, it howls at one hero until that one's ears hurt, and gets
// faster and faster.
#include "battle/combat/DamageAction.h"
#include "battle/raid/EntityRaidBossBase.h"
#include "battle/talents/GameTalentControl.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

// Bites and skills take separate paths here. For a bite, FinalDamage sets the strength and
// BuffGroup the bleeding, while Land looks at the hero's shield beforehand and leaves its finding
// in bitesThrough_ for OnHit. The skills howl_ and fury_ are both armed in Fight for the lower
// half of its health, one hurting a single hero over time, the other adding to the boss's own
// speed and criticals.
class EntityRaidBoss13 final : public EntityRaidBossBase {
    static constexpr int Waves = 34218;
    struct Numbers {
        float hpLossPerStackPercent = 0, bleedDuration = 0;  // of the wounds
        int maxBleedStacks = 0;
        float minHpDamagePercent = 0, maxHpDamagePercent = 0, shieldDamageRatio = 0;  // of its bites
        float cd = 0, roarDuration = 0, damageInterval = 1, attackDamagePercent = 0, hpDamagePercent = 0,
              damageIncreas = 0;                                          // of its howl
        float increaseDuration = 0, attackSpeedAdd = 0, criticalAdd = 0;  // of its fury
        FIELDS(hpLossPerStackPercent, bleedDuration, maxBleedStacks, minHpDamagePercent, maxHpDamagePercent,
               shieldDamageRatio, cd, roarDuration, damageInterval, attackDamagePercent, hpDamagePercent, damageIncreas,
               increaseDuration, attackSpeedAdd, criticalAdd)
    };
    Params<Numbers> numbers_{*this};
    RaidSkill howl_{*this}, fury_{*this};
    // Written by Land for each bite and read by OnHit, so it speaks of the latest bite only.
    bool bitesThrough_ = false;

    void Fight() override {
        if (!numbers_) return;
        howl_.Begin({.below = 0.5f,
                     .first = numbers_->cd,
                     .pause = numbers_->cd,
                     .early = true,
                     .lasts = numbers_->roarDuration,
                     .clip = "molangpaoxiao"},
                    [this](Phase& howl) { Howl(howl); });
        fury_.Begin({.below = 0.5f, .first = numbers_->increaseDuration, .pause = numbers_->increaseDuration},
                    [this](Phase&) {
                        // Neither buff is given a duration, and nothing in this class takes them
                        // off again.
                        Give(*this, {.BuffName = "RaidBoss13SAttackSpeed", .Value1 = numbers_->attackSpeedAdd * 100});
                        Give(*this, {.BuffName = "RaidBoss13SCritical", .Value1 = numbers_->criticalAdd});
                    });
    }
    void Howl(Phase& howl) {
        constexpr float Rises = 0.4f;
        PlaySound(EnumSound::tf_Boss13skill);
        howl.See(Waves, HarmPoint().WorldPosition());
        howl.After(Rises, [this] { Play("molangpaoxiao2", true); });
        EntityTower* tower = AttackedTower();
        // Without a hero to howl at, the sound and the waves still come, but no damage is set up.
        if (!tower) return;
        // Worked out once as the howl starts, so a change of attack during the howl doesn't reach
        // the running buff. That buff is given the same roarDuration as the howl itself.
        const float damage = Attack() * numbers_->attackDamagePercent + tower->MaxHp() * numbers_->hpDamagePercent;
        Renew(*tower, {.BuffName = "RaidBoss13Damage",
                       .Value1 = damage * howl_.Grown(numbers_->damageIncreas),
                       .Duration = numbers_->roarDuration,
                       .Interval1 = numbers_->damageInterval});
    }

    float FinalDamage(EntityTower*) override {
        // Both bounds must be above zero, or the bite is plain attack. With 0.1 and 0.3, an attack
        // of 1000 gives 1100 to 1300. The hero's health plays no part in it.
        const float least = numbers_->minHpDamagePercent, most = numbers_->maxHpDamagePercent;
        return Attack() * (least > 0 && most > 0 ? 1 + RandomUtils::Range(least, most) : 1);
    }
    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        // Zero stacks switches the bleeding off; it doesn't mean without limit.
        if (numbers_->maxBleedStacks <= 0) return {};
        return {{.BuffKind = "WolfReduceSlimeLiuxue",
                 .BuffTime = numbers_->bleedDuration,
                 .BuffValue = tower->MaxHp() * numbers_->hpLossPerStackPercent,
                 .CustomStackCount = numbers_->maxBleedStacks,
                 .Interval1 = 1}};
    }
    // Only what thick shields would keep off: others don't weaken its bites. The bite itself may break it.
    void Land(EntityTower& tower) override {
        // Thick means that the hero's talents give both shield health and resistance; either one
        // alone isn't enough.
        const MemberFortressDto& hero = Level().Talents().Fortress(tower.towerId);
        const bool thick = hero.shieldHP > 0 && hero.shieldDamageResistance > 0;
        // This has to be settled before the base class lands the bite. A gold shield that still
        // holds rules it out, and so does an ordinary shield already used up.
        bitesThrough_ =
            thick && tower.Combat().CurrentGoldShield().Value() <= 0 && tower.Combat().CurrentShield().Value() > 0;
        EntityRaidBossBase::Land(tower);
    }
    void OnHit(EntityTower& tower, DamageAction& hit) override {
        // This comes on top of the bite: a hit of 400 with a ratio of 0.25 adds 100.
        if (bitesThrough_) Hit(tower, hit.DamageValue * numbers_->shieldDamageRatio);
    }
};
REGISTER_FOES(EntityRaidBoss13, "EntityRaidBoss13");

}  // namespace
}  // namespace kelvrax
