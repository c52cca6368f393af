#include "engine/draw/Screen.h"

namespace kelvrax::engine {
namespace {

Vec2 size{1125, 2340};

}  // namespace

Vec2 Screen::Pixels() {
    return size;
}

void Screen::SetPixels(Vec2 pixels) {
    if (pixels.x > 0 && pixels.y > 0) size = pixels;  // a minimised window has no shape
}

float Screen::PixelsPerUnit() {
    return size.x / size.y > Width / Shortest ? size.y / Shortest : size.x / Width;
}

}  // namespace kelvrax::engine
