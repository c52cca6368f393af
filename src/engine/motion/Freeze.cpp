#include "engine/motion/Freeze.h"

#include "engine/scene/Node.h"

namespace kelvrax::engine {

void Freeze::Begin(const Node& top) {
    for (Playable* playable : top.GetAllInChildren<Playable>()) {
        if (!playable->Enabled() || playable->Paused()) continue;
        playable->Pause();
        held_.push_back(playable);
    }
}

void Freeze::End() {
    for (const Ref<Playable>& playable : std::exchange(held_, {}))
        if (playable) playable->Resume();
}

}  // namespace kelvrax::engine
