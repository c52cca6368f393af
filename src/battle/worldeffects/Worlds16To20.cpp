// The last five worlds, whose rules are the same in each of their forms.
#include <algorithm>
#include <cmath>

#include "battle/LevelControl.h"
#include "battle/perks/PerFighter.h"
#include "battle/waves/WorldWaveControl.h"
#include "battle/worldeffects/WorldEffectBase.h"

namespace kelvrax {
namespace {

using enum EnumElement;

// Water in the team decides between being hurt more and being shielded; the slower attacks come in
// both cases.
class WorldEffectNormal16 final : public WorldEffectBase {
    static constexpr float Hurt = 0.8f, Shield = 0.8f, Damage = 0.2f, Slower = 0.5f;
    void WorldAttributeToSlime(EntityTower& tower) override {
        CombatEntity& slime = tower.Combat();
        // Counts slimes, not elements, and matters only beside Water: two Wind and one Special
        // make 3 * 0.2 = 0.6 more damage.
        const int friends = Team().Count(Wind) + Team().Count(Special);
        if (!Team().Has(Water)) {
            // Negative, because here the buff is a burden; world 15 gives its own Avo buff a
            // positive share as protection.
            slime.AddBuff({.BuffName = "WorldEffect16Avo", .Value1 = -Hurt});
        } else {
            slime.AddBuff({.BuffName = "WorldEffect16Shield", .Value1 = Shield * 100});
            if (friends > 0)
                slime.AddBuff(
                    {.BuffName = "WorldEffect16FinalDamageAdd", .Value1 = static_cast<float>(friends) * Damage});
        }
        // Stands outside the branches, so Water doesn't spare a team the loss of 50 percent.
        slime.AddBuff({.BuffName = "WorldEffect16AttackSpeed", .Value1 = -Slower * 100});
    }
    void Describe(WorldEffectRows& rows) const override {
        rows.Add("status.broken", {Bane(Hurt)}, "World/NoWaterHurt");
        rows.Add("status.shielded", {Boon(Shield)}, "World/WaterShield");
        rows.Add("status.stronger", {Boon(Damage)}, "World/WaterAndWind");
        rows.Add("status.slowed", {Bane(-Slower)}, "World/SlowAttacks");
    }
};
REGISTER_WORLD_EFFECT(16, WorldEffectNormal16);
REGISTER_WORLD_EFFECT(116, WorldEffectNormal16);

class WorldEffectNormal17 final : public WorldEffectBase {
    static constexpr float Weakness = 0.8f, Rot = 0.3f, Criticals = 0.2f, Damage = 0.3f;
    static constexpr float Speed = 0.3f, Protection = 0.2f, Seconds = 8;
    static constexpr const char* Warcry = "WorldEffectWarcry";

