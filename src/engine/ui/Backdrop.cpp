#include "engine/ui/Backdrop.h"

#include <algorithm>

#include "engine/draw/Scenery.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Node.h"

namespace kelvrax::engine {

float Backdrop::ScaleFor(const Sprite& picture, Vec2 screen) {
    return std::max(std::min(screen.x, Screen::Width) / picture.size.x, screen.y / picture.size.y);
}

void Backdrop::OnPaint(Painter& painter) {
    const Rect screen = GetNode().LocalRect();
    if (picture_) {
        const Vec2 size = picture_->size * ScaleFor(*picture_, {screen.w, screen.h});
        const Vec2 middle = screen.Center() + shift_;
        Scenery::Paint(painter, *picture_, {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}, screen,
                       GetNode().WorldMatrix());
    }
    if (dims_) Scenery::Shade(painter, screen, Color::Hex(0x1c1038, 0.6f));
}

}  // namespace kelvrax::engine
