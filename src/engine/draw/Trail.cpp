/*
 * Keeps the node's latest places in the world and paints them as one strip that fades towards the
 * oldest.
 */
#include "engine/draw/Trail.h"

#include "engine/scene/Node.h"

namespace kelvrax::engine {

void Trail::OnLateUpdate(FrameTime frame) {
    for (Point& point : points_) point.age += frame.dt;
    while (!points_.empty() && points_.back().age > seconds_) points_.pop_back();
    const Vec2 place = GetNode().WorldPosition().Flat();
    // A resting node adds no new places, so the old ones run out and the ribbon shrinks.
    if (points_.empty() || points_.front().place != place) points_.push_front({place});
}

void Trail::OnPaint(Painter& painter) {
    if (points_.size() < 2) return;
    std::vector<Vec2> places;
    for (const Point& point : points_) places.push_back(point.place);
    const Affine toWorld = GetNode().WorldMatrix();
    const float scale =
        GetNode().Parent() ? std::hypot(GetNode().Parent()->WorldMatrix().a, GetNode().Parent()->WorldMatrix().b) : 1;
    // The places are in the world, so the node's own matrix is undone.
    painter.PushMatrix(toWorld.Inverse());
    painter.Strip(places, width_ * scale, color_, {color_.r, color_.g, color_.b, 0}, 0);
    painter.PopMatrix();
}

}  // namespace kelvrax::engine
