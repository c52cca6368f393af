// While it stands, a game's screen takes no taps: its layout's mask lies over it.
#pragma once

#include "ui/Widgets.h"

namespace kelvrax {

class Covered {
public:
    explicit Covered(Node& mask) : mask_(mask) { mask.SetActive(true); }
    Covered(const Covered&) = delete;
    Covered& operator=(const Covered&) = delete;
    ~Covered() {
        if (mask_) mask_->SetActive(false);
    }

private:
    const Ref<Node> mask_;
};

}  // namespace kelvrax
