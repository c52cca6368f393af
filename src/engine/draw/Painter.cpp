/*
 * Turns a tree of nodes into vertices and batches of triangles for a renderer. Draw walks the tree
 * with the matrix, alpha and grey of the current node in state_ and lets components paint. Their
 * calls arrive at Add, which cuts shapes at the clip, and go on to Append, which chooses a Layer.
 * Translucent nodes with children collect their layers in a Group, which EndGroup fades or shows
 * as one picture. Indices and Batches flatten the layers through Join when asked. Positions in
 * vertices are pixels with y downwards, so there a Rect's Top() is its lower edge.
 */
#include "engine/draw/Painter.h"

#include <numbers>

#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Camera.h"
#include "engine/scene/SceneTree.h"

namespace kelvrax::engine {
namespace {

// Red goes into the lowest byte and alpha into the highest. Channels are clamped and rounded, so
// 0.5 becomes 128.
std::uint32_t Pack(float r, float g, float b, float a) {
    const auto byte = [](float value) {
        return static_cast<std::uint32_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
    };
    return byte(r) | byte(g) << 8 | byte(b) << 16 | byte(a) << 24;
}

// Mixes each byte by itself. The share has to lie in 0 to 1, or a channel would spill into its
// neighbour. Mixing from 0 scales a premultiplied colour, alpha included.
std::uint32_t Mix(std::uint32_t a, std::uint32_t b, float share) {
    std::uint32_t mixed = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        const float from = static_cast<float>(a >> shift & 255), to = static_cast<float>(b >> shift & 255);
        mixed |= static_cast<std::uint32_t>(std::lround(from + (to - from) * share)) << shift;
    }
    return mixed;
}

Painter::Vertex Mix(const Painter::Vertex& a, const Painter::Vertex& b, float share) {
    const auto mix = [share](float from, float to) { return from + (to - from) * share; };
    return {mix(a.x, b.x),
            mix(a.y, b.y),
            mix(a.u, b.u),
            mix(a.v, b.v),
            Mix(a.color, b.color, share),
            Mix(a.flash, b.flash, share)};
}

// A convex shape that can be cut. Each cut adds one corner at most.
struct Shape {
    // A quad has 4 corners; Sector makes at most 2 cuts and Add 4 more, which comes to 10.
    std::array<Painter::Vertex, 12> corners;
    std::size_t count = 0;

    explicit Shape(std::span<const Painter::Vertex> from) : count(from.size()) {
        std::copy(from.begin(), from.end(), corners.begin());
    }
    std::span<const Painter::Vertex> Get() const { return {corners.data(), count}; }

    // Walks round the edges, keeps the corners on the right side and adds one where an edge
    // changes sides. With 3 here and -1 at the next corner the new one lies at 3 / 4 of the way.
    // That holds only if `side` is linear in the position.
    template <class F>
    void Keep(F side) {  // where side(corner) isn't negative
        const Shape whole = *this;
        count = 0;
        for (std::size_t i = 0; i < whole.count; ++i) {
            const Painter::Vertex& here = whole.corners[i];
            const Painter::Vertex& next = whole.corners[(i + 1) % whole.count];
            const float a = side(here), b = side(next);
            if (a >= 0) corners[count++] = here;
            if ((a < 0) != (b < 0) && count < corners.size()) corners[count++] = Mix(here, next, a / (a - b));
        }
    }
};

Rect BoundsOf(std::span<const Painter::Vertex> corners) {
    float left = corners[0].x, right = left, top = corners[0].y, bottom = top;
    for (const Painter::Vertex& corner : corners) {
        left = std::min(left, corner.x);
        right = std::max(right, corner.x);
        top = std::min(top, corner.y);
        bottom = std::max(bottom, corner.y);
    }
    return {left, top, right - left, bottom - top};
}

float Cross(Vec2 a, Vec2 b) {
    return a.x * b.y - a.y * b.x;
}

std::size_t usual = 0;  // vertices of the last whole picture: the next one needs about as many

}  // namespace

Painter::Painter(Vec2 screen) : screen_(screen), clip_{0, 0, screen.x, screen.y} {
    vertices_.reserve(usual + usual / 8);
    // Nodes count y upwards from the bottom, pixels downwards from the top: y = 0 lands on
    // screen.y.
    state_.matrix = {1, 0, 0, -1, 0, screen.y};
}

// --- the tree

