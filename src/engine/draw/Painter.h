// Collects what a frame shows: triangles in batches, nothing else. Components paint into it in their own coordinates;
// the renderer sends the result to the screen, and tests read it without one.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"

namespace kelvrax::engine {

class Node;
class SceneTree;

struct Paint {
    Color color;      // multiplies the picture
    float flash = 0;  // 1: all in the flash's colour, in the picture's shape
    bool additive = false;
    bool flipX = false;
    Color flashColor{};  // white
};

class Painter {
public:
    explicit Painter(Vec2 screen);  // in pixels

    void Draw(SceneTree& tree);  // the world as the main camera sees it, and the overlay

    // `top` and everything below it, in drawing order: by order, then by place in the tree. `toScreen` leads from the
    // coordinates around `top` to pixels from the bottom left.
    void Draw(const Node& top, const Affine& toScreen);

    // For components. Coordinates are those of the node that is being painted; `to` is filled by the whole frame of the
    // sprite.
    void Picture(const Sprite& sprite, const Rect& to, const Paint& paint = {});
    void Sliced(const Sprite& sprite, const Rect& to, const Paint& paint = {});  // corners keep their size
    // Of that only a part, 0 to 1: from the left, or clockwise from the top.
    void Part(const Sprite& sprite, const Rect& to, float part, const Paint& paint = {});
    void Sector(const Sprite& sprite, const Rect& to, float part, const Paint& paint = {});
    void Quad(const Texture& page, const Rect& texels, const Rect& to, Color top, Color bottom);  // glyphs
    void Fill(const Rect& to, Color color);
    // Trails and lines.
    void Strip(std::span<const Vec2> points, float width, Color from, Color to) {
        Strip(points, width, from, to, width);
    }
    void Strip(std::span<const Vec2> points, float width, Color from, Color to, float endWidth);
    void PushClip(const Rect& area);  // with OnPainted: PopClip. What has an order of its own isn't clipped
    void PopClip();
    bool Shows(const Rect& area) const;  // false: whatever is painted there is out of sight
    void PushMatrix(const Affine& matrix);
    void PopMatrix();
    float PixelsPerUnit() const;                 // where text must choose how sharp it is
    std::optional<Vec2> OnPixel(Vec2 at) const;  // the nearest point where a pixel begins; none where nodes are turned

    struct Vertex {
        float x, y, u, v;     // pixels from the top left; texture 0 to 1, or -1: no texture, all white
        std::uint32_t color;  // premultiplied; the texture is multiplied by it
        std::uint32_t flash;  // premultiplied, added in the texture's shape; the highest byte: how grey the texture is
        friend bool operator==(const Vertex&, const Vertex&) = default;
    };
    // A group's batches stand between one that begins it, without triangles, and one that shows it, with the group's
    // picture as its texture.
    enum class Grouping { None, Begins, Ends };
    struct Batch {
        const Texture* page;  // may be none when nothing in it has a texture
        int firstIndex, indexCount;
        Grouping grouping = Grouping::None;
        Rect area{};  // that a group which begins here covers, in pixels from the top left
        friend bool operator==(const Batch&, const Batch&) = default;
    };
    Vec2 Screen() const { return screen_; }
    const std::vector<Vertex>& Vertices() const { return vertices_; }
    const std::vector<std::uint32_t>& Indices() const;
    const std::vector<Batch>& Batches() const;
    friend bool operator==(const Painter& a, const Painter& b) {  // they show the same, unless a page has changed
        return a.screen_ == b.screen_ && a.vertices_ == b.vertices_ && a.Indices() == b.Indices() &&
               a.Batches() == b.Batches();
    }

private:
    // Triangles of one page that can be drawn at once, and the cells of the screen that they touch. What touches none
    // of the cells of later layers may join an earlier one: labels and pictures would break each other's batches all
    // the time.
    struct Cells {
        std::uint64_t columns;
        int top, bottom;
    };
    struct Layer {
        static constexpr int Columns = 64, Rows = 128;
        const Texture* page;
        std::vector<std::uint32_t> indices;
        std::array<std::uint64_t, Rows> cells{};
        std::vector<Layer> group{};  // whose picture it shows
        Rect area{};                 // of that
        bool Touches(const Cells& of) const;
        void Mark(const Cells& of);
    };
    struct State {
        Affine matrix;  // to pixels from the top left
        float alpha = 1, grey = 0;
        bool still = false;  // on a screen: pictures in their own size go to whole pixels and stay sharp
    };
    struct Sorted {  // a node with an order of its own
        int order;
        const Node* node;
        State state;
    };
    struct Group {  // what fades as one picture: its parts don't show through each other
        float alpha;
        std::vector<Layer> around;  // what was painted before it
        std::size_t firstVertex;
        std::vector<Rect> parts{};  // where they lie
        bool overlap = false;       // some of them lie on others
    };
    struct Area {  // where the frame of a sprite comes to lie, in pixels
        Vec2 corner, right, down;
    };
    struct Shade {
        std::uint32_t color, flash;
    };

    void FindSorted(const Node& node, const State& around, int order);
    void PaintNode(const Node& node, const State& around);
    State Enter(const Node& node, const State& around) const;

    bool Ready(const Sprite& sprite, const Rect& to) const;
    Area AreaOf(const Rect& to, bool flipX) const;
    Rect BoxOf(const Rect& area) const;  // the upright one around it, in pixels
    Shade ShadeOf(const Paint& paint) const;
    std::uint32_t ColorOf(Color color, bool additive = false) const;
    // For one piece of a sprite's frame that fills one piece of the area, both in shares from the top left.
    static std::array<Vertex, 4> CornersOf(const Sprite& sprite, const Area& area, const Rect& from, const Rect& to,
                                           Shade shade);
    std::vector<std::array<Vertex, 4>> PiecesOf(const Sprite& sprite, const Rect& to, const Paint& paint) const;
    void Add(const Texture* page, std::span<const Vertex> corners);  // a convex shape
    void Append(const Texture* page, std::span<const Vertex> corners, const Rect& touched);
    Cells CellsOf(const Rect& touched) const;
    Layer& LayerFor(const Texture* page, const Rect& touched);
    void Join() const;
    void Join(const std::vector<Layer>& layers) const;

    void BeginGroup();
    void EndGroup();
    void Note(const Rect& part);
    void Fade(std::vector<Layer> parts, const Group& group, const Rect& area);
    void Bend(float curvature);
    void ShowAsOne(std::vector<Layer> parts, float alpha, const Rect& area);

    Vec2 screen_;
    State state_;
    Rect clip_;
    std::vector<Rect> clips_;
    std::vector<Affine> matrices_;
    std::vector<Sorted> sorted_;
    std::vector<Group> groups_;  // that are being painted, the innermost last
    std::vector<Vertex> vertices_;
    std::vector<Layer> layers_;
    mutable std::vector<std::uint32_t> indices_;  // of all layers, joined when somebody asks
    mutable std::vector<Batch> batches_;
};

}  // namespace kelvrax::engine
