// Shrinks a node while it is pressed, whatever size it has, and lets it grow back. At rest it costs nothing.
#pragma once

#include "engine/scene/Node.h"

namespace kelvrax::engine {

class PressScale : public Component {
public:
    void Press();
    void Release();

    void OnDisable() override;
    void OnUpdate(FrameTime frame) override;

private:
    void Apply(float scale);

    float now_ = 1, wanted_ = 1;  // shares of the node's own size
};

}  // namespace kelvrax::engine
