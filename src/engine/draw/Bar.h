// Shows how much there is of something, 0 to 1: a fill that grows over a track, and a second one over the first. A
// radial bar has no track; its picture appears clockwise from the top.
#pragma once

#include "engine/draw/Painter.h"
#include "engine/scene/Component.h"

namespace kelvrax::engine {

class Bar : public Component {
public:
    Bar();
    void SetValue(float value) { value_ = value; }
    float Value() const { return value_; }
    void SetExtra(float extra) { extra_ = extra; }
    float Extra() const { return extra_; }
    void SetColor(std::optional<Color> color) { color_ = color; }  // none: green, or for a radial bar its picture's own
    void SetRadial(bool radial) { radial_ = radial; }
    void SetSprite(const Sprite* sprite) { sprite_ = sprite; }  // the track or a radial bar's picture; none: the usual

protected:
    void OnPaint(Painter& painter) override;

private:
    static constexpr Vec2 WorldSize{120, 16};  // above a fighter's head, where the node has no frame

    void PaintFill(Painter& painter, const Rect& track, float value, Color color) const;

    const Sprite* sprite_ = nullptr;
    const Sprite *track_, *fill_;
    float value_ = 0, extra_ = 0;
    std::optional<Color> color_;
    bool radial_ = false;
};

}  // namespace kelvrax::engine
