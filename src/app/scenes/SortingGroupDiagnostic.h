// For developers: how many nodes are drawn by an order of their own. Each of them breaks up what could be drawn at
// once.
#pragma once

#include "engine/scene/Node.h"

namespace kelvrax {

class SortingGroupDiagnostic {
public:
    static constexpr int Limit = 4095, Near = 3500;

    static int CheckSortingGroupCount(const engine::Node& top, bool logDetails = true);
};

}  // namespace kelvrax
