// Bends what the player sees of the world, for places that look round. Each place begins straight.
#pragma once

#include "engine/scene/Camera.h"

namespace kelvrax {

class CurvedScreenComponent {
public:
    static void SetCurvedScreen(float curvature) {
        if (engine::Camera* camera = engine::Camera::Main()) camera->SetCurvature(curvature);
    }
};

}  // namespace kelvrax
