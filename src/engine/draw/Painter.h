// Collects what a frame shows: triangles in batches, nothing else. Components paint into it in their own coordinates;
// the renderer sends the result to the screen, and tests read it without one.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"

namespace kelvrax::engine {

class Node;

struct Paint {
    Color color;          // multiplies the picture
    float flash = 0;      // 1: all white, in the picture's shape
    bool additive = false;
    bool flipX = false;
};

class Painter {
public:
    explicit Painter(Vec2 screen);  // in pixels

    // Everything below `top`, in drawing order: by order, then by place in the tree.
    void Draw(const Node& top, const Affine& toScreen);

    // For components. Coordinates are those of the node that is being painted; `to` is filled by the whole frame of the sprite.
    void Picture(const Sprite& sprite, const Rect& to, const Paint& paint = {});
    void Sliced(const Sprite& sprite, const Rect& to, const Paint& paint = {});             // corners keep their size
    void Sector(const Sprite& sprite, const Rect& to, float part, const Paint& paint = {});  // clockwise from the top, 0 to 1
    void Quad(const Texture& page, const Rect& texels, const Rect& to, Color top, Color bottom);  // glyphs
    void Fill(const Rect& to, Color color);
    void Strip(std::span<const Vec2> points, float width, Color from, Color to);             // trails and lines
    void PushClip(const Rect& area);  // with OnPainted: PopClip
    void PopClip();
    void PushMatrix(const Affine& matrix);
    void PopMatrix();
    float PixelsPerUnit() const;      // where text must choose how sharp it is

    struct Vertex {
        float x, y, u, v;     // pixels from the top left; texture 0 to 1
        std::uint32_t color;  // premultiplied
        std::uint8_t grey, flash, padding[2];
    };
    struct Batch {
        const Texture* page;
        Rect clip;  // in pixels from the top left
        int firstIndex, indexCount;
    };
    const std::vector<Vertex>& Vertices() const { return vertices_; }
    const std::vector<std::uint32_t>& Indices() const { return indices_; }
    const std::vector<Batch>& Batches() const { return batches_; }

private:
    Vec2 screen_;
    std::vector<Vertex> vertices_;
    std::vector<std::uint32_t> indices_;
    std::vector<Batch> batches_;
};

}  // namespace kelvrax::engine