    // Two separate outcomes: a team with Earth gets its bonuses and leaves early, any other team
    // is cursed. Wind counts only beside Earth.
    void WorldAttributeToSlime(EntityTower& tower) override {
        CombatEntity& slime = tower.Combat();
        if (Team().Has(Earth)) {
            slime.AddBuff({.BuffName = "WorldEffectCriticalRateAdd", .Value1 = Criticals});
            if (Team().Has(Wind)) slime.AddBuff({.BuffName = "FinalDamageIncrease", .Value1 = Damage});
            return;
        }
        // MaxHp() is read before the curse is added, so the rot has to work out the lowered
        // maximum itself. With 1000 health, 1000 * 0.2 leaves 200, and 0.3 of that is 60 for each
        // interval of 1.
        slime.AddBuff({.BuffName = "WorldEffectCurseHp",
                       .Value1 = -Weakness * 100,
                       .Value2 = tower.MaxHp() * (1 - Weakness) * Rot,
                       .Interval2 = 1});
        // Must follow the buff: current health has to be set anew against the lowered maximum, not
        // the old one.
        slime.CurrentHealth().Reset();
    }
    void WorldAttributeWhenEnemyHalfHP(EntityEnemy& enemy) override {
        if (enemy.Element().IsClone) return;  // a seed of Sylvia's
        // Speed is given in percent (30), Protection as a share (0.2); both end by the buff's own
        // Duration.
        enemy.Combat().AddBuff({.BuffName = Warcry, .Value1 = Speed * 100, .Duration = Seconds, .Value2 = Protection});
        enemy.Combat().AddActionControl(Warcry, ActionControlType::ImmuneControl | ActionControlType::ImmuneAllEffect |
                                                    ActionControlType::ImmuneKnockBack);
        // The immunity was added without a duration, so it has to be taken off by hand, under the
        // same key and after the same Seconds as the buff. Otherwise the enemy would keep it after
        // its warcry.
        enemy.After(Seconds, [&enemy] { enemy.Combat().RemoveActionControl(Warcry); });
    }
    void Describe(WorldEffectRows& rows) const override {
        rows.Add("status.cursed", {Bane(-Weakness), Bane(-Rot)}, "World/NoEarth");
        rows.Add("status.critical", {Boon(Criticals)}, "World/EarthCriticals");
        rows.Add("status.stronger", {Boon(Damage)}, "World/EarthWind");
        rows.Add("status.invincible", {Bane(Speed), Bane(Protection)}, "World/Warcry", {fmt::format("{}", Seconds)});
    }
};
REGISTER_WORLD_EFFECT(17, WorldEffectNormal17);
REGISTER_WORLD_EFFECT(117, WorldEffectNormal17);

// The more an enemy has lost, the harder it strikes; cures don't calm it.
class WorldEffectNormal18 final : public WorldEffectBase {
    // Lost is the health that makes one step, Rage what a step adds. MostRage steps of Lost make
    // up the whole bar: 20 * 0.05 = 1.
    static constexpr float NoFire = 0.8f, Damage = 0.2f, Cure = 0.5f, Blood = 0.9f, Lost = 0.05f, Rage = 0.01f;
    static constexpr int MostRage = 20;
    void WorldAttributeToSlime(EntityTower& tower) override {
        CombatEntity& slime = tower.Combat();
        const bool fire = Team().Has(Fire);
        // Each element beyond the first adds 0.5, and a team without Fire loses 0.8. Three
        // elements with Fire give 1, three without it 0.2, a single one other than Fire -0.8.
        const float cure = static_cast<float>(Team().Different() - 1) * Cure - (fire ? 0 : NoFire);
        if (fire) slime.AddBuff({.BuffName = "WorldEffect18FinalDamage", .Value1 = Damage});
        // A team of Fire alone comes to exactly 0 and needs no buff.
        if (cure != 0) slime.AddBuff({.BuffName = "WorldEffect18Cure", .Value1 = cure});
        slime.AddBuff({.BuffName = "WorldEffect18Blood", .Value1 = -Blood});
    }
    // Turns the lost share of health into whole steps and keeps the highest one reached. At 37
    // percent lost, 0.37 / 0.05 is 7.4, so 7 steps and a value of 7 percent.
    void WorldEnemyReceiveDamage(EntityEnemy& enemy) override {
        const float lost = (enemy.MaxHP() - enemy.HP()) / enemy.MaxHP();
        const int rage = std::min(static_cast<int>(std::floor(lost / Lost)), MostRage);
        // Ends here unless a new step is reached. A cured enemy comes out with a lower step and so
        // keeps the buff it has.
        if (rage <= rage_[enemy]) return;
        rage_[enemy] = rage;
        // The value is the sum of all steps so far, so the buff is reset to it; adding it at each
        // step would count the earlier ones again.
        enemy.Combat().ResetBuffValue(
            {.BuffName = "WorldEffect18Atk", .Value1 = static_cast<float>(rage) * Rage * 100});
    }
    void Describe(WorldEffectRows& rows) const override {
        rows.Add("status.weaker", {Bane(-NoFire)}, "World/NoFire");
        rows.Add("status.stronger", {Boon(Damage)}, "World/FireInstead");
        rows.Add("status.regenerating", {Boon(Cure)}, "World/EachElement");
        rows.Add("status.bleeding", {Bane(-Blood), {"-5%", "5%"}, Bane(Rage)}, "World/LostHp",
                 {Percent(Rage * MostRage)});
    }

