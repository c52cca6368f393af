/*
 * Holds the size of the game's column and derives the scale from it.
 */
#include "engine/draw/Screen.h"

namespace kelvrax::engine {
namespace {

Vec2 size{1125, 2340};
float left = 0;

}  // namespace

Vec2 Screen::Pixels() {
    return size;
}

void Screen::SetPixels(Vec2 pixels) {
    if (pixels.x <= 0 || pixels.y <= 0) return;  // a minimised window has no shape
    size = pixels;
    left = 0;
}

void Screen::SetWindow(Vec2 pixels) {
    // A window of 1920 by 1080 has a column of 810, which leaves 555 at either side.
    const float beside = std::floor(std::max(pixels.x - pixels.y * Widest, 0.0f) / 2);
    SetPixels({pixels.x - 2 * beside, pixels.y});
    // Has to follow SetPixels, which resets it.
    left = beside;
}

float Screen::Left() {
    return left;
}

float Screen::PixelsPerUnit() {
    return size.x / size.y > Width / Shortest ? size.y / Shortest : size.x / Width;
}

}  // namespace kelvrax::engine
