// Says how long the player has been away, "06:24:10h", at most the 8 hours for which rewards pile up.
#pragma once

#include "engine/scene/Component.h"

namespace kelvrax {

class WelcomeBackTime : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

protected:
    void OnEnable() override;
};

}  // namespace kelvrax