Painter::State Painter::Enter(const Node& node, const State& around) const {
    // Alpha multiplies on the way down, 0.5 in 0.5 giving 0.25, while grey takes the larger of the
    // two. The last value, `still`, is what allows AreaOf to round to pixels.
    return {around.matrix * node.LocalMatrix(), around.alpha * node.Alpha(), std::max(around.grey, node.Grey()),
            node.GetFrame() != nullptr};
}

void Painter::Draw(SceneTree& tree) {
    const Affine column{1, 0, 0, 1, engine::Screen::Left(), 0};
    if (const Camera* camera = Camera::Main()) {
        Draw(tree.World(), column * camera->Matrix());
        // Bend takes all layers painted so far, so it comes before the overlay, which stays
        // straight.
        if (camera->Curvature() != 0) Bend(camera->Curvature());
    }
    Draw(tree.Overlay(), column);
    usual = vertices_.size();
}

void Painter::Draw(const Node& top, const Affine& toScreen) {
    State start = state_;
    start.matrix = Affine{1, 0, 0, -1, 0, screen_.y} * toScreen;
    sorted_ = {{top.Order().value_or(0), &top, start}};
    FindSorted(top, start, sorted_[0].order);
    // It must be stable: nodes of equal order keep the order of the tree, in which FindSorted has
    // listed them.
    std::stable_sort(sorted_.begin(), sorted_.end(),
                     [](const Sorted& a, const Sorted& b) { return a.order < b.order; });
    for (const Sorted& sorted : sorted_) PaintNode(*sorted.node, sorted.state);
}

// Lists the descendants that have an order of their own, each with the state its parent gives it.
// Orders add up on the way down: -3 inside 2 is -1 and comes before a top node of 0. As such nodes
// are painted apart from their parents, outside their groups, the parents' alpha is already
// multiplied into that state.
void Painter::FindSorted(const Node& node, const State& around, int order) {
    if (!node.Active() || node.Alpha() <= 0 || node.ChildCount() == 0) return;
    const State inside = Enter(node, around);
    for (std::size_t i = 0; i < node.ChildCount(); ++i) {
        const Node& child = node.Child(i);
        const int own = order + child.Order().value_or(0);
        if (child.Order()) sorted_.push_back({own, &child, inside});
        FindSorted(child, inside, own);
    }
}

// Components paint first, then the children without an order, and at last OnPainted runs in
// reverse, so that what a component opened in OnPaint can be closed there around the children.
void Painter::PaintNode(const Node& node, const State& around) {
    if (!node.Active() || node.Alpha() <= 0) return;
    const State before = std::exchange(state_, Enter(node, around));
    // A component that throws may leave clips, matrices or groups behind. With these sizes the
    // node goes back to where it began, and its neighbours are painted as usual.
    const std::size_t clips = clips_.size(), matrices = matrices_.size(), groups = groups_.size();
    // A node without children needs no group; its alpha goes into its vertices directly.
    if (node.ChildCount() > 0) BeginGroup();
    try {
        const auto& components = node.Components();
        for (const auto& component : components)
            if (component->Enabled()) component->OnPaint(*this);
        for (std::size_t i = 0; i < node.ChildCount(); ++i)
            if (!node.Child(i).Order()) PaintNode(node.Child(i), state_);
        for (auto component = components.rbegin(); component != components.rend(); ++component)
            if ((*component)->Enabled()) (*component)->OnPainted(*this);
    } catch (const std::exception& error) {
        Log::Exception(node.Path() + " can't be painted", error);
        while (clips_.size() > clips) PopClip();
        // Only the stack is cut; the matrix in use comes back with `before`.
        matrices_.resize(matrices);
    }
    while (groups_.size() > groups) EndGroup();
    state_ = before;
}

// --- for components

bool Painter::Ready(const Sprite& sprite, const Rect& to) const {
    const float width =
        sprite.slice > 0 ? 0 : to.w * std::hypot(state_.matrix.a, state_.matrix.b);  // corners keep their size
    // `inside` is the part of the sprite, in shares of its size, that the texels cover. Drawn 200
    // pixels wide with inside.w = 0.5 it needs 100 texels; if there are only 64, a wider one is
    // asked for. The page is looked at again afterwards, and without one nothing is painted.
    if (!sprite.page || width * sprite.inside.w > sprite.texels.w) Sprites::Want(sprite, width);
    sprite.used = true;
    return sprite.page && state_.alpha > 0;
}

