// Base of whatever stands, flies or bursts in a battle: ShowEntity<EntityParticle>(id, EntityData(position)).
// What an entity shows and subscribes to ends with it. Overrides of these hooks call their base.
#pragma once

#include "battle/entities/EntityData.h"
#include "engine/app/View.h"
#include "engine/motion/Freeze.h"

namespace kelvrax {

class EntityLogicEx : public engine::View {
public:
    static constexpr engine::Turn UpdateTurn = engine::Turn::Entities;

    const EntityData* GetEntityData() const { return GetUserData().Get<EntityData>(); }  // none: shown without one

    // While a skill stops time, everything in the entity that moves stands still.
    virtual void SetTimeSpacePause();
    virtual void ReSumeTimeSpacePause();
    bool GetTimeSpacePause() const { return isTimeSpacePause_; }

    int DamageTipNum = 0;  // numbers that float over it now

protected:
    void OnHide() override;

private:
    engine::Freeze freeze_;
    bool isTimeSpacePause_ = false;
};

}  // namespace kelvrax

// Beside a class that tables call by its name: ShowEntity(wall.BaseWall, *ViewType::Named(wall.WallType), data)
#define REGISTER_ENTITY(Class) REGISTER_ITEM(Class)
