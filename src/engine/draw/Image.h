// A picture that fills its node's rectangle. One with fixed corners keeps them, whatever the node's size.
#pragma once

#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

namespace kelvrax::engine {

struct Sprite;

class Image : public Component {
public:
    const Sprite* GetSprite() const { return sprite_; }
    void SetSprite(const Sprite* sprite);  // none: nothing is shown
    void SetSprite(std::string_view name);
    Color GetColor() const { return color_; }
    void SetColor(Color color) { color_ = color; }  // multiplies the picture

    void OnPaint(Painter& painter) override;

private:
    const Sprite* sprite_ = nullptr;
    Color color_;
};

}  // namespace kelvrax::engine
