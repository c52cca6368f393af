// A timed state of a fighter that comes from a row of the status table. It is a child of the fighter and ends by
// itself when its time is over.
#pragma once

#include "battle/combat/Entity.h"
#include "data/tables/skills/DataStatusConfig.h"

namespace kelvrax {

class CombatEntity;

class StatusAbility final : public Entity {
public:
    static constexpr int Endless = 99999000;  // milliseconds

    StatusAbility(Entity* bearer, const kelvrax::StatusConfig& config);

    const kelvrax::StatusConfig& StatusConfig;
    bool IsPoison() const { return StatusConfig.Effect1 == "405"; }
    bool IsDebuff() const { return StatusConfig.Benefit == "2"; }

    CombatEntity* CreatorEntity() const { return creator_.Get(); }
    void SetCreatorEntity(CombatEntity* creator) { creator_ = creator; }
    CombatEntity* OwnerEntity() const { return owner_.Get(); }  // who is credited with what it does
    void SetOwnerEntity(CombatEntity* owner) { owner_ = owner; }

    int Duration = Endless;  // milliseconds
    void RestartTime() { seconds_ = 0; }
    float TimePercent() const { return Duration >= Endless ? 0 : seconds_ * 1000 / static_cast<float>(Duration); }

    void EndAbility();
    void Advance(float dt);

private:
    engine::Ref<CombatEntity> creator_, owner_;
    float seconds_ = 0;
};

}  // namespace kelvrax
