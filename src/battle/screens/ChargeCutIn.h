// Before a hero's skill acts, the field waits for a moment and the hero is seen large. Against giants that happens with
// each cast, elsewhere with a hero's first one.
#pragma once

#include <set>

#include "battle/screens/BattlePanel.h"

namespace kelvrax {

class ChargeCutIn final : public BattlePanel {
    UI_NODE(Node, chargeLight);
    UI_NODE(Node, chargeSlime);

    void OnShow() override;
    Task<> Charge(int towerId);

    std::set<int> seen_;
};

}  // namespace kelvrax
