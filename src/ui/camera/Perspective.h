// What a camera with perspective sees of a floor, and directions in space. x points right, y up, z away from the
// viewer.
#pragma once

#include <numbers>

#include "engine/draw/Screen.h"

namespace kelvrax {

inline float Dot(engine::Vec3 a, engine::Vec3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline engine::Vec3 Cross(engine::Vec3 a, engine::Vec3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline engine::Vec3 Unit(engine::Vec3 v) {
    const float length = v.Length();
    return length > 0 ? v * (1 / length) : v;
}

// The shortest turn that brings what points up into a direction.
class TurnFromUp {
public:
    explicit TurnFromUp(engine::Vec3 direction) : TurnFromUp(Cross(Up, Unit(direction)), 1 + Unit(direction).y) {
        if (w_ * w_ + Dot(axis_, axis_) == 0) axis_ = {1, 0, 0};  // straight down
        Normalise();
    }

    static TurnFromUp Between(const TurnFromUp& a, TurnFromUp b, float share) {
        float cosine = a.w_ * b.w_ + Dot(a.axis_, b.axis_);
        if (cosine < 0) {  // the same turn, the short way round
            b = TurnFromUp(b.axis_ * -1, -b.w_);
            cosine = -cosine;
        }
        const float angle = std::acos(std::min(cosine, 1.0f));
        const bool same = angle < 1e-4f;
        const float ofA = same ? 1 - share : std::sin((1 - share) * angle) / std::sin(angle);
        const float ofB = same ? share : std::sin(share * angle) / std::sin(angle);
        TurnFromUp turn(a.axis_ * ofA + b.axis_ * ofB, a.w_ * ofA + b.w_ * ofB);
        turn.Normalise();
        return turn;
    }

    engine::Vec3 Direction() const {
        const engine::Vec3 half = Cross(axis_, Up) * 2;
        return Up + half * w_ + Cross(axis_, half);
    }

private:
    static constexpr engine::Vec3 Up{0, 1, 0};
    TurnFromUp(engine::Vec3 axis, float w) : axis_(axis), w_(w) {}
    void Normalise() {
        const float part = 1 / std::sqrt(w_ * w_ + Dot(axis_, axis_));
        axis_ = axis_ * part;
        w_ *= part;
    }

    engine::Vec3 axis_;
    float w_ = 1;
};

struct Perspective {
    engine::Vec3 position, forward{0, 0, 1};

    void LookAt(engine::Vec3 point) {
        if (const engine::Vec3 way = Unit(point - position); way.Length() > 0) forward = way;
    }

    engine::Vec2 ToScreen(engine::Vec3 point) const {
        const auto [right, up] = Sides();
        const engine::Vec3 way = point - position;
        const float depth = Dot(way, forward);
        return Middle() + engine::Vec2{Dot(way, right), Dot(way, up)} * (Middle().y / (depth * Spread));
    }

    // Where a point of the screen meets the floor of that height; none: it looks at the sky.
    std::optional<engine::Vec3> ToFloor(engine::Vec2 screen, float height) const {
        const auto [right, up] = Sides();
        const engine::Vec2 aside = (screen - Middle()) * (Spread / Middle().y);
        const engine::Vec3 way = forward + right * aside.x + up * aside.y;
        const float steps = (height - position.y) / way.y;
        if (!std::isfinite(steps) || steps <= 0) return {};
        return position + way * steps;
    }

private:
    static constexpr float Spread = std::numbers::inv_sqrt3_v<float>;  // half of its 60 degrees from top to bottom
    static engine::Vec2 Middle() { return engine::Screen::Pixels() * 0.5f; }
    std::pair<engine::Vec3, engine::Vec3> Sides() const {
        engine::Vec3 right = Unit(Cross({0, 1, 0}, forward));
        if (right.Length() == 0) right = {1, 0, 0};
        return {right, Cross(forward, right)};
    }
};

}  // namespace kelvrax
