// The orcs: some can be sent forward, and while their king's war fever holds them, they may shrug off what should hold
// them.
#pragma once

#include "battle/enemies/Leaping.h"

namespace kelvrax {

class EntityOrcTribeBase : public Leaping {
public:
    static constexpr const char *Bloodthirst = "OrcShamanBloodthirstyBuff", *Charge = "OrcKingCharge";

    float immuneRate = 0, immuneTime = 0;  // the king's gift
    // Nothing holds it as long as it has the buff of this name.
    void CantBeHeldWith(const std::string& buff);

    void OnStart() override {
        Leaping::OnStart();
        immuneRate = immuneTime = 0;
    }

protected:
    void OnApplyBuff(const BuffData& buff) override;
    void OnRemoveBuff(const BuffData& buff) override;
    void OnReceiveStatus(CombatAction& action) override;
    void OnRemoveStatus(const RemoveStatusEvent& event) override;

private:
    bool ShrugsOff(const std::string& name);
    void RemoveAllControlBuff();
};

}  // namespace kelvrax
