// Fenicis's: for a while no slime of fire dies, and a death that was stopped makes their criticals harder. Her heavenly
// flame stuns, and she hurries when others of fire fall.
#pragma once

#include "battle/perks/Perk.h"
#include "battle/perks/Spared.h"

namespace kelvrax {

class ArtifactPhoenixCrest final : public Perk {
public:
    // Her soulflame stuns, too; after either an enemy is spared for a while.
    bool CanApplyStun(const EntityEnemy& enemy) const { return !spared_.Has(enemy); }
    void MarkStunApplied(const EntityEnemy& enemy);

private:
    struct Numbers {
        float Duration = 0, DamageReduce = 0, HpRate = 0, CritDamage = 0, CritTime = 0;
        int CritStack = 0;
        float StunProbability = 0, StunTime = 0, StunInnerCd = 0, AtkSpeed = 0;
        FIELDS(Duration, DamageReduce, HpRate, CritDamage, CritTime, CritStack, StunProbability, StunTime, StunInnerCd,
               AtkSpeed)
    };
    Params<Numbers> numbers_{*this};
    Phase flame_{*this};
    Spared spared_;

    Hears Whom() const override { return Hears::Always; }  // she may fall before her flame goes out
    void OnStart() override;
    bool OnActive(engine::Vec3 place) override;
    bool Rescue(EntityTower& tower) override;
    int RescueTurn() const override { return 1; }
    void OnFall(EntityTower& tower) override;
    void Empower();
    void Stun();
};

}  // namespace kelvrax
