#include "engine/ui/Slider.h"

#include <algorithm>

#include "engine/draw/Painter.h"

namespace kelvrax::engine {
namespace {

constexpr float TrackHeight = 0.45f;  // of the knob's

}  // namespace

void Slider::Set(float value, bool notify) {
    value = std::clamp(whole_ ? std::round(value) : value, least_, most_);
    if (value == value_) return;
    value_ = value;
    if (const auto listener = changed_; listener && notify) listener(value);
}

void Slider::SetRange(float least, float most, bool whole) {
    least_ = least;
    most_ = std::max(least, most);
    whole_ = whole;
    Set(value_);
}

void Slider::Follow(const PointerEvent& event) {
    const Rect area = GetNode().LocalRect();
    const float way = area.w - area.h;  // of the knob's middle
    if (!interactable_ || way <= 0) return;
    Set(least_ + (most_ - least_) * (ToLocal(event.position).x - area.x - area.h / 2) / way, true);
}

void Slider::OnPaint(Painter& painter) {
    const Rect area = GetNode().LocalRect();
    const float thick = area.h * TrackHeight, middle = area.h / 2 + Share() * (area.w - area.h),
                y = area.y + (area.h - thick) / 2;
    if (const Sprite* track = track_ ? track_ : Sprites::Find("track"))
        painter.Sliced(*track, {area.x, y, area.w, thick});
    if (const Sprite* fill = Sprites::Find("fill"))
        painter.Sliced(*fill, {area.x, y, std::max(middle, thick), thick}, {.color = color_});
    if (const Sprite* knob = Sprites::Find("knob"))
        painter.Picture(*knob, {area.x + middle - area.h / 2, area.y, area.h, area.h});
}

}  // namespace kelvrax::engine