    // The highest step each enemy has reached, which is also what its buff stands at.
    PerEnemy<int> rage_;
};
REGISTER_WORLD_EFFECT(18, WorldEffectNormal18);
REGISTER_WORLD_EFFECT(118, WorldEffectNormal18);

class WorldEffectNormal19 final : public WorldEffectBase {
    static constexpr float Slower = 0.3f, Dodge = 0.2f, Hits = 0.4f, Faster = 0.05f, Fastest = 1;
    void WorldAttributeToSlime(EntityTower& tower) override {
        // Both elements are needed for the hits, while Wind alone is enough to slow the enemies
        // below.
        if (Team().Has(Wind) && Team().Has(Fire))
            tower.Combat().AddBuff({.BuffName = "WorldEffect19Hit", .Value1 = Hits});
    }
    void WorldAttributeToEnemy(EntityEnemy& enemy) override {
        // One buff carries both rules, so it is added without Wind too: then Value2 is 0 and only
        // the dodging remains.
        enemy.Combat().AddBuff(
            {.BuffName = "WorldEffect19Dodge", .Value1 = Dodge, .Value2 = Team().Has(Wind) ? -Slower * 100 : 0});
    }
    // Works out the speed from the whole crowd anew: 8 enemies give 0.4, so 40 percent, and from
    // 20 on it stays at 100.
    void WorldEnemyNumChance() override {
        // Asks for a wave first, since the enemies are fetched from the current one.
        if (!Level().Waves().HasWave()) return;
        const std::vector<EntityEnemy*> enemies = Level().Waves().CurrentWaveEnemyControl().Enemies();
        const float share = std::min(static_cast<float>(enemies.size()) * Faster, Fastest);
        // Each living enemy gets the value for the present crowd. It is reset rather than added,
        // so it can fall again when the crowd shrinks.
        for (EntityEnemy* enemy : enemies)
            if (!enemy->IsDead())
                enemy->Combat().ResetBuffValue({.BuffName = "WorldEffect19MoveSpeed", .Value1 = share * 100});
    }
    void Describe(WorldEffectRows& rows) const override {
        rows.Add("status.slowed", {Boon(-Slower)}, "World/WindSlows");
        rows.Add("status.dodging", {Bane(Dodge)}, "World/Gale");
        rows.Add("status.marked", {Boon(Hits)}, "World/WindFireHits");
        rows.Add("status.faster", {Bane(Faster)}, "World/Crowd", {Percent(Fastest)});
    }
};
REGISTER_WORLD_EFFECT(19, WorldEffectNormal19);
REGISTER_WORLD_EFFECT(119, WorldEffectNormal19);

// An old tree shelters the enemies, but not its own seeds.
class WorldEffectNormal20 final : public WorldEffectBase {
    static constexpr float Ignored = 0.3f, Strength = 0.2f, Health = 0.3f, Bark = 0.2f;
    static constexpr float Heals = 0.9f, Seconds = 3, Pace = 0.5f;
    // Tells the tree's seeds by the type in their data. Both enemy rules ask here, so a seed gets
    // neither the health and bark nor the cure at half health.
    static bool IsSheltered(const EntityEnemy& enemy) { return enemy.Data().Type != "EntityAncientTreeSeedEnemy"; }

    void WorldAttributeToSlime(EntityTower& tower) override {
        // Special only helps beside Earth; alone it changes nothing.
        if (!Team().Has(Earth)) return;
        tower.Combat().AddBuff({.BuffName = "WorldEffect20IgnoreDamageReduce", .Value1 = Ignored * 100});
        if (Team().Has(Special)) tower.Combat().AddBuff({.BuffName = "WorldEffect20Atk", .Value1 = Strength * 100});
    }
    void WorldAttributeToEnemy(EntityEnemy& enemy) override {
        if (!IsSheltered(enemy)) return;
        enemy.Combat().AddBuff({.BuffName = "WorldEffectEnemyMaxHp", .Value1 = Health * 100});
        // After the buff, so that current health is set against the raised maximum.
        enemy.Combat().CurrentHealth().Reset();
        // Bark is a share, unlike Health above, which its buff takes in percent.
        enemy.Combat().AddBuff({.BuffName = "WorldEffect20TreeArmor", .Value1 = Bark});
    }
    void WorldAttributeWhenEnemyHalfHP(EntityEnemy& enemy) override {
        // Spreads the cure over ticks: with 1000 health each gives 1000 * 0.9 * 0.5 / 3 = 150, and
        // six of them in 3 seconds make 900. The extra quarter of a second keeps the sixth tick,
        // due at 3 seconds, inside the duration. If Pace or Seconds change, Seconds should stay a
        // multiple of Pace for the sum to hold.
        if (IsSheltered(enemy))
            enemy.Combat().AddBuff({.BuffName = "WorldEffect20Cure",
                                    .Value1 = enemy.MaxHP() * Heals * Pace / Seconds,
                                    .Duration = Seconds + Pace / 2,  // the last tick comes at its end
                                    .Interval1 = Pace},
                                   &enemy.Combat());
    }
    void Describe(WorldEffectRows& rows) const override {
        const std::string ignored = Percent(Ignored);
        rows.Add("status.broken", {{ignored, ignored}}, "World/EarthIgnores");
        rows.Add("status.healed", {Bane(Health)}, "World/AncientTree");
        rows.Add("status.stronger", {Boon(Strength)}, "World/EarthSpecial");
        rows.Add("status.regenerating", {Bane(Bark), Bane(Heals)}, "World/Treebark",
                 {"50%", fmt::format("{}", Seconds)});
    }
};
REGISTER_WORLD_EFFECT(20, WorldEffectNormal20);
REGISTER_WORLD_EFFECT(120, WorldEffectNormal20);

}  // namespace
}  // namespace kelvrax
