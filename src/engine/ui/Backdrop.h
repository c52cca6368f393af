// What lies behind a form: a picture that covers the whole screen, or the darkened screens below it.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

namespace kelvrax::engine {

struct Sprite;

class Backdrop : public Component {
public:
    void SetPicture(const Sprite* picture) { picture_ = picture; }
    void SetShift(Vec2 shift) { shift_ = shift; }  // of the picture, from the middle of the screen
    void SetDims(bool dims) { dims_ = dims; }
    bool HasPicture() const { return picture_; }
    // Pictures are as high as the screen or as wide as a tall one: on wide screens, too, all that stands on them is
    // seen.
    static float ScaleFor(const Sprite& picture, Vec2 screen);
    bool Covers() const { return picture_ || dims_; }  // no touch gets through

    void OnPaint(Painter& painter) override;

private:
    const Sprite* picture_ = nullptr;
    Vec2 shift_;
    bool dims_ = false;
};

}  // namespace kelvrax::engine
