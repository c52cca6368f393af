// The rules of a world: what it does to heroes and enemies. Each describes itself for the panel that explains it.
//   class WorldEffectHard5 : public WorldEffectBase { … };
//   REGISTER_WORLD_EFFECT(105, WorldEffectHard5);
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/enemies/EntityEnemy.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {

// A line of the panel: a term, with the numbers that go into it
struct WorldEffectRow {
    struct Number {
        std::string text;
        bool good = true;
    };
    std::vector<Number> numbers;
    std::string term;
};
struct WorldEffectRows {
    std::vector<WorldEffectRow> rows;
    void Add(std::vector<WorldEffectRow::Number> numbers, std::string term) {
        rows.push_back({std::move(numbers), std::move(term)});
    }
};
WorldEffectRow::Number Up(float share);    // "20%↑"
WorldEffectRow::Number Down(float share);

// Who fights, by element; of the whole team, also those who aren't there yet
class TeamElements {
public:
    explicit TeamElements(const std::vector<int>& team) : team_(team) {}
    int Count(EnumElement element) const;
    bool Has(EnumElement element) const { return Count(element) > 0; }

private:
    const std::vector<int>& team_;
};

class WorldEffectBase {
public:
    virtual ~WorldEffectBase() = default;
    void Bind(LevelControl& level) { level_ = &level; }

    virtual void WorldAttributeToSlime(EntityTower&) {}  // it stands, or has risen
    virtual void WorldAttributeToEnemy(EntityEnemy&) {}  // it has come
    virtual void SetWorld6SlimeWaveIncreasedDamage(float /*waveTime*/) {}  // twice a second, with the next
    virtual void WorldEnemyNumChance() {}
    virtual void WorldAttributeWhenSlimeBeHarmed(DamageAction&, EntityTower&) {}
    virtual void WorldAttributeWhenEnemyDead(EntityEnemy&) {}
    virtual void WorldAttributeWhenEnemyExtraHpClear(EntityEnemy&) {}
    virtual void WorldAttributeWhenEnemyHalfHP(EntityEnemy&) {}
    virtual void WorldAttributeWhenEnemyFirstHalfHp(EntityEnemy&) {}
    virtual bool WorldAttributeOnEnemyHpFirstBelowThreshold(EntityEnemy&) { return false; }
    virtual void WorldEnemyReceiveDamage(EntityEnemy&) {}
    virtual void Update(const BattleTime&) {}
    // Where every fifth wave waits for the buff wheel: nothing has been drawn yet; one is drawn, shown and holds from now
    // on, and then the waves go on.
    virtual void InitRandomBuff() {}
    virtual void SpinBuffWheel(std::function<void()> done) { done(); }
    virtual void Describe(WorldEffectRows&) const {}

protected:
    LevelControl& Level() const { return *level_; }
    TeamElements Team() const;

private:
    LevelControl* level_ = nullptr;
};

class WorldEffectFactory {
public:
    using Make = std::unique_ptr<WorldEffectBase> (*)();
    static bool Add(int worldId, Make make);
    static std::unique_ptr<WorldEffectBase> CreateWorldEffect(int worldId, LevelControl& level);  // a world without: one
                                                                                                  // that does nothing
};

}  // namespace kelvrax

#define REGISTER_WORLD_EFFECT(id, Class)                                   \
    static const bool worldEffect##id = ::kelvrax::WorldEffectFactory::Add( \
        id, []() -> std::unique_ptr<::kelvrax::WorldEffectBase> { return std::make_unique<Class>(); })