// Gives the rectangle on the screen as its upper left corner and two edges, so that turned and
// skewed nodes need no special case.
Painter::Area Painter::AreaOf(const Rect& to, bool flipX) const {
    const Affine& m = state_.matrix;
    Area area{m * Vec2{to.x, to.Top()}, {m.a * to.w, m.b * to.w}, {-m.c * to.h, -m.d * to.h}};
    const float ownSize = Sprites::Scale();
    // Only an upright picture at the sprites' own scale, within a thousandth, is moved to whole
    // pixels; there texels and pixels can coincide. Moving nodes aren't rounded, as they would
    // jerk.
    if (state_.still && m.b == 0 && m.c == 0 && std::abs(std::abs(m.a) - ownSize) < ownSize * 1e-3f) {
        area.corner = {std::round(area.corner.x), std::round(area.corner.y)};
        area.right.x = std::round(area.right.x);
        area.down.y = std::round(area.down.y);
    }
    if (flipX) {
        // Mirrored, the area starts at its right end and runs back, so the texture is turned round
        // while the place stays.
        area.corner = area.corner + area.right;
        area.right = area.right * -1;
    }
    return area;
}

// Colours are premultiplied. With an alpha of 0 beside a colour, premultiplied blending adds to
// what lies behind instead of covering it.
std::uint32_t Painter::ColorOf(Color color, bool additive) const {
    const float alpha = color.a * state_.alpha;
    return Pack(color.r * alpha, color.g * alpha, color.b * alpha, additive ? 0 : alpha);
}

// Splits the paint in two: a flash of 0.25 leaves 0.75 of the weight to the picture's colour and
// gives 0.25 to the flash colour. The highest byte of `flash` holds the grey share instead of an
// alpha, and other code here relies on that.
Painter::Shade Painter::ShadeOf(const Paint& paint) const {
    const Color& c = paint.color;
    const float flash = std::clamp(paint.flash, 0.0f, 1.0f), alpha = c.a * state_.alpha, rest = alpha * (1 - flash);
    const Color& f = paint.flashColor;
    return {Pack(c.r * rest, c.g * rest, c.b * rest, paint.additive ? 0 : alpha),
            Pack(f.r * flash * alpha, f.g * flash * alpha, f.b * flash * alpha, state_.grey)};
}

// `from` is in shares of the whole sprite and `to` in shares of the area. With 64 texels for an
// inside.w of 0.5 on a page 1024 wide, perWidth is 64 / 0.5 / 1024 = 0.125, the share of the page
// that the whole sprite would take.
std::array<Painter::Vertex, 4> Painter::CornersOf(const Sprite& sprite, const Area& area, const Rect& from,
                                                  const Rect& to, Shade shade) {
    const float perWidth = sprite.texels.w / sprite.inside.w / static_cast<float>(sprite.page->Width());
    const float perHeight = sprite.texels.h / sprite.inside.h / static_cast<float>(sprite.page->Height());
    const float u = sprite.texels.x / static_cast<float>(sprite.page->Width()) + (from.x - sprite.inside.x) * perWidth;
    const float v =
        sprite.texels.y / static_cast<float>(sprite.page->Height()) + (from.y - sprite.inside.y) * perHeight;
    const auto corner = [&](float x, float y) {
        const Vec2 at = area.corner + area.right * (to.x + x * to.w) + area.down * (to.y + y * to.h);
        return Vertex{at.x, at.y, u + x * from.w * perWidth, v + y * from.h * perHeight, shade.color, shade.flash};
    };
    return {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)};
}

void Painter::Picture(const Sprite& sprite, const Rect& to, const Paint& paint) {
    // Source and place are the same shares, so margins that aren't on the page still take up their
    // room.
    if (Ready(sprite, to))
        Add(sprite.page, CornersOf(sprite, AreaOf(to, paint.flipX), sprite.inside, sprite.inside, ShadeOf(paint)));
}

void Painter::Sliced(const Sprite& sprite, const Rect& to, const Paint& paint) {
    if (!Ready(sprite, to)) return;
    for (const auto& piece : PiecesOf(sprite, to, paint)) Add(sprite.page, piece);
}

