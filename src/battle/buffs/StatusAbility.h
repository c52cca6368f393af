// A timed state of a fighter that comes from a row of the status table. It is a child of the fighter and ends by
// itself when its time is over. It does nothing before it is activated:
//   auto& status = *enemy.AttachStatus(row);  status.SetCreatorEntity(&tower);  status.TryActivateAbility();
#pragma once

#include "battle/abilities/Ability.h"
#include "battle/buffs/StatusBehaviour.h"
#include "data/tables/skills/DataStatusConfig.h"

namespace kelvrax {

class StatusAbility final : public Ability {
public:
    static constexpr int Endless = 99999000;  // milliseconds

    StatusAbility(Entity* bearer, const kelvrax::StatusConfig& config);

    const kelvrax::StatusConfig& StatusConfig;
    bool IsPoison() const { return StatusConfig.Effect1 == "405"; }
    bool IsDebuff() const { return StatusConfig.Benefit == "2"; }

    CombatEntity* CreatorEntity() const { return creator_.Get(); }
    void SetCreatorEntity(CombatEntity* creator) { creator_ = creator; }
    CombatEntity* OwnerEntity() const override { return owner_.Get(); }
    void SetOwnerEntity(CombatEntity* owner) { owner_ = owner; }
    kelvrax::DamageSource GetDamageSource() const override { return kelvrax::DamageSource::Buff; }
    void Describe(DamageOfEffect& damage) const override;

    int Duration = Endless;  // milliseconds; set before it is activated
    void RestartTime();
    float TimePercent() const;
    double EndsAt() const;  // by its bearer's clock

    template <class T, class... Args>
    T& Add(Args&&... args) {
        auto behaviour = std::make_unique<T>(std::forward<Args>(args)...);
        behaviour->status_ = this;
        T& added = *behaviour;
        behaviours_.push_back(std::move(behaviour));
        return added;
    }
    template <class T>
    T* Get() const {
        for (const auto& behaviour : behaviours_)
            if (T* found = dynamic_cast<T*>(behaviour.get())) return found;
        return nullptr;
    }

    void TryActivateAbility();
    void EndAbility();
    ActionControlType Controls() const;  // what it forbids its bearer

protected:
    void OnDestroy() override;

private:
    std::vector<engine::Ref<StatusAbility>> children_;  // came with it and go with it
    std::vector<std::unique_ptr<StatusBehaviour>> behaviours_;
    bool active_ = false;
    engine::Ref<CombatEntity> creator_, owner_;
    double begun_;
};

}  // namespace kelvrax
