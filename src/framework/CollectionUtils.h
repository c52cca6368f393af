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
        for (std::size_t n = list.size(); n > 1; --n)
            std::swap(list[n - 1], list[static_cast<std::size_t>(engine::Random::Range(0, static_cast<int>(n)))]);
    }
};

}  // namespace kelvrax
