// World 10 in its hard form: only the first slime fights, with the strength of all others.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/worldeffects/SuperWarriors.h"
#include "battle/worldeffects/WorldEffectBase.h"

namespace kelvrax {
namespace {

class WorldEffectHard10 final : public WorldEffectBase {
    // Share is for the panel only. TakeStrength adds the full sums without a factor, so changing
    // Share alone would alter the text but not the battle.
    static constexpr float Damage = 0.6f, Protection = 0.2f, Share = 1;  // all of the others' strength
    static constexpr SuperWarriors Warriors{.chance = 0.3f, .larger = 0.5f, .attack = 0.4f, .health = 0.4f};

    void WorldAttributeToSlime(EntityTower& tower) override {
        const std::vector<int>& team = Level().Team().TowerIdList();
        // A team of one has nobody to draw strength from, and towers other than the first get
        // nothing.
        if (team.size() < 2 || tower.towerId != team.front()) return;
        // A named copy, because TeamElements keeps only a reference. Without the first tower in
        // it, that one's own element can't earn a partner buff.
        const std::vector<int> others(team.begin() + 1, team.end());
        const TeamElements partners(others);
        if (partners.Has(EnumElement::Fire))
            tower.Combat().AddBuff({.BuffName = "FinalDamageIncrease", .Value1 = Damage});
        if (partners.Has(EnumElement::Special))
            tower.Combat().AddBuff({.BuffName = "WorldEffectAvo", .Value1 = Protection});
        const float health = TakeStrength(tower);
        // Fills the hit points just gained; OnTalent ignores the returned sum, so a talent change
        // doesn't heal.
        tower.Combat().CurrentHealth().Add(health);
    }
    void OnTalent() override {
        if (EntityTower* main = Level().Towers().MainEntityTower()) TakeStrength(*main);
    }
    // Returns how many hit points the others have.
    float TakeStrength(EntityTower& main) const {
        // Adds up the others anew on each call and sets the totals with ResetBuffValue, since
        // OnTalent repeats this during the battle. Two others with 100 and 150 attack make a buff
        // of 250.
        float attack = 0, health = 0;
        for (const EntityTower* tower : Level().Towers().All()) {
            // The first tower is left out, or its own strength would count again.
            if (tower == &main) continue;
            attack += tower->Attack();
            health += tower->MaxHp();
        }
        main.Combat().ResetBuffValue({.BuffName = "WorldEffectAddATK", .Value1 = attack});
        main.Combat().ResetBuffValue({.BuffName = "WorldEffectAddMaxHP", .Value1 = health});
        return health;
    }

    void WorldAttributeToEnemy(EntityEnemy& enemy) override { Warriors.Meet(enemy); }

    void Describe(WorldEffectRows& rows) const override {
        rows.Add("status.sealed", {Boon(Share), Boon(Share)}, "World/Captain");
        rows.Add("status.burning", {Boon(Damage)}, "World/FirePartner");
        rows.Add("status.shielded", {Boon(Protection)}, "World/SpecialPartner");
        Warriors.Describe(rows);
    }
};
REGISTER_WORLD_EFFECT(110, WorldEffectHard10);

}  // namespace
}  // namespace kelvrax
