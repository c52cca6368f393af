// Agnaros's: enemies within reach catch a holy fire, and where his spirits rage, it explodes.
#pragma once

#include "battle/perks/Perk.h"

namespace kelvrax {

class ArtifactEmberOfEternity final : public Perk {
public:
    void DoArtifactBoom();  // his fire spirits have struck all enemies

private:
    struct Numbers {
        float Probability = 0, Time = 0, MaxHpDamage = 0, SpeedRate = 0, Interval = 1;
        float AtkRate = 0, HpRate = 0, StunTimeA = 0;
        FIELDS(Probability, Time, MaxHpDamage, SpeedRate, Interval, AtkRate, HpRate, StunTimeA)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override;
    void Melt(EntityEnemy& enemy);
    void Explode(EntityEnemy& enemy);
};

}  // namespace kelvrax
