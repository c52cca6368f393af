// Worlds 5, 6, 8 and 9 in their hard form: storm, fire, parasites and double health.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/worldeffects/Parasites.h"
#include "battle/worldeffects/WorldEffectBase.h"

namespace kelvrax {
namespace {

using enum EnumElement;

class WorldEffectHard5 final : public WorldEffectBase {
    static constexpr float Gust = 0.15f, Hits = 0.2f, Storm = 1, Seconds = 15;
    void WorldAttributeToSlime(EntityTower& tower) override {
        // Counts slimes, so each further one adds a gust. Special slimes count as wind, but only
        // if a real Wind slime is there.
        const int wind = Team().Count(Wind), special = Team().Count(Special);
        if (wind == 0) return;
        // Two Wind and one Special make 3 * 0.15 = 0.45: 45 for the attack speed, which counts in
        // percent, and 0.45 for the dodge. The one Special adds 0.2 to the hits.
        const float share = static_cast<float>(wind + special) * Gust;
        tower.Combat().AddBuff({.BuffName = "FengAttackSpeedAdd", .Value1 = share * 100});
        tower.Combat().AddBuff({.BuffName = "FengDodgeAdd", .Value1 = share});
        if (special > 0)
            tower.Combat().AddBuff({.BuffName = "FengHitAdd", .Value1 = static_cast<float>(special) * Hits});
    }
    void WorldAttributeToEnemy(EntityEnemy& enemy) override {
        // The storm ends after 15 seconds by its Duration; the immunity below is given none.
        enemy.Combat().AddBuff({.BuffName = "FengEnemyMoveSpeedAdd", .Value1 = Storm * 100, .Duration = Seconds});
        enemy.Combat().AddActionControl("WorldEffectHard5", ActionControlType::ImmuneWorld5);
    }
    void Describe(WorldEffectRows& rows) const override {
        rows.Add("status.faster", {Boon(Gust), Boon(Gust)}, "World/EachWind");
        rows.Add("status.marked", {Boon(Hits)}, "World/SpecialAsWind");
        rows.Add("status.faster", {Bane(Storm)}, "World/EnemiesStorm", {fmt::format("{}", Seconds)});
    }
};
REGISTER_WORLD_EFFECT(105, WorldEffectHard5);

// Whoever takes long for a wave is hurt more and more, until the next one begins.
class WorldEffectHard6 final : public WorldEffectBase {
    static constexpr float Damage = 0.5f, Step = 20, Hurt = 0.2f, MostHurt = 0.8f;
    void WorldAttributeToSlime(EntityTower& tower) override {
        // A slime that comes in the middle of a long wave starts with the present hurt. The loop
        // further down only reaches those that are there when a step changes.
        tower.Combat().Attributes()->SelfDamageRate().SetBase(hurt_);
        // Fire in the team turns the loss into a gain of the same size, for slimes of other
        // elements too.
        const float more = Team().Has(Fire) ? Damage : -Damage;
        tower.Combat().AddBuff({.BuffName = "FinalDamageIncrease", .Value1 = more});
    }
    // Counts whole steps of 20 seconds: at 45 seconds 2 * 0.2 = 0.4, from 80 on 0.8. Once the time
    // starts again from 0, so does the hurt.
    void SetWorld6SlimeWaveIncreasedDamage(float waveTime) override {
        const float steps = std::floor(waveTime / Step);
        const float hurt = std::min(steps * Hurt, MostHurt);
        // Within a step the same sum comes out to the same float, so the exact comparison holds
        // and the slimes are only touched when a step changes.
        if (hurt == hurt_) return;
        hurt_ = hurt;
        for (const EntityTower* tower : Level().Towers().All())
            tower->Combat().Attributes()->SelfDamageRate().SetBase(hurt);
    }
    void Describe(WorldEffectRows& rows) const override {
        rows.Add("status.weaker", {Bane(-Damage)}, "World/NotFireDamage");
        rows.Add("status.burning", {Boon(Damage)}, "World/FireLifts");
        rows.Add("status.broken", {Bane(Hurt)}, "World/LongWaves", {fmt::format("{}", Step), Percent(MostHurt)});
    }