// Cuts the sprite into up to nine pieces, whose corners keep their size while the rest stretches.
// Part and Sector cut these pieces further. A sprite without a slice, or an empty rectangle, gives
// a single piece.
std::vector<std::array<Painter::Vertex, 4>> Painter::PiecesOf(const Sprite& sprite, const Rect& to,
                                                              const Paint& paint) const {
    const Area area = AreaOf(to, paint.flipX);
    const Shade shade = ShadeOf(paint);
    const Rect& inside = sprite.inside;
    if (sprite.slice <= 0 || to.w <= 0 || to.h <= 0) return {CornersOf(sprite, area, inside, inside, shade)};

    // Along one side: where the sprite is cut, and where the cuts come to lie.
    struct Cuts {
        std::array<float, 4> from, to;
        // With a slice of 0.25 and a corner of 0.1, the cuts at 0, 0.25, 0.75 and 1 come to lie at
        // 0, 0.1, 0.9 and 1. If the sprite's inside begins at 0.05, the first moves to 0.05 / 0.25
        // * 0.1 = 0.02.
        Cuts(float begin, float end, float slice, float corner) : from{begin, slice, 1 - slice, end} {
            for (std::size_t i = 0; i < 4; ++i) {
                const float at = from[i] = std::clamp(from[i], begin, end);
                if (at <= slice)
                    to[i] = at / slice * corner;
                else if (at >= 1 - slice)
                    to[i] = 1 - (1 - at) / slice * corner;
                else
                    to[i] = corner + (at - slice) / (1 - 2 * slice) * (1 - 2 * corner);
            }
        }
    };
    // One corner size for both directions keeps the corners in shape, and half the shorter side is
    // the limit so that they don't overlap: a slice of 20 in a rectangle of 100 by 16 becomes 8.
    const float corner = std::min({sprite.slice, to.w / 2, to.h / 2});
    // Staying below 0.5 keeps 1 - 2 * slice above zero, by which Cuts divides.
    const Cuts across(inside.x, inside.Right(), std::min(sprite.slice / sprite.size.x, 0.499f), corner / to.w);
    const Cuts down(inside.y, inside.Top(), std::min(sprite.slice / sprite.size.y, 0.499f), corner / to.h);
    std::vector<std::array<Vertex, 4>> pieces;
    pieces.reserve(9);
    for (std::size_t y = 0; y < 3; ++y) {
        for (std::size_t x = 0; x < 3; ++x) {
            const Rect from{across.from[x], down.from[y], across.from[x + 1] - across.from[x],
                            down.from[y + 1] - down.from[y]};
            const Rect place{across.to[x], down.to[y], across.to[x + 1] - across.to[x], down.to[y + 1] - down.to[y]};
            // Cuts that were clamped together, or a middle squeezed to nothing, leave empty
            // pieces, which are dropped here.
            if (place.w > 0 && place.h > 0) pieces.push_back(CornersOf(sprite, area, from, place, shade));
        }
    }
    return pieces;
}

// Shows the left share of the picture by cutting it, not by squeezing it: 0.3 of a width of 100
// ends at 30. The cut is tested along the node's own x direction and so works in turned nodes.
void Painter::Part(const Sprite& sprite, const Rect& to, float part, const Paint& paint) {
    if (part >= 1) return Sliced(sprite, to, paint);
    if (!(part > 0) || !Ready(sprite, to)) return;
    const Vec2 end = state_.matrix * Vec2{to.x + to.w * part, to.y}, left{-state_.matrix.a, -state_.matrix.b};
    for (const auto& piece : PiecesOf(sprite, to, paint)) {
        Shape shape(piece);
        shape.Keep([&](const Vertex& v) { return (v.x - end.x) * left.x + (v.y - end.y) * left.y; });
        Add(sprite.page, shape.Get());
    }
}

// Shows the part of the picture that a hand sweeps clockwise from the top. It goes by quarters, so
// 0.6 is made of 0 to 0.25, 0.25 to 0.5 and 0.5 to 0.6, each cut out of the pieces by its two
// rays.
void Painter::Sector(const Sprite& sprite, const Rect& to, float part, const Paint& paint) {
    if (part >= 1) return Sliced(sprite, to, paint);
    if (!(part > 0) || !Ready(sprite, to)) return;
    const Vec2 middle = state_.matrix * to.Center();
    const auto ray = [&](float turn) {
        const float angle = turn * 2 * std::numbers::pi_v<float>;
        return state_.matrix * (to.Center() + Vec2{std::sin(angle), std::cos(angle)}) - middle;
    };
    const auto pieces = PiecesOf(sprite, to, paint);
    for (float from = 0; from < part; from += 0.25f) {  // a larger sector isn't convex
        const Vec2 begin = ray(from), end = ray(std::min(part, from + 0.25f));
        const float turn = Cross(begin, end) < 0 ? -1.0f : 1.0f;  // mirrored nodes turn the other way
        for (const auto& piece : pieces) {
            Shape shape(piece);
            // Keeps what lies past the first ray, and the next line what lies before the second.
            // `turn` makes the kept side positive in both cases.
            shape.Keep([&](const Vertex& v) { return turn * Cross(begin, Vec2{v.x, v.y} - middle); });
            shape.Keep([&](const Vertex& v) { return turn * Cross(Vec2{v.x, v.y} - middle, end); });
            Add(sprite.page, shape.Get());
        }
    }
}

