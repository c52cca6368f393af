#include "engine/draw/Image.h"

#include "engine/draw/Painter.h"
#include "engine/scene/Node.h"

namespace kelvrax::engine {

void Image::SetSprite(const Sprite* sprite) {
    if (sprite_ == sprite) return;
    sprite_ = sprite;
    GetNode().Reshape();
}

void Image::SetSprite(std::string_view name) { SetSprite(name.empty() ? nullptr : Sprites::Find(name)); }

void Image::OnPaint(Painter& painter) {
    if (!sprite_) return;
    const Rect to = GetNode().LocalRect();
    if (sprite_->slice > 0) painter.Sliced(*sprite_, to, {.color = color_});
    else painter.Picture(*sprite_, to, {.color = color_});
}

}  // namespace kelvrax::engine
