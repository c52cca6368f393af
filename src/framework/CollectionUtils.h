// What the standard library leaves out for lists.
#pragma once

#include <utility>
#include <vector>

#include "engine/base/Random.h"

namespace kelvrax {

class CollectionUtils {
public:
    template <class T>
    static void Shuffle(std::vector<T>& list) {
        for (int n = static_cast<int>(list.size()); n > 1; --n)
            std::swap(list[static_cast<std::size_t>(engine::Random::Range(0, n))], list[static_cast<std::size_t>(n - 1)]);
    }
};

}  // namespace kelvrax