// `texels` is in pixels of the page with y downwards, so its y belongs to the upper edge of `to`.
// Nothing is rounded to the screen's pixels here.
void Painter::Quad(const Texture& page, const Rect& texels, const Rect& to, Color top, Color bottom) {
    const Affine& m = state_.matrix;
    const float width = static_cast<float>(page.Width()), height = static_cast<float>(page.Height());
    const std::uint32_t above = ColorOf(top), below = ColorOf(bottom), grey = Pack(0, 0, 0, state_.grey);
    const auto corner = [&](float x, float y, float u, float v, std::uint32_t color) {
        const Vec2 at = m * Vec2{x, y};
        return Vertex{at.x, at.y, u / width, v / height, color, grey};
    };
    const Vertex corners[] = {corner(to.x, to.Top(), texels.x, texels.y, above),
                              corner(to.Right(), to.Top(), texels.Right(), texels.y, above),
                              corner(to.Right(), to.y, texels.Right(), texels.Top(), below),
                              corner(to.x, to.y, texels.x, texels.Top(), below)};
    Add(&page, corners);
}

void Painter::Fill(const Rect& to, Color color) {
    const Area area = AreaOf(to, false);
    const std::uint32_t packed = ColorOf(color), grey = Pack(0, 0, 0, state_.grey);
    // These corners have no place on a page. As Fill passes null for the page, they can join a
    // layer of any texture and needn't start a batch.
    const auto corner = [&](Vec2 at) { return Vertex{at.x, at.y, -1, -1, packed, grey}; };
    const Vertex corners[] = {corner(area.corner), corner(area.corner + area.right),
                              corner(area.corner + area.right + area.down), corner(area.corner + area.down)};
    Add(nullptr, corners);
}

// Draws a line through the points as bands of quads, in pixels. Width and colour run evenly from
// point to point, whatever the distances between them.
void Painter::Strip(std::span<const Vec2> points, float width, Color from, Color to, float endWidth) {
    std::vector<Vec2> line;
    for (const Vec2 point : points) {
        const Vec2 at = state_.matrix * point;
        // Points that nearly coincide are left out, since the direction between them would mean
        // nothing.
        if (line.empty() || (at - line.back()).Length() > 0.1f) line.push_back(at);
    }
    if (line.size() < 2) return;

    // Across the line lie four corners: the outer ones fade out over a pixel, so that its edges are smooth.
    const float scale = PixelsPerUnit() / 2;
    const std::uint32_t grey = Pack(0, 0, 0, state_.grey);
    const auto across = [&](std::size_t i) {
        const Vec2 before = line[i] - line[i == 0 ? 0 : i - 1],
                   after = line[std::min(i + 1, line.size() - 1)] - line[i];
        // The sum of both unit directions halves the angle at a bend. At either end one of them is
        // zero and the other counts alone.
        Vec2 along = before * (1 / std::max(before.Length(), 1e-6f)) + after * (1 / std::max(after.Length(), 1e-6f));
        if (along.Length() < 1e-3f) along = after;  // it turns back on itself
        const Vec2 side = Vec2{-along.y, along.x} * (1 / along.Length());
        const float share = static_cast<float>(i) / static_cast<float>(line.size() - 1);
        const std::uint32_t color = Mix(ColorOf(from), ColorOf(to), share);
        // For a width of 2 units at 3 pixels each, `half` is 3 and the corners lie at -3.5, -2.5,
        // 2.5 and 3.5. The lower limit of 0.5 keeps the two inner ones from crossing in thin
        // lines.
        const float half = std::max((width + (endWidth - width) * share) * scale, 0.5f);
        const auto corner = [&](float distance, std::uint32_t tint) {
            const Vec2 at = line[i] + side * distance;
            return Vertex{at.x, at.y, -1, -1, tint, grey};
        };
        return std::array{corner(-half - 0.5f, 0), corner(-half + 0.5f, color), corner(half - 0.5f, color),
                          corner(half + 0.5f, 0)};
    };
    auto last = across(0);
    for (std::size_t i = 1; i < line.size(); ++i) {
        const auto next = across(i);
        // Three bands per section: a fading edge, the body and the other edge. Neighbouring
        // sections share their corners, so no gap opens at a bend.
        for (std::size_t side = 0; side < 3; ++side) {
            const Vertex corners[] = {last[side], last[side + 1], next[side + 1], next[side]};
            Add(nullptr, corners);
        }
        last = next;
    }
}

