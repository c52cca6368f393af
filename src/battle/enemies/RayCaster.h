// A shooter whose shots turn into a ray by chance. As long as the ray goes on, each of its attacks strikes the whole
// team, and nothing holds it; who throws it back ends the ray. A kind says how often and how strong.
#pragma once

#include "battle/enemies/Heard.h"
#include "battle/enemies/SureHit.h"
#include "battle/shots/EntityButtleHitEffect.h"

namespace kelvrax {

template <class Family = EntityEnemy>
class RayCaster : public Heard<EnumSound::tf_Master, Family> {
public:
    void OnKnockBackByWaveGround(float distance) override {
        if (ray_.Running() && !this->GetTimeSpacePause())
            ray_.End();
        else
            Family::OnKnockBackByWaveGround(distance);
    }

protected:
    struct Ray {
        float chance = 0, seconds = 0, damage = 1;  // a factor to its attack
    };
    virtual Ray GetRay() const = 0;
    virtual void RayBegins(Phase& /*ray*/) {}

    void AttackTower() override {
        if (!ray_.Running()) {
            if (this->FacesAlly() || !this->Chance(GetRay().chance)) return Family::AttackTower();
            Begin();
        }
        const float damage = this->Attack() * GetRay().damage;
        this->EachSlime([&](EntityTower& tower) {
            this->Level().template ShowEntity<EntityButtleHitEffect>(
                Spark, EntityDataProjectileHit(tower.HitPoint().WorldPosition()));
            HitSurely(*this, tower, damage);
        });
    }

private:
    static constexpr const char* Own = "RayCaster";
    static constexpr int Spark = 4046;
    void Begin() {
        ray_.Begin(GetRay().seconds);
        this->Combat().AddActionControl(Own, ActionControlType::ImmuneControl);
        ray_.AtEnd([this] { this->Combat().RemoveActionControl(Own); });
        RayBegins(ray_);
    }

    Phase ray_{*this};
};

}  // namespace kelvrax
