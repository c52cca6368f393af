/*
 * Opens and closes a small reward panel, with at most one open at a time through the file-wide
 * reference `shown`. Opening shuts the earlier panel, activates this one, fills its list and only
 * then measures it, because its place on the screen depends on what it holds.
 */
#include "ui/rewards/BoxRewardItem.h"

#include <algorithm>
#include <utility>

#include "engine/draw/Screen.h"
#include "engine/ui/Layout.h"

namespace kelvrax {
namespace {

engine::Ref<BoxRewardItem> shown;  // they would lie on each other

}  // namespace

void BoxRewardItem::showBoxDetailInfo(const std::vector<RewardsDto>& rewards) {
    if (GetNode().Active() || rewards.empty()) return OnCloseItem();
    if (shown) shown->OnCloseItem();
    shown = this;
    GetNode().SetActive(true);
    Show(rewards);
    KeepInSight();
}

// A chest at the edge of the screen may hold more than there is room for above it.
void BoxRewardItem::KeepInSight() {
    engine::Node& panel = GetNode();
    // The earlier shift is taken back first, so that corrections don't add up over several
    // openings. The exchange also leaves `moved_` at 0 when the panel turns out to fit.
    panel.SetPosition(panel.Position() - engine::Vec3{std::exchange(moved_, 0), 0, 0});
    engine::Layout::RebuildNow(panel);
    const engine::Rect room = panel.LocalRect();
    const engine::Affine toScreen = panel.WorldMatrix();
    const float left = (toScreen * engine::Vec2{room.x, room.y}).x,
                right = (toScreen * engine::Vec2{room.x + room.w, room.y}).x;
    const float margin = 10 * engine::Screen::PixelsPerUnit(), width = engine::Screen::Pixels().x;
    const float way = std::max(margin - left, 0.0f) + std::min(width - margin - right, 0.0f);
    if (way == 0 || right <= left) return;
    // Turns pixels into the parent's units: a panel 200 units wide at scale 1 that covers 400
    // pixels moves 15 units for a way of 30 pixels.
    moved_ = way * panel.Scale().x * room.w / (right - left);
    panel.SetPosition(panel.Position() + engine::Vec3{moved_, 0, 0});
}

void BoxRewardItem::OnCloseItem() {
    GetNode().SetActive(false);
    Clear();
}

}  // namespace kelvrax