// The upright box around the area after the matrix: 100 by 20 turned by a right angle gives 20 by
// 100.
Rect Painter::BoxOf(const Rect& area) const {
    const Affine& m = state_.matrix;
    const Vec2 middle = m * area.Center();
    const float width = std::abs(m.a) * area.w + std::abs(m.c) * area.h,
                height = std::abs(m.b) * area.w + std::abs(m.d) * area.h;
    return {middle.x - width / 2, middle.y - height / 2, width, height};
}

bool Painter::Shows(const Rect& area) const {
    return clip_.Intersects(BoxOf(area));
}

// The new clip lies within the old one and on whole pixels, and a turned area clips to its box.
// Where the two don't meet the size becomes 0, never negative.
void Painter::PushClip(const Rect& area) {
    clips_.push_back(clip_);
    const Rect box = BoxOf(area);
    const float left = std::max(clip_.x, std::round(box.x)), right = std::min(clip_.Right(), std::round(box.Right()));
    const float top = std::max(clip_.y, std::round(box.y)), bottom = std::min(clip_.Top(), std::round(box.Top()));
    clip_ = {left, top, std::max(right - left, 0.0f), std::max(bottom - top, 0.0f)};
}

void Painter::PopClip() {
    if (clips_.empty()) return;
    clip_ = clips_.back();
    clips_.pop_back();
}

void Painter::PushMatrix(const Affine& matrix) {
    matrices_.push_back(state_.matrix);
    state_.matrix = state_.matrix * matrix;
}

void Painter::PopMatrix() {
    if (matrices_.empty()) return;
    state_.matrix = matrices_.back();
    matrices_.pop_back();
}

float Painter::PixelsPerUnit() const {
    // The root of the area's scale, a middle value for uneven ones: stretched by 4 one way and 1
    // the other, a node has 2.
    return std::sqrt(std::abs(state_.matrix.a * state_.matrix.d - state_.matrix.b * state_.matrix.c));
}

// Moves a point to the nearest whole pixel and returns it in the node's units: at scale 2 and
// offset 0.5, 3 lies on 6.5, goes to 7 and comes back as 3.25. There is no answer in turned,
// skewed or flattened nodes.
std::optional<Vec2> Painter::OnPixel(Vec2 at) const {
    const Affine& m = state_.matrix;
    if (m.b != 0 || m.c != 0 || m.a == 0 || m.d == 0) return {};
    const Vec2 pixel = m * at;
    return Vec2{(std::round(pixel.x) - m.x) / m.a, (std::round(pixel.y) - m.y) / m.d};
}

// --- batches

void Painter::Add(const Texture* page, std::span<const Vertex> corners) {
    if (corners.size() < 3) return;
    const Rect bounds = BoundsOf(corners);
    if (!(bounds.x < clip_.Right() && clip_.x < bounds.Right() && bounds.y < clip_.Top() && clip_.y < bounds.Top()))
        return;  // nor what isn't a number
    if (bounds.x < clip_.x || bounds.y < clip_.y || bounds.Right() > clip_.Right() || bounds.Top() > clip_.Top()) {
        // Cut here instead of by the renderer, so that a clip doesn't end a batch.
        Shape shape(corners);
        shape.Keep([this](const Vertex& v) { return v.x - clip_.x; });
        shape.Keep([this](const Vertex& v) { return clip_.Right() - v.x; });
        shape.Keep([this](const Vertex& v) { return v.y - clip_.y; });
        shape.Keep([this](const Vertex& v) { return clip_.Top() - v.y; });
        if (shape.count >= 3) Append(page, shape.Get(), BoundsOf(shape.Get()));
    } else {
        Append(page, corners, bounds);
    }
}

void Painter::Append(const Texture* page, std::span<const Vertex> corners, const Rect& touched) {
    // An empty list tells Join that the batches are out of date.
    indices_.clear();
    Note(touched);
    std::vector<std::uint32_t>& indices = LayerFor(page, touched).indices;
    const auto first = static_cast<std::uint32_t>(vertices_.size());
    vertices_.insert(vertices_.end(), corners.begin(), corners.end());
    // A fan around the first corner, which is right for convex shapes only; a quad gives 0, 1, 2
    // and 0, 2, 3.
    for (std::uint32_t i = 2; i < corners.size(); ++i) indices.insert(indices.end(), {first, first + i - 1, first + i});
}

