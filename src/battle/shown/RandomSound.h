// One of several sounds, so that crowds don't sound alike. In a layout: <randomSound sounds="10010*3 11206"/>, by their
// ids and how often each is heard.
#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace kelvrax {

enum class EnumSound;

struct WeightedSound {
    EnumSound sound{};
    int weight = 1;
};

class RandomSound final : public engine::Component {
public:
    std::vector<WeightedSound> weightedItems;
    EnumSound GetRandomSound() const;
};

}  // namespace kelvrax
