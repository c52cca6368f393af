// Solax's: a solar disc keeps him alive for a while, and what hurts him then makes him stronger. His flares prolong the
// corona light, and Lunax shares his cures.
#pragma once

#include "battle/perks/Perk.h"

namespace kelvrax {

class ArtifactHeartSun final : public Perk {
public:
    void OnSolarFlare();  // he has created one

private:
    struct Numbers {
        float Duration = 0, MaxHpDamage = 0, DamageRate = 0, MaxDamageRate = 0;
        float Time = 0, MaxTime = 0, CureRate = 0;
        FIELDS(Duration, MaxHpDamage, DamageRate, MaxDamageRate, Time, MaxTime, CureRate)
    };
    Params<Numbers> numbers_{*this};
    Phase disc_{*this};
    float suffered_ = 0;   // towards the next step of strength
    float stronger_ = 0;   // by this disc
    float prolonged_ = 0;  // this corona light, in seconds

    void OnCast(EntityTower&, engine::Vec3) override { prolonged_ = 0; }
    bool OnActive(engine::Vec3 place) override;
    bool Rescue(EntityTower& tower) override;
    int RescueTurn() const override { return -1; }  // it runs out anyway; what saves once is kept for later
    void OnHurt(EntityTower& tower, DamageAction& hit) override;
    void OnCure(EntityTower& tower, float amount) override;
};

}  // namespace kelvrax
