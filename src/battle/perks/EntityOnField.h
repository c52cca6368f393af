// Base of what heroes bring onto the field: allies, zones, traps, and what is only seen. It acts in the name of whoever
// has summoned it, and goes with it.
#pragma once

#include "battle/entities/EntityLogicEx.h"
#include "battle/perks/Acting.h"

namespace kelvrax {

class EntityOnField : public Acting<EntityLogicEx> {
public:
    virtual void Begin(Acts& summoner);  // by Summon and See
    void End();                          // its time is over

    LevelControl& Level() const override { return *level_; }
    CombatEntity* Actor() const override { return actor_.Get(); }
    engine::Vec3 ShotsFrom() const override { return GetNode().WorldPosition(); }
    void OnUpdate(engine::FrameTime frame) override;
    bool StartsItself() const override { return true; }  // with each showing

protected:
    void OnStart() override {}  // its numbers are there
    virtual void OnEnd() {}     // not when its summoner has gone

    void Stay(float seconds);                 // then it ends
    void WhenTouched(const EnemyCall& call);  // by an enemy that can be attacked: of the layout's trigger
    Where Near(float radius);                 // around it, wherever it goes
    void OnHide() override;

private:
    void LookAs();

    LevelControl* level_ = nullptr;
    engine::Ref<CombatEntity> actor_;
};

// What is only seen while a skill acts: a flame over the road, a cage, a mark. What it does, its perk does.
//   See(EnumEntity::FenicisHeavenlyFlameEffect, Road());     in a phase it goes with that
// It ends when nothing in it moves any more. Its layout may say more (battle/shown/FieldLook.h).
class EntitySkillBase final : public EntityOnField {
public:
    void OnUpdate(engine::FrameTime frame) override;
};

}  // namespace kelvrax
