// Whoever its hero's skill hits is blinded.
#pragma once

#include "battle/perks/Perk.h"

namespace kelvrax {

class ArtifactBeacon final : public Perk {
public:
    void Blind(EntityEnemy& enemy);  // for skills whose hits are their hero's own work

private:
    struct Numbers {
        float Time = 0;
        FIELDS(Time)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override;
};

}  // namespace kelvrax
