/*
 * Darkens the screen except for a hole around a target and keeps touches from what lies outside
 * it. The Create functions share one mask, which Open makes when there is none and CloseGuideMask
 * destroys. Each frame OnUpdate closes it if its target has gone, looks whether a higher form
 * covers the target, moves the hand, narrows a round hole and then calls shown once. OnPaint and
 * the touch filter work from the state this leaves.
 */
#include "ui/guide/GuideMaskNode.h"

#include <cmath>
#include <numbers>

#include "engine/app/App.h"
#include "engine/app/UIForm.h"
#include "engine/draw/Image.h"
#include "engine/draw/Scenery.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollView.h"

namespace kelvrax {
namespace {

using engine::Color;
using engine::Node;
using engine::Rect;
using engine::Vec2;

constexpr int AboveForms = 900'000;
constexpr Color Dark = Color::Hex(0x1c1038, 0.72f);
constexpr float StartsWider = 1000, NearlyThere = 25, ClosesASecond = 15;
constexpr float HoleInPicture = 0.9f;  // how much of its picture's width the round hole takes
constexpr float HandSize = 130, TapsASecond = 1.4f;
constexpr Vec2 FromFinger{38, -42}, Lifted{22, -26};  // the hand's middle, seen from the tip of its finger

engine::Ref<GuideMaskNode> mask;

// Fills four strips: above and below the hole over the full width, left and right of it only at
// its height, so that nothing is darkened twice. For an area of 100 by 100 and a hole from 40 to
// 60 across and 30 to 40 up, the side strips are 40 wide and 10 high. Clamping keeps a strip from
// getting a negative size when the hole reaches past the edge.
void FillAround(engine::Painter& painter, const Rect& all, const Rect& hole, Color color) {
    const float left = std::clamp(hole.x, all.x, all.Right()), right = std::clamp(hole.Right(), all.x, all.Right());
    const float bottom = std::clamp(hole.y, all.y, all.Top()), top = std::clamp(hole.Top(), all.y, all.Top());
    painter.Fill({all.x, top, all.w, all.Top() - top}, color);
    painter.Fill({all.x, all.y, all.w, bottom - all.y}, color);
    painter.Fill({all.x, bottom, left - all.x, top - bottom}, color);
    painter.Fill({right, bottom, all.Right() - right, top - bottom}, color);
}

Vec2 OnPixel(const engine::Painter& painter, Vec2 at) {
    return painter.OnPixel(at).value_or(at);
}

}  // namespace

GuideMaskNode& GuideMaskNode::Open(const Node* target) {
    if (mask) return *mask;
    engine::SceneTree* tree = target ? target->Tree() : nullptr;
    Node& node = engine::Canvas::Of(tree ? *tree : engine::App::Tree()).NewChild("GuideMask");
    node.SetOrder(AboveForms);
    node.MakeFrame().size = engine::Canvas::Size();
    auto& opened = node.Add<GuideMaskNode>();
    // True means that the mask takes the touch. What passes is the target's own rectangle, also
    // where the painted hole is round and larger.
    node.Add<engine::HitFilter>([&opened](Vec2 point) {
        if (opened.standsBack_) return false;
        return !opened.touchesPass_ || !opened.target_ || !opened.TargetRect().Contains(point);
    });
    opened.hand_ = node.NewChild("hand");
    opened.hand_->MakeFrame().size = {HandSize, HandSize};
    opened.hand_->Add<engine::Image>("hand");
    opened.hand_->SetActive(false);
    mask = opened;
    return opened;
}

void GuideMaskNode::Show(Hole hole, Node* target, Action shown) {
    hole_ = hole;
    target_ = target;
    // Lets OnUpdate tell a target that has gone, which closes the mask, from one that was never
    // given.
    hasTarget_ = target != nullptr;
    touchesPass_ = true;
    shift_ = {};
    offset_ = wider_ = 0;
    black_ = false;
    shown_ = std::move(shown);
}

void GuideMaskNode::CreateRectangleMask(Node* target, Action shown) {
    Open(target).Show(Hole::Rectangle, target, std::move(shown));
}

void GuideMaskNode::CreateCircleMask(Node* target, float offset, Vec2 shift, Action shown) {
    if (!target) return;
    Open(target).Show(Hole::Circle, target, std::move(shown));
    // These come after Show, which sets them to zero.
    mask->offset_ = offset;
    mask->shift_ = shift;
    mask->wider_ = StartsWider;
}

void GuideMaskNode::CreateMaskClick(Action click, Action shown, bool black) {
    Open(nullptr).click_ = std::move(click);
    mask->black_ = black;
    if (shown) shown();
}

bool GuideMaskNode::IsOpen() {
    return static_cast<bool>(mask);
}

void GuideMaskNode::SetTargetNil() {
    // The hole stays around the target, but touches on it are now caught as well, and the hand
    // disappears.
    if (mask) mask->touchesPass_ = false;
}

void GuideMaskNode::CloseGuideMask() {
    if (!mask) return;
    Node& node = mask->GetNode();
    // Cleared before the node is destroyed, so that IsOpen is already false by then.
    mask.Reset();
    node.Destroy();
}

void GuideMaskNode::CloseGuideMask(const Node* target) {
    // A mask that has meanwhile moved on to another target stays open.
    if (mask && (!mask->target_ || &*mask->target_ == target)) CloseGuideMask();
}

void GuideMaskNode::OnPointerClick(const engine::PointerEvent&) {
    const Action click = click_;  // it may close the mask
    if (click) click();
}

void GuideMaskNode::OnUpdate(engine::FrameTime frame) {
    // Somebody waits for a touch that can't come any more; the player must not be locked in.
    if (hasTarget_ && (!target_ || !target_->ActiveInTree())) return CloseGuideMask();
    // Compared before the new size is set, so the lists scroll only in a frame where the canvas
    // has changed.
    if (GetNode().Size() != engine::Canvas::Size()) ScrollToTarget();
    GetNode().SetSize(engine::Canvas::Size());
    standsBack_ = IsTargetCovered();
    MoveHand();
    if (wider_ > NearlyThere) {
        // Takes away a share of what is left, so the hole closes fast and then slower: with a dt
        // of 0.02 the share is 0.3, and 1000 becomes 700, then 490. The cap of 1 keeps a long
        // frame from taking it below zero. At 25 or less it stops, and shown gets its turn.
        wider_ -= wider_ * std::min(frame.dt * ClosesASecond, 1.0f);
        if (wider_ > NearlyThere) return;
    }
    // Emptied before the call, so it runs once and may itself set up the next step. It may also
    // close the mask, so nothing that uses the members should follow it.
    if (const Action shown = std::exchange(shown_, {})) shown();
}

// In a window that is pulled lower it may lie below its list's edge, and nobody could scroll there.
void GuideMaskNode::ScrollToTarget() const {
    for (const Node* node = target_.Get(); node; node = node->Parent())
        if (auto* scroll = node->Get<engine::ScrollView>()) scroll->Show(*target_);
}

void GuideMaskNode::MoveHand() {
    const bool points = hole_ == Hole::Rectangle && target_ && touchesPass_ && !black_ && !standsBack_;
    hand_->SetActive(points);
    if (!points) return;
    // The absolute sine has one hump for each pi, so the hand lifts and comes down 1.4 times a
    // second. Real time keeps it independent of the frame's dt.
    const double taps = engine::Clock::RealNow() * TapsASecond * std::numbers::pi;
    hand_->SetPosition(TargetRect().Center() + FromFinger + Lifted * static_cast<float>(std::abs(std::sin(taps))));
}

// Asks for the touch that the player is to make: where it would meet another form, that one is served first.
bool GuideMaskNode::IsTargetCovered() const {
    // When the mask itself takes the touch, it doesn't matter what lies over the target.
    if (!target_ || !touchesPass_ || click_) return false;
    const auto* own = target_->GetInParents<engine::UIForm>();
    if (!own) return false;
    const Vec2 middle = target_->WorldMatrix() * target_->LocalRect().Center();
    const Node* met = engine::Pointer(*target_->Tree()).Under(middle);
    const auto* other = met ? met->GetInParents<engine::UIForm>() : nullptr;
    return other && other != own && other->Depth() > own->Depth();
}

Rect GuideMaskNode::TargetRect() const {
    const engine::Affine toMask = GetNode().WorldMatrix().Inverse() * target_->WorldMatrix();
    const Rect own = target_->LocalRect();
    // Two opposite corners are taken into the mask's coordinates; the minimum and the absolute
    // difference keep the size positive when the target is mirrored.
    const Vec2 a = toMask * Vec2{own.x, own.y}, b = toMask * Vec2{own.Right(), own.Top()};
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

void GuideMaskNode::OnPaint(engine::Painter& painter) {
    if (standsBack_) return;
    const Rect all = GetNode().LocalRect();
    if (black_) return engine::Scenery::Shade(painter, all, Color{0, 0, 0});
    if (hole_ == Hole::None) return;
    if (!target_) return engine::Scenery::Shade(painter, all, Dark);
    Rect hole = TargetRect();
    if (hole_ == Hole::Circle) {
        // Half the diagonal is the radius that just encloses the target. One of 60 by 80 gives 50,
        // so without offset or widening the hole is 100 across, and the picture, of which it takes
        // 0.9, is about 111 wide.
        const float side = (Vec2{hole.w, hole.h}.Length() / 2 + offset_ + wider_) * 2 / HoleInPicture;
        const Vec2 middle = hole.Center() + shift_;
        hole = {middle.x - side / 2, middle.y - side / 2, side, side};
    }
    const Vec2 low = OnPixel(painter, {hole.x, hole.y}), high = OnPixel(painter, {hole.Right(), hole.Top()});
    hole = {low.x, low.y, high.x - low.x, high.y - low.y};  // else there are lines between it and what is around
    const engine::Sprite* picture = hole_ == Hole::Circle ? engine::Sprites::Find("effect.hole") : nullptr;
    if (picture) painter.Picture(*picture, hole, {.color = Dark});
    FillAround(painter, all, hole, Dark);
    engine::Scenery::ShadeSides(Dark);
}

}  // namespace kelvrax
