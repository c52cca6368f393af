// What is seen for a moment where an enemy dies. In its layout: <deadEffect entity="10021" xy="0 -60"/>
#pragma once

#include "engine/scene/Component.h"

namespace kelvrax {

class DeadEffect final : public engine::Component {
public:
    int deadEffectEntity = 0;
};

}  // namespace kelvrax
