// Worlds 11, 13, 14 and 15. From 14 on, a world has the same rules in each of its forms.
#include "battle/combat/DamageAction.h"
#include "battle/worldeffects/WorldEffectBase.h"
#include "data/tables/worlds/DataWorldSlimeAttribute.h"

namespace kelvrax {
namespace {

using enum EnumElement;

// Raises or lowers each slime by its own element, with a signed share looked up in
// DataWorldSlimeAttribute under world_. The constructor takes the world's id so that the hard form
// can reuse the class with other rows.
class WorldEffectNormal11 : public WorldEffectBase {
public:
    explicit WorldEffectNormal11(int world = 11) : world_(world) {}

protected:
    void WorldAttributeToSlime(EntityTower& tower) override {
        // A share of 0 also stands for an element without a row, so such slimes get no buff at
        // all.
        if (const float share = ShareOf(tower.Element()); share != 0)
            tower.Combat().AddBuff({.BuffName = "FinalDamageIncrease", .Value1 = share});
    }
    void Describe(WorldEffectRows& rows) const override {
        // One element speaks for each pair: Water for Water and Wind, Earth for Earth and Fire.
        // The panel is only right while the table gives both elements of a pair the same share.
        // Earth's is negated because the minus sign is put in front by hand below.
        const std::string more = Percent(ShareOf(Water)), less = Percent(-ShareOf(Earth));
        rows.Add("status.stronger", {{"+" + more, "+" + more}}, "World/WaterWindDamage");
        rows.Add("status.weaker", {{"-" + less, "-" + less, false}}, "World/EarthFireDamage");
    }

private:
    // Only the first buff of the list counts; a null or empty list gives 0.
    float ShareOf(EnumElement element) const {
        const auto* buffs =
            GetData<DataWorldSlimeAttribute>().GetBuffDataWorldIdAndElementId(world_, static_cast<int>(element));
        return buffs && !buffs->empty() ? buffs->front().Value : 0;
    }

    const int world_;
};
REGISTER_WORLD_EFFECT(11, WorldEffectNormal11);

class WorldEffectHard11 final : public WorldEffectNormal11 {
public:
    // With 111, ShareOf reads the hard world's rows, while the rule for slimes is inherited
    // unchanged.
    WorldEffectHard11() : WorldEffectNormal11(111) {}

private:
    // In percent, as SetMMResurrectionProbability gets it. The panel needs a share, and the float
    // divisor matters: 50 / 100.f is 0.5, where whole numbers would give 0.
    static constexpr int Rises = 50;
    void WorldAttributeToEnemy(EntityEnemy& enemy) override { enemy.SetMMResurrectionProbability(Rises); }
    void Describe(WorldEffectRows& rows) const override {
        WorldEffectNormal11::Describe(rows);
        rows.Add("status.revived", {Bane(Rises / 100.f)}, "World/DeathBlessing");
    }
};
REGISTER_WORLD_EFFECT(111, WorldEffectHard11);

class WorldEffectNormal13 : public WorldEffectBase {
public:
    // All three are shares. The hard form below changes nothing but these, and criticals holds for
    // slimes and enemies alike.
    struct Numbers {
        float damage = 0.3f, protection = 0.3f, criticals = 0.4f;
    };
    WorldEffectNormal13() = default;
    explicit WorldEffectNormal13(Numbers numbers) : numbers_(numbers) {}

private:
    void WorldAttributeToSlime(EntityTower& tower) override {
        // The team is asked, not the slime: one Fire slime raises the damage of those of other
        // elements too.
        if (Team().Has(Fire)) tower.Combat().AddBuff({.BuffName = "FinalDamageIncrease", .Value1 = numbers_.damage});
        // CriticalDamageRate counts in percent, FinalDamageIncrease in shares: 0.4 becomes 40
        // here, while 0.3 damage stays 0.3.
        tower.Combat().AddBuff({.BuffName = "CriticalDamageRate", .Value1 = numbers_.criticals * 100});
    }
    void WorldAttributeToEnemy(EntityEnemy& enemy) override {
        // A Special slime in the team takes away part of the enemies' bonus: 0.4 - 0.3 leaves 10
        // percent, and in the hard form 0.6 - 0.5 leaves 10 as well. Without one it is 40 or 60.
        const float share = numbers_.criticals - (Team().Has(Special) ? numbers_.protection : 0);
        enemy.Combat().AddBuff({.BuffName = "CriticalDamageRate", .Value1 = share * 100});
    }
    void Describe(WorldEffectRows& rows) const override {
        rows.Add("status.stronger", {Boon(numbers_.damage)}, "World/FireDamage");
        rows.Add("status.shielded", {Boon(-numbers_.protection)}, "World/SpecialCriticals");
        rows.Add("status.critical", {Boon(numbers_.criticals)}, "World/SlimeCriticals");
        rows.Add("status.critical", {Bane(numbers_.criticals)}, "World/EnemyCriticals");
    }

