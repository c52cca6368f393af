// A place in which balls fall, roll and bounce, seen from the side. It is made of the solids and zones of a layout, so
// pictures and physics agree. Whoever wants to know how a shot ends steps it at once; what is shown goes with the
// frames, in a SpaceView. The same throws in the same steps always end the same.
//     Space space(Pieces(*course), {.steps = 4});
//     space.onEnter = [](Ball& ball, const Piece& where) { if (where.kind == "Hole") ball.End(); };
//     space.Add({.radius = 0.5f}, tee).Push(swing);
//     while (!space.Balls().empty()) space.Step(0.02f);
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/physics/Crowd.h"
#include "engine/physics/Solid.h"

class b2Body;
class b2Fixture;

namespace kelvrax::engine {

class Space;

struct Piece {
    std::string kind;
    Outline outline;
    bool zone = false;  // notices balls and stops none
    Surface surface{};
    Vec2 lets{};
    Ref<Area> area{};  // of the layout: its node says which of several it is
};

std::vector<Piece> Pieces(const Node& root);  // all below the root, in its coordinates, with those that aren't shown

class Ball final : public Trackable {
public:
    struct Form {
        float radius = 0.5f, mass = 1;
        Surface surface{};
        float gravity = 1, drag = 0, spinDrag = 0;
    };

    Vec2 Position() const;
    Vec2 Velocity() const;
    float Angle() const;
    float Seconds() const { return seconds_; }  // since it was let go
    std::vector<Vec2> Normals() const;          // of the solids on which it lies, towards the ball

    void Place(Vec2 position);
    void SetVelocity(Vec2 velocity);
    void Push(Vec2 impulse);
    void SetSurface(Surface surface);
    void Hold(bool held);  // held, it hangs where it is and touches nothing
    void End();            // it leaves its space, also from within what a space tells

    Ref<Node> shown;  // moved by a SpaceView

private:
    friend class Space;
    Ball(Space& space, const Form& form, Vec2 position);

    Space& space_;
    b2Body* body_;
    float seconds_ = 0;
    bool held_ = false, over_ = false;
    std::vector<const Piece*> passing_;  // solids that let it through
};

class Space {
public:
    struct Rules {
        Vec2 gravity{0, -9.81f};
        bool ballsMeet = true;  // false: they pass through each other
        bool isCrowd = false;   // they only push each other apart: exact hits are too dear for a thousand of them
        int steps = 1;          // of each step: nothing moves by more than 2 units in one
    };

    Space(std::vector<Piece> pieces, Rules rules);
    ~Space();

    Ball& Add(const Ball::Form& form, Vec2 position);
    std::vector<Ref<Ball>> Balls() const;  // that are in play or held
    const std::vector<Piece>& All() const { return pieces_; }
    void SetSurface(const Piece& piece, Surface surface);
    void Follow(const Node& root);  // pieces that move are where their nodes are
    void Step(float seconds);

    std::function<void(Ball&, const Piece&, Vec2 point)> onTouch;  // a solid
    std::function<void(Ball&, const Piece&)> onEnter;              // a zone
    std::function<void(Ball&, float seconds)> onMove;              // each ball that isn't held, after each step

private:
    friend class Ball;
    class World;

    std::vector<Piece> pieces_;
    Rules rules_;
    Crowd crowd_;
    std::unique_ptr<World> world_;  // before the balls, which lie in it
    std::vector<std::unique_ptr<Ball>> balls_;
};

// Steps a space with the game's frames and moves the nodes of its balls.
class SpaceView final : public Component {
public:
    Space& Fill(Space::Rules rules);  // anew, with what lies below this node; the layout must stand
    Vec2 ToSpace(Vec2 worldPoint) const;

    void OnPhysics(float seconds) override;

private:
    std::unique_ptr<Space> space_;
};

}  // namespace kelvrax::engine
