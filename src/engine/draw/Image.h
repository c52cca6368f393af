// A picture. It fills its node's rectangle, where one with fixed corners keeps them; in the world it stands around the
// node's position in its own size.
#pragma once

#include <string_view>

#include "engine/draw/Painter.h"
#include "engine/scene/Component.h"

namespace kelvrax::engine {

class Image : public Component {
public:
    Image() = default;
    explicit Image(std::string_view sprite) : sprite_(Sprites::Find(sprite)) {}
    const Sprite* GetSprite() const { return sprite_; }
    void SetSprite(const Sprite* sprite);  // none: nothing is shown
    void SetSprite(std::string_view name);

    Color GetColor() const { return paint_.color; }
    void SetColor(Color color) { paint_.color = color; }  // multiplies the picture
    void SetFlash(float share, Color color = {}) { paint_.flash = share, paint_.flashColor = color; }

protected:
    void OnPaint(Painter& painter) override;

private:
    const Sprite* sprite_ = nullptr;
    Paint paint_;
};

}  // namespace kelvrax::engine