bool Painter::Layer::Touches(const Cells& of) const {
    return std::any_of(cells.begin() + of.top, cells.begin() + of.bottom + 1,
                       [&of](std::uint64_t row) { return (row & of.columns) != 0; });
}
void Painter::Layer::Mark(const Cells& of) {
    for (int row = of.top; row <= of.bottom; ++row) cells[static_cast<std::size_t>(row)] |= of.columns;
}

Painter::Cells Painter::CellsOf(const Rect& touched) const {
    const auto cell = [](float at, float whole, int count) {
        return std::clamp(static_cast<int>(at / whole * static_cast<float>(count)), 0, count - 1);
    };
    // Both ends are clamped into the grid and count as touched. With 64 columns, cells 2 to 4 give
    // three set bits moved up by two, 0b11100.
    const int left = cell(touched.x, screen_.x, Layer::Columns),
              right = cell(touched.Right(), screen_.x, Layer::Columns);
    return {(~std::uint64_t{0} >> (Layer::Columns - 1 - (right - left))) << left,
            cell(touched.y, screen_.y, Layer::Rows), cell(touched.Top(), screen_.y, Layer::Rows)};
}

// Looks from the top layer downwards for one that can take the page, so that pieces far apart
// share a batch: icon, text, icon, text become two layers if nothing touches. It stops at a layer
// it can't use that touches the same cells, because going beneath that would change what covers
// what.
Painter::Layer& Painter::LayerFor(const Texture* page, const Rect& touched) {
    const Cells cells = CellsOf(touched);
    Layer* found = nullptr;
    for (auto layer = layers_.rbegin(); layer != layers_.rend() && !found; ++layer) {
        if (layer->group.empty() && (!page || !layer->page || layer->page == page))
            found = &*layer;
        else if (layer->Touches(cells))
            break;
    }
    if (!found) found = &layers_.emplace_back(Layer{.page = page});
    // A layer of plain shapes takes on the page of the first picture that joins it.
    if (!found->page) found->page = page;
    found->Mark(cells);
    return *found;
}

void Painter::Join() const {
    if (!indices_.empty()) return;
    batches_.clear();
    Join(layers_);
}

void Painter::Join(const std::vector<Layer>& layers) const {
    for (const Layer& layer : layers) {
        if (!layer.group.empty()) {
            // A group is bracketed: this batch opens it with its area, then come its own layers,
            // and the layer's triangles that show the result close it.
            batches_.push_back({nullptr, 0, 0, Grouping::Begins, layer.area});
            Join(layer.group);
        }
        batches_.push_back({layer.page, static_cast<int>(indices_.size()), static_cast<int>(layer.indices.size()),
                            layer.group.empty() ? Grouping::None : Grouping::Ends});
        indices_.insert(indices_.end(), layer.indices.begin(), layer.indices.end());
    }
}

// --- groups

void Painter::BeginGroup() {
    if (state_.alpha >= 1 || state_.alpha <= 0) return;
    // The group starts with no layers, so nothing in it can slip in among those outside. Inside,
    // alpha counts as 1 and is applied to the whole at the end; otherwise children that overlap
    // would shine through each other.
    groups_.push_back({state_.alpha, std::exchange(layers_, {}), vertices_.size()});
    state_.alpha = 1;
}

void Painter::Note(const Rect& part) {
    if (groups_.empty()) return;
    Group& group = groups_.back();
    constexpr float edge = 0.5f;  // pieces of one picture share theirs
    // Shrunk by half a pixel on each side, a piece from 10 to 20 doesn't meet one from 0 to 10,
    // but a piece from 9 does.
    const Rect core{part.x + edge, part.y + edge, part.w - 2 * edge, part.h - 2 * edge};
    group.overlap =
        group.overlap || std::ranges::any_of(group.parts, [&](const Rect& o) { return o.Intersects(core); });
    group.parts.push_back(part);
}

