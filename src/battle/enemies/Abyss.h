// The people of the abyss. A bubble protects them and keeps whatever should hold them out; in it they go on striking
// also where they stand frozen. While their lord leads the wave, it may take hits in their place.
#pragma once

#include "battle/enemies/EntityEnemy.h"

namespace kelvrax {

class EntityAbyssBase : public EntityEnemy {
public:
    static constexpr const char* Bubble = "AbyssMasterBubble";
    bool InBubble() const { return Combat().QuickHaveBuff(Bubble); }
    static void RemoveAllDeBuff(EntityEnemy& enemy);  // what slows or holds it

    // Of the boss that leads the wave: how often it takes a hit of another, in percent, and what happens then
    virtual float DamageTransferChance() const { return 0; }
    virtual void ShowHitBossEffect(float /*damage*/) {}

    bool StrikesWhileHeld() const override { return InBubble(); }
    void OnKnockBack(float distance) override;  // waves throw it back also in its bubble

protected:
    void OnRemoveBuff(const BuffData& buff) override;
    void Damage(EnumAttackEnemy state, float value, const DamageAction* hit) override;

private:
    bool LeavesItToBoss(float value, const DamageAction* hit);
};

}  // namespace kelvrax
