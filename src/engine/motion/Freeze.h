// Holds everything that moves in a subtree, and lets exactly that go on again: what was paused before stays paused.
#pragma once

#include <vector>

#include "engine/motion/Playable.h"

namespace kelvrax::engine {

class Node;

class Freeze {
public:
    void Begin(const Node& top);  // what is hidden isn't held; a second call adds what has come since
    void End();

private:
    std::vector<Ref<Playable>> held_;
};

}  // namespace kelvrax::engine
