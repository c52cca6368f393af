#include "engine/draw/Painter.h"

namespace kelvrax::engine {

Painter::Painter(Vec2 screen) : screen_(screen) {}
void Painter::Draw(const Node&, const Affine&) {}
void Painter::Picture(const Sprite&, const Rect&, const Paint&) {}
void Painter::Sliced(const Sprite&, const Rect&, const Paint&) {}
void Painter::Sector(const Sprite&, const Rect&, float, const Paint&) {}
void Painter::Quad(const Texture&, const Rect&, const Rect&, Color, Color) {}
void Painter::Fill(const Rect&, Color) {}
void Painter::Strip(std::span<const Vec2>, float, Color, Color) {}
void Painter::PushClip(const Rect&) {}
void Painter::PopClip() {}
void Painter::PushMatrix(const Affine&) {}
void Painter::PopMatrix() {}
float Painter::PixelsPerUnit() const { return 1; }

}  // namespace kelvrax::engine
