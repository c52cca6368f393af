// When a hero casts its skill, the field waits for a moment and the hero is seen large.
#pragma once

#include <set>

#include "battle/screens/BattlePanel.h"

namespace kelvrax {

class ChargeCutIn final : public BattlePanel {
    UI_NODE(Node, chargeLight);
    UI_NODE(Node, chargeSlime);

    void OnShow() override;
    bool Shows(const SkillCastEventArgs& cast);
    Task<> Charge(int towerId);

    std::set<int> seen_;
};

}  // namespace kelvrax
