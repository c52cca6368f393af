// How many numbers of damage stand over one fighter at once, when developers want another limit than the usual one.
#pragma once

namespace kelvrax {

struct DamageNumbers {
    static inline int most = 0;  // 0: as usual
};

}  // namespace kelvrax
