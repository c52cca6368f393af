// Base of what moves by itself, puppets and particles: it can be held where it is.
#pragma once

#include "engine/scene/Component.h"

namespace kelvrax::engine {

class Playable : public Component {
public:
    void Pause() { paused_ = true; }
    void Resume() { paused_ = false; }
    bool Paused() const { return paused_; }

private:
    bool paused_ = false;
};

}  // namespace kelvrax::engine
