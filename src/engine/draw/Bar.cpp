/*
 * Paints a bar from its sprites into the area that Standing gives for the node. A radial bar is
 * one Sector of its picture; otherwise the track comes first, then the value's fill and then the
 * extra one over it, both from the left edge.
 */
#include "engine/draw/Bar.h"

#include "engine/draw/Standing.h"

namespace kelvrax::engine {
namespace {

constexpr Color UsualFill = Color::Hex(0x7fd45a), ExtraFill = Color::Hex(0x5bc8ff);

}  // namespace

Bar::Bar() : track_(Sprites::Find("track")), fill_(Sprites::Find("fill")) {}

void Bar::OnPaint(Painter& painter) {
    const Sprite* sprite = sprite_ ? sprite_ : radial_ ? fill_ : track_;
    const Standing standing(painter, GetNode(), radial_ && sprite ? sprite->size : WorldSize);
    if (radial_) {
        if (sprite) painter.Sector(*sprite, standing.Area(), value_, {.color = color_.value_or(Color())});
        return;
    }
    if (sprite) painter.Sliced(*sprite, standing.Area());
    PaintFill(painter, standing.Area(), value_, color_.value_or(UsualFill));
    PaintFill(painter, standing.Area(), extra_, ExtraFill);
}

void Bar::PaintFill(Painter& painter, const Rect& track, float value, Color color) const {
    // Written this way round, the test also turns away a value that isn't a number.
    if (!fill_ || !(value > 0)) return;
    // On a track of 120 by 16, a value of 0.05 would give 6 and is widened to 16.
    const float width = std::max(track.h, track.w * std::min(value, 1.0f));  // its round ends keep their shape
    painter.Sliced(*fill_, {track.x, track.y, width, track.h}, {.color = color});
}

}  // namespace kelvrax::engine
