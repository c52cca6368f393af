// What the forms of the alchemy workshop tell each other.
#pragma once

#include "data/player/town/AlchemyController.h"
#include "ui/Widgets.h"

namespace kelvrax {

struct AlchemyChoice {
    AlchemyController::Recipe recipe = nullptr;
    int material = 0;                        // that is to be spent; 0: none yet
    std::function<void(int material)> done;  // another one was chosen, or something was made of it
};

// The goods that one exchange takes, and what stands in their place before a choice
RewardsDto SourceOf(const AlchemyChoice& choice);
std::string SignOf(const SlimeTownAlchemyData& recipe);
void ShowCoins(const SlimeTownAlchemyData& recipe, Label& enough, Label& tooFew);

}  // namespace kelvrax
