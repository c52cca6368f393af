// A small sun on the ground. It burns whoever stands in it, and may burst at its end. Where two of them meet, enemies
// lose some of their full health, too.
#pragma once

#include "battle/perks/EntityOnField.h"
#include "data/EnumEntity.h"

namespace kelvrax {

class EntitySolaxSolarFlare final : public EntityOnField {
public:
    static constexpr EnumEntity Entity = EnumEntity::SunSolarFlare;
    struct Numbers {
        float seconds = 0;
        Harm burns;            // each second
        Harm bursts;           // at its end; nothing: it just goes out
        float blinds = 0;      // seconds, by the burst
        float lessHealth = 0;  // a share of 1, where it meets another
    } numbers;

private:
    void OnStart() override;
    void Burn();
    void Burst();
    Where Reached();                 // who stands in it and can be attacked
    bool Meets(EntityEnemy& enemy);  // another of them there
};

}  // namespace kelvrax
