// Ground that passes by, without an end: two copies of one picture side by side, the second turned round, so that their
// edges meet. Several of them at different speeds look deep.
//   ParallaxLooper far_{Bind<Node>("farStrip0"), Bind<Node>("farStrip1"), 30};
#pragma once

#include <string>

#include "ui/Widgets.h"

namespace kelvrax {

class ParallaxLooper {
public:
    // As the layout has placed them; units a second, to the left
    ParallaxLooper(Node& first, Node& second, float speed) : first_(first), second_(second), speed_(speed) {
        second_.SetScale({-1, 1, 1});
    }

    void ResetBgImage(const std::string& sprite) {
        for (Node* copy : {&first_, &second_}) Markup::Set(*copy, "src", sprite);
        way_ = 0;
        Advance(0);
    }
    void Advance(float seconds) {
        const float width = first_.Size().x;
        if (width <= 0) return;
        way_ = std::fmod(way_ + speed_ * seconds, 2 * width);
        first_.MakeFrame().anchored.x = way_ < width ? -way_ : 2 * width - way_;
        second_.MakeFrame().anchored.x = -way_;
    }

private:
    Node &first_, &second_;
    const float speed_;
    float way_ = 0;  // of two pictures
};

}  // namespace kelvrax
