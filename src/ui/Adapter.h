// Shows as much of the world as suits the screen's shape: wide screens see more above and below than their width asks
// for.
#pragma once

#include "engine/base/Clock.h"

namespace kelvrax {

class Adapter {
public:
    static void AdaptUI(engine::FrameTime);  // once a frame
};

}  // namespace kelvrax
