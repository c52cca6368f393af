#include "engine/draw/Scenery.h"

#include "engine/draw/Screen.h"

namespace kelvrax::engine {
namespace {

constexpr float Outermost = 0.2f;  // the share of the width that is mirrored again and again: what stands in the
                                   // middle of a place stands there once

constexpr float Uppermost = 0.005f;  // the share of the height that fills all above

struct Place {
    const Sprite* picture;
    Rect at;  // in pixels from the screen's bottom left
};
std::optional<Place> last;  // that was painted in this frame
std::vector<Color> shades;  // that lie over it

void PaintRow(Painter& painter, const Sprite& picture, const Rect& at, const Rect& seen, const Paint& paint) {
    painter.Picture(picture, at, paint);
    const float width = at.w * Outermost;
    const float over = at.w * 1e-4f;  // the edge, which may lie in the middle of a pixel that neither would fill
    Paint turned = paint;
    for (const bool right : {false, true}) {
        turned.flipX = paint.flipX;
        for (float from = 0; right ? at.Right() + from < seen.Right() : at.x - from > seen.x; from += width) {
            turned.flipX = !turned.flipX;
            const float outer = right ? at.Right() - over + from : at.x + over - from - width;
            const bool mirrored = turned.flipX != paint.flipX;  // its own edge lies towards the picture
            const float shift = mirrored == right ? outer : outer + width - at.w;
            painter.PushClip({outer, at.y, width, at.h});
            painter.Picture(picture, {shift, at.y, at.w, at.h}, turned);
            painter.PopClip();
        }
    }
}

void PaintAll(Painter& painter, const Sprite& picture, const Rect& at, const Rect& seen, const Paint& paint) {
    PaintRow(painter, picture, at, seen, paint);
    if (at.y > seen.y) {
        painter.PushMatrix({1, 0, 0, -1, 0, 2 * at.y});
        PaintRow(painter, picture, at, seen, paint);
        painter.PopMatrix();
    }
    if (const float sky = seen.Top() - at.Top(); sky > 0) {  // no second sun, and no castle upside down
        const float stretch = sky / (at.h * Uppermost);
        painter.PushClip({seen.x, at.Top(), seen.w, sky});
        painter.PushMatrix({1, 0, 0, -stretch, 0, at.Top() * (1 + stretch)});
        PaintRow(painter, picture, at, seen, paint);
        painter.PopMatrix();
        painter.PopClip();
    }
}

}  // namespace

void Scenery::Paint(Painter& painter, const Sprite& picture, const Rect& at, const Rect& seen, const Affine& toScreen,
                    Color color) {
    PaintAll(painter, picture, at, seen, {.color = color});
    const Vec2 low = toScreen * Vec2{at.x, at.y}, high = toScreen * Vec2{at.Right(), at.Top()};
    last = {&picture, {low.x + Screen::Left(), low.y, high.x - low.x, high.y - low.y}};
    shades.clear();
}

void Scenery::Shade(Painter& painter, const Rect& screen, Color color) {
    painter.Fill(screen, color);
    ShadeSides(color);
}

void Scenery::ShadeSides(Color color) {
    shades.push_back(color);
}

void Scenery::PaintSides(Painter& painter) {
    constexpr Color Dark = Color::Hex(0x1c1038), Dimmed = Color::Hex(0x8c84b0);
    constexpr float Line = 3;  // pixels
    const Vec2 window = painter.Screen();
    const float width = Screen::Left();
    const auto place = std::exchange(last, {});
    const auto over = std::exchange(shades, {});
    if (width <= 0) return;
    for (const Rect side : {Rect{0, 0, width, window.y}, Rect{window.x - width, 0, width, window.y}}) {
        painter.PushClip(side);
        painter.Fill(side, Dark);
        if (place) PaintAll(painter, *place->picture, place->at, {0, 0, window.x, window.y}, {.color = Dimmed});
        for (const Color shade : over) painter.Fill(side, shade);
        painter.PopClip();
        painter.Fill({side.x > 0 ? side.x : side.Right() - Line, 0, Line, window.y}, Dark);
    }
}

}  // namespace kelvrax::engine
