/*
 * Runs balls and layout areas in a Box2D world and tells the owner what they meet. Pieces reads
 * the areas below a node, Space makes one fixture of each, and a Ball wraps one dynamic body. Step
 * divides the time into parts; in each the world moves, then the contacts that World has noted go
 * to onTouch and onEnter, then onMove runs, and last the ended balls are removed. Box2D holds
 * plain pointers to pieces and balls, so neither may move in memory. SpaceView drives this in
 * OnPhysics and carries the results over to nodes.
 */
#include "engine/physics/Space.h"

#include <box2d/box2d.h>

#include <algorithm>
#include <numbers>

namespace kelvrax::engine {
namespace {

constexpr int VelocityRounds = 8, PositionRounds = 3;
constexpr std::int16_t BallsApart = -1;  // fixtures of one negative group never touch

b2Vec2 To(Vec2 v) {
    return {v.x, v.y};
}
Vec2 From(const b2Vec2& v) {
    return {v.x, v.y};
}
float Radians(float degrees) {
    return degrees * std::numbers::pi_v<float> / 180;
}
void SetSurface(b2Fixture& fixture, Surface surface) {
    fixture.SetFriction(surface.friction);
    fixture.SetRestitution(surface.bounce);
    // A contact keeps the friction and bounce it mixed when it was made, so those that already
    // exist must mix them again.
    for (b2ContactEdge* edge = fixture.GetBody()->GetContactList(); edge; edge = edge->next) {
        edge->contact->ResetFriction();
        edge->contact->ResetRestitution();
    }
}

}  // namespace

// The library's world, and what it has told since the last step: nobody may change it while it counts.
class Space::World final : public b2ContactListener {
public:
    struct News {
        Ref<Ball> ball;
        const Piece* piece;
        Vec2 point;
    };

    explicit World(Vec2 gravity) : world(To(gravity)) { world.SetContactListener(this); }

    b2World world;
    std::vector<b2Fixture*> fixtures;  // one for each piece
    std::vector<News> news;

    void Put(const Piece& piece) {
        b2BodyDef place;
        place.type = piece.area && piece.area->moves ? b2_kinematicBody : b2_staticBody;
        place.position = To(piece.outline.middle);
        place.angle = Radians(piece.outline.angle);
        b2FixtureDef looks;
        b2CircleShape circle;
        b2PolygonShape box;
        circle.m_radius = piece.outline.radius;
        box.SetAsBox(std::max(piece.outline.half.x, b2_linearSlop), std::max(piece.outline.half.y, b2_linearSlop));
        looks.shape = piece.outline.radius > 0 ? static_cast<b2Shape*>(&circle) : &box;
        looks.isSensor = piece.zone;
        looks.friction = piece.surface.friction;
        looks.restitution = piece.surface.bounce;
        looks.userData.pointer = reinterpret_cast<std::uintptr_t>(&piece);
        fixtures.push_back(world.CreateBody(&place)->CreateFixture(&looks));
    }

private:
    struct Meeting {
        Ball* ball = nullptr;
        const Piece* piece = nullptr;
    };
    static Meeting Of(b2Contact& contact) {  // empty where two balls meet
        Meeting meeting;
        // Only a ball's body carries user data; a piece has its pointer at the fixture. So a body
        // without any belongs to a piece.
        for (b2Fixture* fixture : {contact.GetFixtureA(), contact.GetFixtureB()}) {
            if (const auto ball = fixture->GetBody()->GetUserData().pointer)
                meeting.ball = reinterpret_cast<Ball*>(ball);
            else
                meeting.piece = reinterpret_cast<const Piece*>(fixture->GetUserData().pointer);
        }
        return meeting;
    }

