// A red dot of a form or an item: UI_NODE(DotView, tip);  tip.Follow("guild");
// It shows as long as anything below that name is to be done (data/player/Dots.h).
#pragma once

#include <string>

#include "engine/app/Panel.h"

namespace kelvrax {

class DotView final : public engine::Panel {
public:
    void Follow(std::string name);

private:
    void OnShow() override;
    void Refresh();

    std::string name_;
};

}  // namespace kelvrax