    const Numbers numbers_;
};
REGISTER_WORLD_EFFECT(13, WorldEffectNormal13);

struct WorldEffectHard13 final : WorldEffectNormal13 {
    WorldEffectHard13() : WorldEffectNormal13({.damage = 0.5f, .protection = 0.5f, .criticals = 0.6f}) {}
};
REGISTER_WORLD_EFFECT(113, WorldEffectHard13);

// Half dead, enemies get a second bar as long as the first.
class WorldEffectNormal14 final : public WorldEffectBase {
    static constexpr float Damage = 0.3f, Cure = 0.4f;
    void WorldAttributeToSlime(EntityTower& tower) override {
        // Wind is the condition for both buffs; Water and Earth only add to it. Wind alone gives
        // 0.3, Wind with Water 0.6.
        if (!Team().Has(Wind)) return;
        tower.Combat().AddBuff(
            {.BuffName = "AlchemicalFinalDamageAdd", .Value1 = Team().Has(Water) ? 2 * Damage : Damage});
        if (Team().Has(Earth)) tower.Combat().AddBuff({.BuffName = "WorldEffect15CureAdd", .Value1 = Cure});
    }
    void WorldAttributeToEnemy(EntityEnemy& enemy) override { ForbidInstantKills(enemy); }
    void WorldAttributeWhenEnemyHalfHP(EntityEnemy& enemy) override {
        if (!enemy.Element().IsClone) enemy.GiveExtraHp(enemy.MaxHP());  // Sylvia's seeds have none of their own
    }
    void Describe(WorldEffectRows& rows) const override {
        rows.Add("status.stronger", {Boon(Damage)}, "World/WindDamage");
        rows.Add("status.stronger", {Boon(Damage)}, "World/WindWater");
        rows.Add("status.healed", {Boon(Cure)}, "World/WindEarth");
        // The label has the "<", the value goes into the text without it. Bane(1) is the second
        // bar, a full MaxHP long.
        rows.Add("status.shielded", {{"<50%", "50%", false}, Bane(1)}, "World/HalfHpShield");
        rows.Add("status.invincible", {}, "World/NoInstantKills");
    }
};
REGISTER_WORLD_EFFECT(14, WorldEffectNormal14);
REGISTER_WORLD_EFFECT(114, WorldEffectNormal14);

class WorldEffectNormal15 final : public WorldEffectBase {
    static constexpr float Protection = 0.2f, Damage = 0.4f, Cure = 0.4f, Shatters = 0.1f, Seconds = 2;
    void WorldAttributeToSlime(EntityTower& tower) override {
        // Without a Special slime neither Fire nor Earth brings anything.
        if (!Team().Has(Special)) return;
        tower.Combat().AddBuff({.BuffName = "WorldEffect15Avo", .Value1 = Protection});
        if (Team().Has(Fire)) tower.Combat().AddBuff({.BuffName = "WorldEffect15FinalDamageAdd", .Value1 = Damage});
        if (Team().Has(Earth)) tower.Combat().AddBuff({.BuffName = "WorldEffect15CureAdd", .Value1 = Cure});
    }
    void OnSlimeHarmed(DamageAction& hit, EntityTower& tower) override {
        // Only the primary target of a hit is shattered, and only while it stands; slimes harmed
        // alongside it keep their shield values.
        if (hit.AttackTargetType == AttackTargetType::PrimaryTarget && tower.Stands())
            tower.Combat().AddBuff({.BuffName = "WorldEffect15Shield",
                                    .Value1 = -Shatters * 100,
                                    .Duration = Seconds,
                                    .Value2 = -Shatters});
    }
    void Describe(WorldEffectRows& rows) const override {
        rows.Add("status.shielded", {Boon(-Protection)}, "World/SpecialHurt");
        rows.Add("status.stronger", {Boon(Damage)}, "World/SpecialFire");
        rows.Add("status.healed", {Boon(Cure)}, "World/SpecialEarth");
        // The "2" repeats Seconds as plain text, so the two have to change together.
        rows.Add("status.broken", {Bane(-Shatters), Bane(Shatters)}, "World/ShatteredShield", {"2", "5"});
    }
};
REGISTER_WORLD_EFFECT(15, WorldEffectNormal15);
REGISTER_WORLD_EFFECT(115, WorldEffectNormal15);

}  // namespace
}  // namespace kelvrax
