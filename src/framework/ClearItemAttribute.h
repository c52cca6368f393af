// Rewards that were shown greyed out go back to their pool grey. Whoever shows them again takes that away first.
#pragma once

#include "engine/scene/Node.h"

namespace kelvrax {

class ClearItemAttribute {
public:
    static void RefreshRewardMaterial(engine::Node* reward) {
        if (!reward || !reward->Active()) return;
        reward->SetGrey(0);
        for (std::size_t i = 0; i < reward->ChildCount(); ++i) RefreshRewardMaterial(&reward->Child(i));
    }
};

}  // namespace kelvrax
