// A sprite taken apart into what clips move: its body, its eyes and the thing it holds. Stands with its feet at (0, 0);
// a unit is one of the sprite.
#pragma once

#include <string>
#include <vector>

#include "engine/draw/Painter.h"
#include "engine/motion/Clip.h"

namespace kelvrax::engine {

class Figure {
public:
    Figure() = default;
    explicit Figure(const Sprite* sprite);

    const Sprite* GetSprite() const { return sprite_; }
    const std::vector<std::string>& Pieces() const { return pieces_; }
    bool Heavy() const;  // drawn in a large frame: it moves more slowly

    struct Look {
        Color color, flash;
        bool middle = false;  // the pose turns it around its frame's middle
        bool shadow = true;
    };
    void Draw(Painter& painter, const Clip::Poses& poses, const Look& look) const;

    // Where a part's own middle is in this pose, and how that part is turned and scaled there.
    Affine PlaceOf(Clip::Part part, const Clip::Poses& poses, bool middle) const;

private:
    struct Layer {
        Clip::Part part;
        const Sprite* sprite;
    };
    // In the frame's coordinates: from its top left corner, downwards.
    using Matrices = std::array<Affine, Clip::PartCount>;
    Matrices Arrange(const Clip::Poses& poses, bool middle) const;
    Vec2 Feet() const;
    Vec2 PivotOf(Clip::Part part) const;
    Affine FromFrame() const;
    bool Ready() const;
    void DrawShadow(Painter& painter, const Clip::Poses& poses, const Color& color) const;

    const Sprite* sprite_ = nullptr;
    const Sprite* shadow_ = nullptr;
    std::vector<std::string> pieces_;
    std::vector<Layer> layers_;  // from back to front
    float unit_ = 1;             // of the clips' measures, in those of the sprite
};

}  // namespace kelvrax::engine
