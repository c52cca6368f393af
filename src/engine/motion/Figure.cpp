/*
 * Draws a sprite as layers that move by a clip's poses. The constructor groups the sprite's pieces
 * into layers, Arrange makes a matrix for each part, and Draw and PlaceOf both use these, so
 * attached things follow what is painted. Poses and pivots count y downwards from the frame's top,
 * while painting has the feet at 0 and y upwards; FromFrame leads from one to the other. Without a
 * sprite, Draw does nothing, but Feet and Arrange need one.
 */
#include "engine/motion/Figure.h"

#include <numbers>

namespace kelvrax::engine {
namespace {

constexpr float ClipFrame = 240, ClipFeet = 222;  // the frame that clips are measured in, and where its feet are
constexpr float ShadowFadesOver = 300, SmallestShadow = 0.3f;
constexpr float Invisible = 0.004f;

// Only living things have eyes and hands; in everything else these letters mean nothing.
Clip::Part PartOf(const Sprite& sprite, std::string_view piece) {
    const bool living =
        sprite.name.starts_with("hero.") || sprite.name.starts_with("skin.") || sprite.name.starts_with("foe.");
    if (living && piece.starts_with("e-")) return Clip::Eyes;
    return living && piece.starts_with("w-") ? Clip::Held : Clip::Body;
}

Affine Moved(Vec2 by) {
    return {1, 0, 0, 1, by.x, by.y};
}

// Scaled, turned, then moved, around the pivot. Angles are clockwise, since y counts downwards.
Affine Placed(const Clip::Pose& pose, Vec2 pivot, float unit) {
    const float angle = pose[Clip::Turn] * std::numbers::pi_v<float> / 180, c = std::cos(angle), s = std::sin(angle);
    // Sizes of 0 or less become tiny instead, so nothing is mirrored and the matrix keeps an
    // inverse.
    const float x = std::max(0.001f, pose[Clip::Size] * pose[Clip::SizeX]),
                y = std::max(0.001f, pose[Clip::Size] * pose[Clip::SizeY]);
    const Vec2 to = pivot + Vec2{pose[Clip::X], pose[Clip::Y]} * unit;
    // Read from the right: the pivot goes to 0, then comes scaling and turning, then the way to
    // its new place. With unit 1, a pivot at y 222 and a Y of -20, it ends at 202, which is higher
    // up.
    return Affine{c * x, s * x, -s * y, c * y, to.x, to.y} * Moved(Vec2{} - pivot);
}

}  // namespace

Figure::Figure(const Sprite* sprite) : sprite_(sprite) {
    if (!sprite) return;
    shadow_ = Sprites::Find("shadow");
    unit_ = sprite->size.y / ClipFrame;
    pieces_ = Sprites::Parts(*sprite);
    // Only neighbours of the same part share a layer, so the order of painting stays: body, eyes,
    // eyes, body becomes the three layers 0 to 1, 1 to 3 and 3 to 4, each without its end.
    for (std::size_t from = 0, to; from < pieces_.size(); from = to) {
        const Clip::Part part = PartOf(*sprite, pieces_[from]);
        for (to = from + 1; to < pieces_.size() && PartOf(*sprite, pieces_[to]) == part;) ++to;
        layers_.push_back({part, &Sprites::Cut(*sprite, from, to)});
    }
    if (layers_.empty()) layers_.push_back({Clip::Body, sprite});
}

// From a height of 480 on, twice the clips' frame.
bool Figure::Heavy() const {
    return unit_ >= 2;
}

Vec2 Figure::Feet() const {
    return {sprite_->size.x / 2, ClipFeet * unit_};
}

// Eyes turn around the middle of what they show, held things around the grip.
Vec2 Figure::PivotOf(Clip::Part part) const {
    // The box starts inside out, so the first layer sets all sides. If it is still so afterwards,
    // the part has no layer and the frame's middle serves.
    float left = 1, top = 1, right = 0, bottom = 0;
    for (const Layer& layer : layers_) {
        if (layer.part != part) continue;
        const Rect& inside = layer.sprite->inside;  // as shares of the frame, from the top
        left = std::min(left, inside.x);
        top = std::min(top, inside.y);
        right = std::max(right, inside.Right());
        bottom = std::max(bottom, inside.Top());
    }
    if (left > right) return sprite_->size * 0.5f;
    // A held thing that reaches from 0.2 to 0.8 of the height has its grip at 0.2 + 0.6 * 0.7 =
    // 0.62.
    return sprite_->size * Vec2{(left + right) / 2, top + (bottom - top) * (part == Clip::Held ? 0.7f : 0.5f)};
}

Figure::Matrices Figure::Arrange(const Clip::Poses& poses, bool middle) const {
    const Vec2 root = middle ? sprite_->size * 0.5f : Feet();
    const Clip::Pose &all = poses[Clip::All], &body = poses[Clip::Body];
    Matrices matrices;
    matrices[Clip::All] = Placed(all, root, unit_);
    matrices[Clip::Body] = matrices[Clip::All] * Placed(body, root, unit_);
    matrices[Clip::Eyes] = matrices[Clip::Body] * Placed(poses[Clip::Eyes], PivotOf(Clip::Eyes), unit_);
    // A sword doesn't get soft with the hand that holds it: it follows the place, the turn and the size.
    const Vec2 grip = PivotOf(Clip::Held);
    Clip::Pose held = poses[Clip::Held];
    // The body's matrix isn't applied to held things, so its turn and size are added here, without
    // SizeX and SizeY: turns of 10, 5 and 20 make 35.
    held[Clip::Turn] += all[Clip::Turn] + body[Clip::Turn];
    held[Clip::Size] *= all[Clip::Size] * body[Clip::Size];
    // Just the way that the body carries the grip, as a plain shift.
    matrices[Clip::Held] = Moved(matrices[Clip::Body] * grip - grip) * Placed(held, grip, unit_);
    return matrices;
}

Affine Figure::FromFrame() const {
    const Vec2 feet = Feet();
    return {1, 0, 0, -1, -feet.x, feet.y};
}

// The part's pivot becomes the origin. The last flip undoes the one in FromFrame, so that what is
// drawn there with y upwards isn't upside down.
Affine Figure::PlaceOf(Clip::Part part, const Clip::Poses& poses, bool middle) const {
    if (!sprite_) return {};
    const Vec2 pivot = part >= Clip::Eyes ? PivotOf(part) : middle ? sprite_->size * 0.5f : Feet();
    return FromFrame() * Arrange(poses, middle)[part] * Moved(pivot) * Affine{1, 0, 0, -1, 0, 0};
}

// All at once: a body whose eyes come some frames later frightens.
bool Figure::Ready() const {
    if (shadow_) Sprites::Want(*shadow_);
    bool all = true;
    for (const Layer& layer : layers_) {
        // Asked for before looking at `all`, so that one missing layer doesn't delay the request
        // for the next.
        Sprites::Want(*layer.sprite);
        all = all && layer.sprite->page;
    }
    return all || Sprites::Missing() == 0;
}

void Figure::Draw(Painter& painter, const Clip::Poses& poses, const Look& look) const {
    if (!sprite_ || !Ready()) return;
    // Painted first, so that it lies under the figure.
    if (look.shadow && shadow_ && !look.middle) DrawShadow(painter, poses, look.color);
    const Affine fromFrame = FromFrame(), toFrame = fromFrame.Inverse();
    const Matrices matrices = Arrange(poses, look.middle);
    // Each layer is painted into the whole frame, which keeps them aligned.
    const Rect frame{-Feet().x, Feet().y - sprite_->size.y, sprite_->size.x, sprite_->size.y};
    const Clip::Pose &all = poses[Clip::All], &body = poses[Clip::Body];
    for (const Layer& layer : layers_) {
        const Clip::Pose& own = poses[layer.part];
        Paint paint{.color = look.color,
                    .flash = std::max({all[Clip::White], body[Clip::White], own[Clip::White]}),
                    .flashColor = look.flash};
        // The body's alpha is in already; for its own layers a second time would turn 0.5 into
        // 0.25.
        paint.color.a *= all[Clip::Alpha] * body[Clip::Alpha] * (layer.part == Clip::Body ? 1 : own[Clip::Alpha]);
        if (paint.color.a < Invisible) continue;
        // From the right: into the frame, moved there as the pose says, and back.
        painter.PushMatrix(fromFrame * matrices[layer.part] * toFrame);
        painter.Picture(*layer.sprite, frame, paint);
        painter.PopMatrix();
    }
}

void Figure::DrawShadow(Painter& painter, const Clip::Poses& poses, const Color& color) const {
    const Clip::Pose &all = poses[Clip::All], &body = poses[Clip::Body];
    // Up is negative, and sinking below the ground counts as 0.
    const float height = std::max(0.0f, -(all[Clip::Y] + body[Clip::Y]));
    // At a height of 150 the shadow has half its size; from 210 on it stays at 0.3.
    const float size = std::max(SmallestShadow, 1 - height / ShadowFadesOver) * all[Clip::Size] * body[Clip::Size];
    if (size < 0.01f) return;
    const Vec2 frame = sprite_->size * size;
    const float x = (all[Clip::X] + body[Clip::X]) * unit_;
    // Moves sideways with the figure but never up. The lower edge lies 18 / 240 of the height
    // below 0, so the frame's line of the feet stays on the ground at any size. Of the colour only
    // alpha counts.
    painter.Picture(*shadow_, {x - frame.x / 2, frame.y * (ClipFeet / ClipFrame - 1), frame.x, frame.y},
                    {.color = {1, 1, 1, color.a * all[Clip::Alpha] * body[Clip::Alpha]}});
}

}  // namespace kelvrax::engine
