// Many of the same picture that drift over a place by themselves and never end: clouds, snow, bubbles, fireflies. They
// cover what the camera sees, or a part of the background's height, and repeat wherever it goes.
#pragma once

#include "engine/draw/Painter.h"
#include "engine/motion/Playable.h"

namespace kelvrax::engine {

class Drift : public Playable {
public:
    struct Look {
        const Sprite* sprite = nullptr;
        Color color;
        // There is one in each such field, somewhere. Without a height they are all in one line. All lengths are in
        // hundredths of the world's units.
        Vec2 every{240, 240};
        Vec2 speed;              // a second
        float size = 30;         // of the largest; others have at least half of it
        float from = 0, to = 1;  // shares of the background's height, from below
        float sway = 0;          // how far each swings to the sides
        float spin = 0;          // degrees a second; 0: all stand upright
        bool twinkles = false;
    };
    Look look;

    void OnUpdate(FrameTime frame) override {
        if (!Paused()) time_ += frame.dt;
    }
    void OnPaint(Painter& painter) override;

private:
    void PaintOne(Painter& painter, int column, int row, Vec2 origin, Vec2 field) const;

    float time_ = 0;
};

}  // namespace kelvrax::engine
