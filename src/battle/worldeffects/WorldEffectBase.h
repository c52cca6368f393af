// The rules of a world: what it does to heroes and enemies. Each describes itself for the panel that explains it.
//   class WorldEffectHard5 : public WorldEffectBase { … };
//   REGISTER_WORLD_EFFECT(105, WorldEffectHard5);
// A world of hell has the rules of its hard form, and its curse besides.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/enemies/EntityEnemy.h"
#include "battle/towers/EntityTower.h"
#include "battle/worldeffects/HellCurse.h"

namespace kelvrax {

// Who fights, by element; of the whole team, also those who aren't there yet
class TeamElements {
public:
    explicit TeamElements(const std::vector<int>& team) : team_(team) {}
    int Count(EnumElement element) const;
    bool Has(EnumElement element) const { return Count(element) > 0; }
    int Different() const;  // how many elements there are

private:
    const std::vector<int>& team_;
};

class Haste;

enum class EnemySkillType { Attack, Summoning, Buff };

class WorldEffectBase {
public:
    virtual ~WorldEffectBase() = default;
    virtual void SetLevel(LevelControl& level) { level_ = &level; }

    virtual void WorldAttributeToSlime(EntityTower&) {}                    // it stands, or has risen
    virtual void WorldAttributeToEnemy(EntityEnemy&) {}                    // it has come
    virtual void SetWorld6SlimeWaveIncreasedDamage(float /*waveTime*/) {}  // twice a second, with the next
    virtual void WorldEnemyNumChance() {}
    void WorldAttributeWhenSlimeBeHarmed(DamageAction& hit, EntityTower& tower);
    virtual void WorldAttributeWhenEnemyDead(EntityEnemy&) {}
    virtual void WorldAttributeWhenEnemyExtraHpClear(EntityEnemy&) {}
    virtual void WorldAttributeWhenEnemyHalfHP(EntityEnemy&) {}  // for the first time; not bosses
    virtual void WorldEnemyReceiveDamage(EntityEnemy&) {}
    // With each harm, until it answers true
    virtual bool WorldAttributeOnEnemyHpFirstBelowThreshold(EntityEnemy&) { return false; }
    virtual bool Forbids(EnemySkillType) const { return false; }  // enemies ask before they use one
    virtual void OnTalent() {}                                    // battle talents have changed the heroes' numbers
    virtual void Update(const BattleTime&) {}
    // Where every fifth wave waits for the buff wheel: nothing has been drawn yet; one is drawn, shown and holds from
    // now on, and then the waves go on.
    virtual void InitRandomBuff() {}
    virtual void SpinBuffWheel(std::function<void()> done) { done(); }

    WorldEffectRows Rows() const;  // for the panel
    virtual bool HasPanel() const { return !Rows().All().empty(); }
    virtual const Haste* Hurry() const { return nullptr; }  // where enemies become faster with time
    static void ForbidInstantKills(EntityEnemy& enemy);

protected:
    virtual void OnSlimeHarmed(DamageAction&, EntityTower&) {}
    virtual void Describe(WorldEffectRows&) const {}

    LevelControl& Level() const { return *level_; }  // not while it describes itself
    TeamElements Team() const;
    bool InHell() const { return curse_; }

private:
    friend class WorldEffectFactory;
    LevelControl* level_ = nullptr;
    const HellCurse* curse_ = nullptr;
};

class WorldEffectFactory {
public:
    using Make = std::unique_ptr<WorldEffectBase> (*)();
    static bool Add(int worldId, Make make);
    // A world without rules gets some that do nothing.
    static std::unique_ptr<WorldEffectBase> CreateWorldEffect(int worldId, LevelControl& level);
    static WorldEffectRows Describe(int worldId);  // without a battle

private:
    static std::unique_ptr<WorldEffectBase> New(int worldId);
};

}  // namespace kelvrax

#define REGISTER_WORLD_EFFECT(id, Class)                                    \
    static const bool worldEffect##id = ::kelvrax::WorldEffectFactory::Add( \
        id, []() -> std::unique_ptr<::kelvrax::WorldEffectBase> { return std::make_unique<Class>(); })
