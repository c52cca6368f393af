// Balls that push each other apart, softly, instead of hitting each other exactly: a thousand of them cost little.
#pragma once

#include <vector>

#include "engine/base/Geometry.h"

class b2Body;

namespace kelvrax::engine {

class Crowd {
public:
    void Add(b2Body& body, float radius);
    void PushApart(float seconds);  // all that were added; then it is empty

private:
    struct One {
        Vec2 at, speed;
        float radius;
        b2Body* body;
        bool isPushed = false;
    };
    static void Push(One& a, One& b, float seconds);

    std::vector<One> all_;
};

}  // namespace kelvrax::engine
