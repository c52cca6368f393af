/*
 * Holds the sprite of a picture and paints it sliced into the area that Standing gives; only a
 * sprite that differs makes the node Reshape.
 */
#include "engine/draw/Image.h"

#include "engine/draw/Standing.h"

namespace kelvrax::engine {

void Image::SetSprite(const Sprite* sprite) {
    if (sprite_ == sprite) return;
    sprite_ = sprite;
    GetNode().Reshape();
}

void Image::SetSprite(std::string_view name) {
    SetSprite(name.empty() ? nullptr : Sprites::Find(name));
}

void Image::OnPaint(Painter& painter) {
    if (!sprite_) return;
    const Standing standing(painter, GetNode(), sprite_->size);
    painter.Sliced(*sprite_, standing.Area(), paint_);
}

}  // namespace kelvrax::engine