void Painter::EndGroup() {
    Group group = std::move(groups_.back());
    groups_.pop_back();
    std::vector<Layer> parts = std::exchange(layers_, std::move(group.around));
    if (group.parts.empty()) return;
    Vec2 from{group.parts[0].x, group.parts[0].y}, to = from;
    for (const Rect& part : group.parts) {
        // Rounds outwards, so that the area covers each pixel that a part touches.
        from = {std::min(from.x, std::floor(part.x)), std::min(from.y, std::floor(part.y))};
        to = {std::max(to.x, std::ceil(part.Right())), std::max(to.y, std::ceil(part.Top()))};
    }
    const Rect area{from.x, from.y, to.x - from.x, to.y - from.y};
    // This group is off the stack by now, so its area is noted as one part of the group around it,
    // if there is one.
    Note(area);
    if (group.overlap)
        ShowAsOne(std::move(parts), group.alpha, area);
    else
        Fade(std::move(parts), group, area);
}

// What lies side by side needs no picture of its own.
void Painter::Fade(std::vector<Layer> parts, const Group& group, const Rect& area) {
    for (std::size_t i = group.firstVertex; i < vertices_.size(); ++i) {
        Vertex& vertex = vertices_[i];
        // The highest byte is the grey share, not an amount of colour, and must not fade with the
        // rest.
        const std::uint32_t grey = vertex.flash & 0xff000000;
        vertex.color = Mix(0, vertex.color, group.alpha);
        vertex.flash = (Mix(0, vertex.flash, group.alpha) & 0xffffff) | grey;
    }
    for (Layer& part : parts) {
        if (part.group.empty()) {
            // The whole area is marked, although the part may cover less of it. That can cost a
            // batch, but what is painted later stays on top.
            std::vector<std::uint32_t>& indices = LayerFor(part.page, area).indices;
            indices.insert(indices.end(), part.indices.begin(), part.indices.end());
        } else {
            layers_.push_back(std::move(part));
        }
    }
}

// All that was painted becomes one picture, shown in upright strips; each takes its pixels from a little higher or
// lower.
void Painter::Bend(float curvature) {
    constexpr int Strips = 32;
    // Makes `side` -1 and 1 at the edges of the middle column: with a screen of 1000 and Left at
    // 100 it is 1.25, and at x = 100 that gives -0.8 * 1.25. So the curvature is the shift at
    // those edges, as a share of the screen's height.
    const float wider = screen_.x / (screen_.x - 2 * engine::Screen::Left());
    const Rect all{0, 0, screen_.x, screen_.y};
    Layer picture{.page = nullptr, .group = std::exchange(layers_, {}), .area = all};
    if (picture.group.empty()) return;
    // With the whole screen marked, nothing painted later can get into a layer beneath.
    picture.Mark(CellsOf(all));
    // These vertices don't go through Append, so the joined batches are declared out of date here.
    indices_.clear();
    for (int i = 0; i <= Strips; ++i) {
        const float across = static_cast<float>(i) / Strips, side = (2 * across - 1) * wider,
                    higher = -curvature * side * side;
        const auto next = static_cast<std::uint32_t>(vertices_.size());
        for (const float down : {0.0f, 1.0f})
            vertices_.push_back({across * screen_.x, down * screen_.y, across, 1 - down + higher, 0xffffffff, 0});
        if (i > 0) picture.indices.insert(picture.indices.end(), {next - 2, next - 1, next, next - 1, next, next + 1});
    }
    layers_.push_back(std::move(picture));
}
void Painter::ShowAsOne(std::vector<Layer> parts, float alpha, const Rect& area) {
    Layer& layer = layers_.emplace_back(Layer{.page = nullptr, .group = std::move(parts), .area = area});
    layer.Mark(CellsOf(area));
    const auto corner = [&](float x, float y) {
        // The group's picture is as large as the screen and is shown in its own place, hence x and
        // y over the screen's size, with v counted from the bottom. Alpha in all four channels
        // fades the premultiplied picture once, as a whole.
        return Vertex{x, y, x / screen_.x, 1 - y / screen_.y, Pack(alpha, alpha, alpha, alpha), 0};
    };
    const auto first = static_cast<std::uint32_t>(vertices_.size());
    vertices_.insert(vertices_.end(), {corner(area.x, area.y), corner(area.Right(), area.y),
                                       corner(area.Right(), area.Top()), corner(area.x, area.Top())});
    layer.indices = {first, first + 1, first + 2, first, first + 2, first + 3};
}

// The reference stays, but its content is emptied by the next painting and built again by the next
// call.
const std::vector<std::uint32_t>& Painter::Indices() const {
    Join();
    return indices_;
}

const std::vector<Painter::Batch>& Painter::Batches() const {
    Join();
    return batches_;
}

}  // namespace kelvrax::engine