    // The hurt last handed out, kept for slimes that come later and to notice a change.
    float hurt_ = 0;
};
REGISTER_WORLD_EFFECT(106, WorldEffectHard6);

class WorldEffectHard8 final : public WorldEffectBase {
    static constexpr float Earths = 0.5f, Fires = 0.5f, Poison = 0.1f, Cure = 0.1f, Pace = 0.5f;

    void WorldAttributeToSlime(EntityTower& tower) override {
        if (Team().Has(Earth))
            tower.Combat().AddBuff({.BuffName = "WorldEffectPoisonDamagePercent", .Value1 = -Earths});
        // Done with or without Earth: a slime starts free of what parasites_ keeps about it.
        parasites_.Clear(tower);
    }
    void WorldAttributeToEnemy(EntityEnemy& enemy) override {
        if (Team().Has(Fire)) enemy.Combat().AddBuff({.BuffName = "WorldEffectCureReduce", .Value1 = -Fires});
    }
    // Hits and deaths both have to reach parasites_, which keeps the state of this rule for the
    // whole battle.
    void OnSlimeHarmed(DamageAction& hit, EntityTower& tower) override { parasites_.Hit(hit, tower); }
    void WorldAttributeWhenEnemyDead(EntityEnemy& enemy) override { parasites_.Die(enemy); }
    void Describe(WorldEffectRows& rows) const override {
        // Negative and yet a boon, as less poison is good for the player.
        rows.Add("status.poisoned", {Boon(-Earths)}, "World/EarthPoison");
        rows.Add("status.burning", {Boon(-Fires)}, "World/FireEnemyCure");
        parasites_.Describe(rows);
    }

    // Declared after the constants and filled by field name, so the two values of 0.1 can't be
    // mixed up.
    Parasites parasites_{{.poison = Poison, .cure = Cure, .pace = Pace, .most = 5}};
};
REGISTER_WORLD_EFFECT(108, WorldEffectHard8);

class WorldEffectHard9 final : public WorldEffectBase {
    static constexpr float Hurt = 0.5f, Strength = 0.5f, FirstBar = 0.4f, Rage = 0.2f;
    void WorldAttributeToSlime(EntityTower& tower) override {
        // Either stronger or hurt more, never both: Water gives 50 percent to each of the three
        // buffs, its lack gives WorldBreak.
        if (Team().Has(Water))
            for (const char* buff : {"WorldEffectAtk", "WorldEffectMaxHp", "WorldEffectHp"})
                tower.Combat().AddBuff({.BuffName = buff, .Value1 = Strength * 100});
        else
            tower.Combat().AddBuff({.BuffName = "WorldBreak", .Value1 = -Hurt});
    }
    // Comes on top of the normal health: an enemy with 1000 gets 400 more.
    void WorldAttributeToEnemy(EntityEnemy& enemy) override { enemy.GiveExtraHp(enemy.MaxHP() * FirstBar); }
    void WorldAttributeWhenEnemyExtraHpClear(EntityEnemy& enemy) override {
        // A blow that clears the extra bar may also kill, and a dead enemy needs no rage.
        if (!enemy.IsDead()) enemy.Combat().AddBuff({.BuffName = "WorldEffectAtk", .Value1 = Rage * 100});
    }
    void Describe(WorldEffectRows& rows) const override {
        rows.Add("status.broken", {Bane(Hurt)}, "World/NoWaterHurt");
        rows.Add("status.stronger", {Boon(Strength), Boon(Strength)}, "World/WaterAttackHp");
        const std::string first = Percent(FirstBar);
        rows.Add("status.shielded", {{first, first, false}, Bane(Rage)}, "World/TwoBars");
    }
};
REGISTER_WORLD_EFFECT(109, WorldEffectHard9);

}  // namespace
}  // namespace kelvrax
