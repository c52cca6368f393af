// Neprus's: two sprites of water shoot rays across the field, and as a crab it stays one the longer the more it kills.
#pragma once

#include "battle/perks/Perk.h"

namespace kelvrax {

class ArtifactBlessing final : public Perk {
public:
    void SetSlimeTeshuXingtai();  // it has just changed its form
    float GetFormTime();          // seconds more for this kill

private:
    struct Numbers {
        float Cd = 0, Time = 0, MaxHpDamage = 0, BossDamagePer = 0;
        int Num = 0;
        float DelayTime = 0, MaxDelayTime = 0;
        FIELDS(Cd, Time, MaxHpDamage, BossDamagePer, Num, DelayTime, MaxDelayTime)
    };
    Params<Numbers> numbers_{*this};
    int kills_ = 0;  // in this form
    float left_ = 0;

    void OnStart() override;
};

}  // namespace kelvrax
