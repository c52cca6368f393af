// Chloris's: from time to time a sanctuary rises and hurts all enemies, and her buds may come in pairs.
#pragma once

#include "battle/gear/artifacts/SoonerCast.h"

namespace kelvrax {

class ArtifactSanctuary final : public Perk {
public:
    bool CanCreateOtherMysticalBud();  // drawn; with each one more she casts sooner

private:
    struct Numbers {
        float Interval = 0, Duration = 0, MaxHpDamage = 0, CritResReduce = 0;
        float Probability = 0, CooldownReduce = 0, MaxReduce = 0;
        FIELDS(Interval, Duration, MaxHpDamage, CritResReduce, Probability, CooldownReduce, MaxReduce)
    };
    Params<Numbers> numbers_{*this};
    SoonerCast sooner_{*this};

    void OnStart() override;
    void Rise();
};

}  // namespace kelvrax
