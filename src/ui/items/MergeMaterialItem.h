// The place that a piece of equipment will take in a merge, in the frame of the quality that is asked for.
#pragma once

#include "engine/draw/Sprite.h"
#include "ui/ItemView.h"

namespace kelvrax {

class MergeMaterialItem final : public ItemView<std::string> {  // the quality, "MYTH1"
    UI_NODE(Node, bg);

    void OnShow() override {
        const std::string frame = "frame." + Data();
        Markup::Set(bg, "src", engine::Sprites::Has(frame) ? frame : "frame.MYTH");
    }
};

}  // namespace kelvrax