    void BeginContact(b2Contact* contact) override {
        const auto [ball, piece] = Of(*contact);
        if (!ball || !piece) return;
        // The sum below is the dot product with lets: for 0 1, a velocity of 3 2 gives 2 and
        // passes, 3 -2 gives -2 and hits. Without a direction it is 0, so the contact is reported.
        const Vec2 way = ball->Velocity() * piece->lets;
        if (way.x + way.y > 0) return ball->passing_.push_back(piece);
        b2WorldManifold where;
        // Sensors have no contact points, so the ball's own position is told for a zone.
        if (!piece->zone) contact->GetWorldManifold(&where);
        news.push_back({ball, piece, piece->zone ? ball->Position() : From(where.points[0])});
    }
    void PreSolve(b2Contact* contact, const b2Manifold*) override {
        const auto [ball, piece] = Of(*contact);
        // Box2D enables the contact again in each step, so this has to be repeated until
        // EndContact; a ball that slows down or turns inside the solid still isn't caught.
        if (ball && piece && std::ranges::count(ball->passing_, piece)) contact->SetEnabled(false);
    }
    void EndContact(b2Contact* contact) override {
        const auto [ball, piece] = Of(*contact);
        if (ball && piece) std::erase(ball->passing_, piece);
    }
};

std::vector<Piece> Pieces(const Node& root) {
    std::vector<Piece> pieces;
    for (Area* area : root.GetAllInChildren<Area>(true)) {
        Piece piece{.kind = area->kind, .outline = area->In(root), .zone = true, .area = area};
        if (const auto* solid = dynamic_cast<Solid*>(area)) {
            piece.zone = false;
            piece.surface = solid->surface;
            piece.lets = solid->lets;
        }
        pieces.push_back(std::move(piece));
    }
    return pieces;
}

Ball::Ball(Space& space, const Form& form, Vec2 position) : space_(space) {
    b2BodyDef place;
    place.type = b2_dynamicBody;
    place.position = To(position);
    place.bullet = true;  // else fast ones pass through each other
    place.gravityScale = form.gravity;
    place.linearDamping = form.drag;
    place.angularDamping = form.spinDrag;
    place.userData.pointer = reinterpret_cast<std::uintptr_t>(this);
    body_ = space.world_->world.CreateBody(&place);
    b2CircleShape circle;
    circle.m_radius = form.radius;
    b2FixtureDef looks;
    looks.shape = &circle;
    looks.friction = form.surface.friction;
    looks.restitution = form.surface.bounce;
    // Divides by the circle's area so that the body weighs form.mass: a mass of 1 with a radius of
    // 0.5 makes about 1.27.
    looks.density = form.mass / (std::numbers::pi_v<float> * form.radius * form.radius);
    if (!space.rules_.ballsMeet || space.rules_.isCrowd) looks.filter.groupIndex = BallsApart;
    body_->CreateFixture(&looks);
}

Vec2 Ball::Position() const {
    return From(body_->GetPosition());
}
Vec2 Ball::Velocity() const {
    return From(body_->GetLinearVelocity());
}
// Not cut to one turn: after two turns it is 720.
float Ball::Angle() const {
    return body_->GetAngle() * 180 / std::numbers::pi_v<float>;
}

std::vector<Vec2> Ball::Normals() const {
    std::vector<Vec2> normals;
    for (const b2ContactEdge* edge = body_->GetContactList(); edge; edge = edge->next) {
        b2Contact& contact = *edge->contact;
        // Leaves out pairs whose bounding boxes merely overlap, and solids through which PreSolve
        // lets the ball pass.
        if (!contact.IsTouching() || !contact.IsEnabled()) continue;
        if (contact.GetFixtureA()->IsSensor() || contact.GetFixtureB()->IsSensor()) continue;
        b2WorldManifold where;
        contact.GetWorldManifold(&where);
        const bool first = contact.GetFixtureA()->GetBody() == body_;  // it points from the first to the second
        normals.push_back(From(where.normal) * (first ? -1.0f : 1.0f));
    }
    return normals;
}

void Ball::Place(Vec2 position) {
    body_->SetTransform(To(position), body_->GetAngle());
    // Moving a body doesn't wake it; asleep, it would hang at the new place.
    body_->SetAwake(true);
}
void Ball::SetVelocity(Vec2 velocity) {
    body_->SetLinearVelocity(To(velocity));
}
void Ball::Push(Vec2 impulse) {
    body_->ApplyLinearImpulseToCenter(To(impulse), true);
}
void Ball::SetSurface(Surface surface) {
    engine::SetSurface(*body_->GetFixtureList(), surface);
}
void Ball::Hold(bool held) {
    held_ = held;
    seconds_ = 0;
    body_->SetLinearVelocity({0, 0});
    body_->SetAngularVelocity(0);
    body_->SetEnabled(!held);
}

void Ball::End() {
    // Only marks the ball; Step destroys the body at the end of a part, when the world no longer
    // counts.
    over_ = true;
    if (shown) shown->SetActive(false);
}

Space::Space(std::vector<Piece> pieces, Rules rules)
    : pieces_(std::move(pieces)), rules_(rules), world_(std::make_unique<World>(rules.gravity)) {
    // Put keeps the addresses, so pieces_ must have its final place by now. The order also gives a
    // piece and its fixture the same index, on which SetSurface and Follow rely.
    for (const Piece& piece : pieces_) world_->Put(piece);
}

Space::~Space() = default;

Ball& Space::Add(const Ball::Form& form, Vec2 position) {
    // Ball's constructor is private, so make_unique can't call it. Each ball has its own
    // allocation, so that its address in the body holds while balls_ grows.
    return *balls_.emplace_back(std::unique_ptr<Ball>(new Ball(*this, form, position)));
}

std::vector<Ref<Ball>> Space::Balls() const {
    std::vector<Ref<Ball>> in;
    for (const auto& ball : balls_)
        if (!ball->over_) in.emplace_back(*ball);
    return in;
}

void Space::SetSurface(const Piece& piece, Surface surface) {
    // The index comes from the address, so the piece must be one of All() and not a copy.
    engine::SetSurface(*world_->fixtures[static_cast<std::size_t>(&piece - pieces_.data())], surface);
}

void Space::Follow(const Node& root) {
    for (std::size_t i = 0; i < pieces_.size(); ++i) {
        Piece& piece = pieces_[i];
        if (!piece.area || !piece.area->moves) continue;
        piece.outline = piece.area->In(root);
        b2Body& body = *world_->fixtures[i]->GetBody();
        body.SetTransform(To(piece.outline.middle), Radians(piece.outline.angle));
        body.SetEnabled(piece.area->Running());
    }
}

void Space::Step(float seconds) {
    // 0.02 seconds in 4 steps are parts of 0.005.
    const float part = seconds / static_cast<float>(rules_.steps);
    for (int i = 0; i < rules_.steps; ++i) {
        for (const auto& ball : balls_) {
            if (!ball->held_) ball->seconds_ += part;
            if (rules_.isCrowd && !ball->held_ && !ball->over_)
                crowd_.Add(*ball->body_, ball->body_->GetFixtureList()->GetShape()->m_radius);
        }
        if (rules_.isCrowd) crowd_.PushApart(part);
        world_->world.Step(part, VelocityRounds, PositionRounds);
        // The list is taken out first, and the world has finished its step, so the callbacks may
        // add, move or hold balls.
        for (const World::News& one : std::exchange(world_->news, {})) {
            if (!one.ball || one.ball->over_) continue;
            if (one.piece->zone && onEnter) onEnter(*one.ball, *one.piece);
            if (!one.piece->zone && onTouch) onTouch(*one.ball, *one.piece, one.point);
        }
        // Goes through a list of its own, since a callback may add balls; it may also end or hold
        // a later one, hence the check.
        if (onMove)
            for (const Ref<Ball>& ball : Balls())
                if (!ball->held_ && !ball->over_) onMove(*ball, part);
        std::erase_if(balls_, [this](const std::unique_ptr<Ball>& ball) {
            // DestroyBody reports the end of the ball's contacts to EndContact, so the body must
            // go while the ball still exists.
            if (ball->over_) world_->world.DestroyBody(ball->body_);
            return ball->over_;
        });
    }
}

Space& SpaceView::Fill(Space::Rules rules) {
    // The old space goes with its balls and callbacks, so the callbacks must be set again.
    space_ = std::make_unique<Space>(Pieces(GetNode()), rules);
    return *space_;
}

Vec2 SpaceView::ToSpace(Vec2 worldPoint) const {
    return (GetNode().WorldMatrix().Inverse() * worldPoint) * WorldUnit(GetNode());
}

void SpaceView::OnPhysics(float seconds) {
    if (!space_) return;
    space_->Follow(GetNode());
    space_->Step(seconds);
    const Affine toWorld = GetNode().WorldMatrix();
    for (const Ref<Ball>& ball : space_->Balls()) {
        if (!ball->shown) continue;
        // The reverse of ToSpace: with 100 layout units to one of the world, 2.5 becomes 250
        // before the node's matrix applies.
        ball->shown->SetWorldPosition(toWorld * (ball->Position() * (1 / WorldUnit(GetNode()))));
        ball->shown->SetAngle(ball->Angle());
    }
}

}  // namespace kelvrax::engine
