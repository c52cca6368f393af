// The first worlds in their hard form: each favours two elements.
#include "battle/worldeffects/WorldEffectBase.h"

namespace kelvrax {
namespace {

using enum EnumElement;

// Looks at the slime's own element. The rules that use it favour or burden single slimes, unlike
// those that ask Team() and so reach the whole team.
bool IsOneOf(const EntityTower& tower, EnumElement one, EnumElement other) {
    return tower.Element() == one || tower.Element() == other;
}

class WorldEffectHard1 final : public WorldEffectBase {
    static constexpr float Damage = 0.2f, Missing = 0.3f;
    void WorldAttributeToSlime(EntityTower& tower) override {
        if (IsOneOf(tower, Wind, Fire)) tower.Combat().AddBuff({.BuffName = "FinalDamageIncrease", .Value1 = Damage});
        // Set for slimes of each element, the favoured ones too. It is a plain field, so this
        // replaces its former value instead of adding to it.
        tower.Combat().forceMissRate = Missing;
    }
    void Describe(WorldEffectRows& rows) const override {
        rows.Add("status.stronger", {Boon(Damage)}, "World/WindFireDamage");
        const std::string misses = Percent(Missing);
        rows.Add("status.blinded", {{misses, misses, false}}, "World/Misses");
    }
};
REGISTER_WORLD_EFFECT(101, WorldEffectHard1);

class WorldEffectHard2 final : public WorldEffectBase {
    // The buff and the panel both ask here, so they can't differ: 0.12 in hell, 0.2 otherwise.
    float Hurt() const { return InHell() ? 0.12f : 0.2f; }
    void WorldAttributeToSlime(EntityTower& tower) override {
        if (IsOneOf(tower, Water, Fire)) tower.Combat().AddBuff({.BuffName = "WorldBreak", .Value1 = -Hurt()});
    }
    void WorldAttributeToEnemy(EntityEnemy& enemy) override {
        // Added without a duration; nothing in this class takes it off again.
        enemy.Combat().AddActionControl("WorldEffectHard2", ActionControlType::ImmuneWorld2);
    }
    void Describe(WorldEffectRows& rows) const override {
        rows.Add("status.broken", {Bane(Hurt())}, "World/WaterFireHurt");
        rows.Add("status.invincible", {}, "World/NoSlows");
    }
};
REGISTER_WORLD_EFFECT(102, WorldEffectHard2);

// Its mummies curse whoever kills them; that is up to them.
class WorldEffectHard3 final : public WorldEffectBase {
    // Curse and HellCurse only feed the panel. A change here alters what players read, not what a
    // mummy does.
    static constexpr float Damage = 0.4f, Curse = 0.06f, HellCurse = 0.12f;
    void WorldAttributeToSlime(EntityTower& tower) override {
        if (IsOneOf(tower, Earth, Water))
            tower.Combat().AddBuff({.BuffName = "FinalDamageIncrease", .Value1 = -Damage});
    }
    void Describe(WorldEffectRows& rows) const override {
        const float curse = InHell() ? HellCurse : Curse;
        rows.Add("status.weaker", {Bane(-Damage)}, "World/WaterEarthDamage");
        rows.Add("status.cursed", {}, "World/MummyCurse", {"5", "5"});
        rows.Add("status.weaker", {Bane(-curse), Bane(-curse)}, "World/MummyCurseStack");
    }
};
REGISTER_WORLD_EFFECT(103, WorldEffectHard3);

class WorldEffectHard4 final : public WorldEffectBase {
    static constexpr float Strength = 0.2f, Cure = 0.4f, Tenacity = 0.4f;
    void WorldAttributeToSlime(EntityTower& tower) override {
        CombatEntity& slime = tower.Combat();
        // Adding the two bools counts the elements present, not the slimes: one gives 20 percent
        // for each of the three buffs, both give 40, and none skips the loop. Two Wind slimes
        // still count once.
        if (const int both = Team().Has(Wind) + Team().Has(Water))
            for (const char* buff : {"FrozenSoilAttack", "FrozenSoilMaxHp", "FrozenSoilHp"})
                slime.AddBuff({.BuffName = buff, .Value1 = Strength * 100 * static_cast<float>(both)});
        // The frozen soil itself spares no team, whatever its elements. The cure is lowered by a
        // share (-0.4), tenacity in percent (-40).
        slime.AddBuff({.BuffName = "FrozenSoilCureReduce", .Value1 = -Cure});
        slime.AddBuff({.BuffName = "FrozenSoilTenacityReduce", .Value1 = -Tenacity * 100});
    }
    void Describe(WorldEffectRows& rows) const override {
        // Tells the strength for one element; a team with both has twice that.
        rows.Add("status.stronger", {Boon(Strength)}, "World/WaterWind");
        rows.Add("status.frozen", {Bane(-Cure), Bane(-Tenacity)}, "World/FrozenSoil");
    }
};
REGISTER_WORLD_EFFECT(104, WorldEffectHard4);

}  // namespace
}  // namespace kelvrax
