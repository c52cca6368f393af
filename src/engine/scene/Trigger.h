// A box or circle around a node that notices others: a shot that touches an enemy, a fire that burns whoever stands in
// it. Nothing pushes anything. A trigger with a velocity moves its node, and however far that is in one frame, it
// misses nothing on the way. Only triggers with listeners look around; the others are there to be found.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

namespace kelvrax::engine {

class Trigger : public Component {
public:
    using Listener = std::function<void(Trigger& other)>;

    void SetBox(Vec2 size, Vec2 offset = {});  // in the node's coordinates, around its position
    void SetCircle(float radius, Vec2 offset = {});
    void SetVelocity(Vec2 velocity) { velocity_ = velocity; }  // in units of the world, each second of game time
    Vec2 Velocity() const { return velocity_; }

    void SetSeeks(std::string tag) { seeks_ = std::move(tag); }  // notices only nodes with this tag
    void OnEnter(Listener listener) { onEnter_ = std::move(listener); }
    void OnLeave(Listener listener) { onLeave_ = std::move(listener); }  // also when either is switched off

    bool Contains(Vec2 worldPoint) const;
    static std::vector<Trigger*> At(Vec2 worldPoint);

    static void StepAll(float seconds);  // once a frame

    void OnEnable() override;
    void OnDisable() override;

private:
    // Where it is in the world. Boxes have half their width and height as vectors, circles a radius.
    struct Shape {
        Vec2 middle, right, up;
        float radius = 0;
        Rect Bounds() const;
    };
    struct Body {
        Trigger* trigger;
        Shape shape;
        Rect bounds;
    };
    struct Contact {
        Ref<Trigger> other;
        int showing;  // of the other: a pooled one may be back as somebody else
        friend bool operator==(const Contact&, const Contact&) = default;
    };
    struct Crowd {  // whom those who seek a tag may notice, from left to right; without a tag: everybody
        std::string tag;
        std::vector<Body> bodies{};
        float widest = 0;
    };
    struct News;

    static void Step(float seconds);
    static std::vector<Crowd>& SoughtCrowds();
    static Crowd& CrowdOf(const std::string& tag);
    static void Tell(const Listener& listener, Trigger& other);
    static bool Touch(const Shape& a, const Shape& b);
    Shape Place() const;
    bool Looks() const { return onEnter_ || onLeave_; }
    void Look(const Body& self, Vec2 way, std::vector<News>& news);

    Vec2 size_{1, 1}, offset_, velocity_;  // size: of a box
    float radius_ = 0;
    std::string seeks_;
    Listener onEnter_, onLeave_;
    std::vector<Contact> contacts_;
    int showing_ = 0;
};

}  // namespace kelvrax::engine
