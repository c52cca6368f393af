// Whoever fights beside the heroes on the field: summons, traps, zones, dragons.
#pragma once

#include "battle/entities/EntityLogicEx.h"
#include "battle/perks/Acting.h"

namespace kelvrax {

// Base of allies. Those that stand in the way are attacked by enemies.
class EntityAllianceBase : public Acting<EntityLogicEx> {
public:
    virtual void DoUpdate(const BattleTime&) {}
    virtual CombatEntity* Actor() const override { return nullptr; }
    virtual bool CanHurt() const { return false; }           // enemies stop at it and strike it
    virtual bool CanOnlyLongRange() const { return false; }  // only by shots
    virtual bool IsDead() const { return false; }
    virtual engine::Vec3 GetHurtPos() const { return GetNode().WorldPosition(); }
    engine::Vec3 ShotsFrom() const override { return GetNode().WorldPosition(); }
    LevelControl& Level() const override { return *level_; }

private:
    friend class AllianceControl;
    LevelControl* level_ = nullptr;
};

class AllianceControl : public engine::Scope {
public:
    explicit AllianceControl(LevelControl& level) : level_(level) {}

    // An ally comes. T's OnShow may already ask for its level.
    template <class T>
    engine::Ref<T> Summon(engine::RowId entity, engine::UserData data) {
        const engine::Ref<T> ally = ShowEntity<T>(entity, std::move(data));
        if (ally) Join(*ally);
        return ally;
    }
    std::vector<EntityAllianceBase*> Allies() const;  // in order of arrival
    void Update(const BattleTime& time);
    void ClearAlliance();
    static void EnemyAttackAlly(CombatEntity& enemy, EntityAllianceBase& ally, float damage);

private:
    void Join(EntityAllianceBase& ally) {
        ally.level_ = &level_;
        allies_.push_back(ally);
    }
    LevelControl& level_;
    std::vector<engine::Ref<EntityAllianceBase>> allies_;
};

}  // namespace kelvrax
