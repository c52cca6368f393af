// What the page of elemental evolution lists: layers of a tree with their talents.
#pragma once

#include <functional>

#include "data/player/town/ElementalEvolution.h"

namespace kelvrax {

struct ElementTalent {
    const DRTowerElementsTalents* row = nullptr;
    ElementalEvolutionController::NodeState state = {};
    std::function<void()> choose;

    std::string Icon() const;
    std::string Name() const;         // as players read it, like the next one
    std::string Description() const;  // with its numbers
};

struct ElementLayer {
    int layer = 0;
    std::vector<ElementTalent> talents;
    const DRTowerElementsTalents* chosen = nullptr;  // of the whole tree
};

std::vector<ElementLayer> LayersOf(int materialId, const DRTowerElementsTalents* chosen,
                                   const std::function<void(const DRTowerElementsTalents&)>& choose);

}  // namespace kelvrax
