#include "engine/physics/Crowd.h"

#include <box2d/box2d.h>

#include <algorithm>

namespace kelvrax::engine {

void Crowd::Add(b2Body& body, float radius) {
    const b2Vec2 at = body.GetPosition(), speed = body.GetLinearVelocity();
    all_.push_back({{at.x, at.y}, {speed.x, speed.y}, radius, &body});
}

// Sorted by height, so that each one looks only at those beside it.
void Crowd::PushApart(float seconds) {
    std::ranges::sort(all_, {}, [](const One& one) { return one.at.y - one.radius; });
    for (auto a = all_.begin(); a != all_.end(); ++a) {
        const float top = a->at.y + a->radius;
        for (auto b = a + 1; b != all_.end() && b->at.y - b->radius < top; ++b) Push(*a, *b, seconds);
    }
    for (const One& one : all_)
        if (one.isPushed) one.body->SetLinearVelocity({one.speed.x, one.speed.y});
    all_.clear();
}

// Both stop coming closer, and leave each other the faster the deeper they overlap.
void Crowd::Push(One& a, One& b, float seconds) {
    constexpr float Share = 0.2f, Fastest = 1.5f;  // of the overlap that goes with this step; units a second
    const float x = b.at.x - a.at.x, y = b.at.y - a.at.y, reach = a.radius + b.radius, square = x * x + y * y;
    if (square >= reach * reach || square == 0) return;
    const float distance = std::sqrt(square), toX = x / distance, toY = y / distance;
    const float apart = (b.speed.x - a.speed.x) * toX + (b.speed.y - a.speed.y) * toY;
    const float wanted = std::min((reach - distance) * Share / seconds, Fastest);
    if (apart >= wanted) return;
    const float push = (wanted - apart) / 2;
    a.speed = {a.speed.x - push * toX, a.speed.y - push * toY};
    b.speed = {b.speed.x + push * toX, b.speed.y + push * toY};
    a.isPushed = b.isPushed = true;
}

}  // namespace kelvrax::engine
