/*
 * Simulates one golf shot in fixed steps until the ball lies still, is swallowed, leaves the
 * course or runs out of time. Fly builds a Shot, whose constructor sets up space, ball and push;
 * Run then steps the space, which calls back into Touch and Enter during the step. Each step's
 * place goes into the flight, and the checks after a step compare with the place before it, so
 * they run ahead of the push. GolfFlight::At later reads any moment from those places.
 */
#include "minigames/golf/GolfFlight.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "minigames/golf/GolfTuning.h"

namespace kelvrax {
namespace {

using engine::Piece;
using engine::Vec2;

constexpr float Radius = 0.5f;
constexpr Vec2 Tee{0, Radius};
constexpr engine::Space::Rules Rules{.steps = 4};

// Works on its own copy, so the course keeps its pieces for the next shot. The potion only lifts:
// a bounce of 0.4 becomes 0.75, one of 0.9 stays.
std::vector<Piece> WithSurfaces(std::vector<Piece> pieces, bool bouncePotion) {
    constexpr float Bouncy = 0.75f;
    for (Piece& piece : pieces) {
        piece.surface = GolfTuning::Now().SurfaceOf(piece.kind);
        if (bouncePotion) piece.surface.bounce = std::max(piece.surface.bounce, Bouncy);
    }
    return pieces;
}

// Watches the ball until it has come to its end: small bounces and a ball that rocks in place would never stop.
class Shot {
public:
    Shot(const GolfCourse& course, const GolfSwing& swing)
        : course_(course), space_(WithSurfaces(course.pieces, swing.bounce), Rules), ball_(MakeBall(swing)) {
        constexpr float StrongPower = 1.3f;
        const float power = swing.power * (swing.strength ? StrongPower : 1);
        const float angle = swing.angle * std::numbers::pi_v<float> / 180;
        ball_.Push({std::cos(angle) * power, std::sin(angle) * power});
        // Both callbacks hold this, so a Shot must stay where it was built while it runs.
        space_.onTouch = [this](engine::Ball&, const Piece& solid, Vec2 place) { Touch(solid, place); };
        space_.onEnter = [this](engine::Ball&, const Piece& zone) { Enter(zone); };
        flight_.places.push_back(Tee);
    }

    GolfFlight Run() {
        while (!isOver_) {
            space_.Step(GolfFlight::Step);
            // Enter has already recorded the last place, and for a hole the fall into the cup too.
            if (isOver_) break;  // something has swallowed it
            const Vec2 place = ball_.Position();
            isOver_ = CheckEnd(place);
            CheckStayBounce(place);
            flight_.places.push_back(place);
            // Taken after the step, so that Touch in the next one sees the speed with which the
            // ball came in, not the one after the impact.
            lastVelocity_ = ball_.Velocity();
        }
        // A hole counts its round number, wherever in the cup the ball lies: hole 3 gives 400
        // yards.
        flight_.distance =
            flight_.holeId > 0 ? GolfCourse::YardsOfHole(flight_.holeId) : GolfCourse::Yards(flight_.places.back().x);
        // A member isn't moved by a plain return; after this the Shot is spent.
        return std::move(flight_);
    }

private:
    engine::Ball& MakeBall(const GolfSwing& swing) {
        constexpr float SpeedPotion = 0.2f;
        const GolfTuning& tuning = GolfTuning::Now();
        return space_.Add({.radius = Radius,
                           .mass = tuning.mass,
                           .surface = surface_,
                           .gravity = tuning.gravityScale,
                           .drag = tuning.linearDrag - (swing.speed ? SpeedPotion : 0),
                           .spinDrag = tuning.angularDrag},
                          Tee);
    }

    bool CheckEnd(Vec2 place) {
        constexpr float Outside = -10, LongestSeconds = 20, StillSeconds = 0.3f;
        if (place.y < Outside || place.x < Outside || flight_.Seconds() >= LongestSeconds) return true;
        const Vec2 velocity = ball_.Velocity(), way = place - flight_.places.back();
        // For a gravityScale of 2 this is 0.2, compared with the squared speed: slower than about
        // 0.45 is slow.
        const float slow = 0.1f * std::sqrt(GolfTuning::Now().gravityScale + 2);
        const bool isStill = (Square(velocity) < slow || Square(way) < 0.001f) && std::abs(lastVelocity_.x) < 0.2f;
        // One livelier step starts the count again, so the ball must be still for about 15 steps
        // in a row.
        stationaryTime_ = isStill ? stationaryTime_ + GolfFlight::Step : 0;
        return stationaryTime_ >= StillSeconds;
    }

    void CheckStayBounce(Vec2 place) {
        constexpr float MaxDeltaX = 0.01f, MaxDeltaY = 0.2f, StayBounceDuration = 0.3f;
        if (needSetBounceZero_) return;
        // Compared with the step before, not with where the tracking began; the first call has
        // nothing to compare and only starts it.
        const bool isSamePlace = trackingBounce_ && std::abs(place.x - flight_.places.back().x) <= MaxDeltaX;
        if (isSamePlace) {
            minY_ = std::min(minY_, place.y);
            maxY_ = std::max(maxY_, place.y);
        }
        // Moving on or rising by 0.2 or more is a real flight: the window starts anew from here.
        if (!isSamePlace || maxY_ - minY_ >= MaxDeltaY) {
            trackingBounce_ = true;
            stayBounceTimer_ = 0;
            minY_ = maxY_ = place.y;
            return;
        }
        stayBounceTimer_ += GolfFlight::Step;
        if (stayBounceTimer_ < StayBounceDuration) return;
        ball_.SetVelocity({});
        // From now on the next touch of grass or a bounce pad takes the bounce out of that ground.
        needSetBounceZero_ = true;
    }

    void Touch(const Piece& solid, Vec2 place) {
        constexpr float HardFall = 8;
        if (isOver_) return;
        const bool canBounce = solid.kind == "Grass" || solid.kind == "BouncePad";
        // This step's place isn't in the list yet, hence one Step more: a touch in the very first
        // step is at 0.02. CheckBounce also changes surfaces, and is asked only for ground that
        // can bounce.
        flight_.touches.push_back({.at = flight_.Seconds() + GolfFlight::Step,
                                   .terrain = solid.kind,
                                   .place = place,
                                   .isHard = std::abs(lastVelocity_.y) > HardFall,
                                   .counts = canBounce && CheckBounce(solid, place)});
    }

    bool CheckBounce(const Piece& solid, Vec2 place) {
        if (needSetBounceZero_) {
            SetBouncinessZero(solid);
            return false;
        }
        if (lastBounceTerrain_ == solid.kind) {
            const Vec2 velocity = ball_.Velocity(), way = place - lastBouncePos_;
            const bool isSame = std::abs(way.x) < 0.1f && std::abs(way.y) < 0.15f && std::abs(lastVelocity_.y) < 10 &&
                                std::abs(lastVelocity_.x) < 0.2f && std::abs(velocity.x) < 0.2f &&
                                std::abs(velocity.y) < 10;
            // The first touch is only remembered; the second and third, if nearly in the same
            // place and slow, make it 2, and the bouncing ends.
            bounceCount_ = isSame ? bounceCount_ + 1 : 0;
            if (bounceCount_ == 2) {
                bounceCount_ = 0;
                surface_.bounce /= 2;
                ball_.SetSurface(surface_);
                SetBouncinessZero(solid);
                return false;
            }
        }
        lastBounceTerrain_ = solid.kind;
        lastBouncePos_ = place;
        return true;
    }

    // All ground of a kind is one piece to the ball.
    void SetBouncinessZero(const Piece& solid) {
        // Friction stays as it was, so the ball still rolls out as before.
        for (const Piece& piece : space_.All())
            if (piece.kind == solid.kind) space_.SetSurface(piece, {piece.surface.friction, 0});
    }

    void Enter(const Piece& zone) {
        if (isOver_) return;
        // The first zone entered ends the flight; later touches and zones are ignored.
        isOver_ = true;
        flight_.end = zone.kind;
        flight_.places.push_back(ball_.Position());
        if (zone.kind != "Hole") return;
        const float x = zone.outline.middle.x;
        // Holes are sorted by x, so the index of the nearest one plus 1 is its number.
        const auto hole = std::ranges::min_element(course_.holes, {}, [x](float at) { return std::abs(at - x); });
        flight_.holeId = static_cast<int>(hole - course_.holes.begin()) + 1;
        DropInto(zone);
    }

    // It falls to the cup's floor and stays there.
    void DropInto(const Piece& cup) {
        // The height of the ball's middle when it rests on the floor: a cup with its middle at -1
        // and a half height of 1 gives -1.5.
        const float floor = cup.outline.middle.y - cup.outline.half.y + Radius;
        Vec2 place = flight_.places.back();
        // Drops 0.16 in the first step, 0.19 in the next, and goes a fifth of the remaining way to
        // the middle each time. These places lengthen the flight, as Seconds counts them.
        for (float speed = 8; place.y > floor; speed += 1.5f) {
            place.y = std::max(place.y - speed * GolfFlight::Step, floor);
            place.x += (cup.outline.middle.x - place.x) * 0.2f;
            flight_.places.push_back(place);
        }
    }

    static float Square(Vec2 v) { return v.x * v.x + v.y * v.y; }

    const GolfCourse& course_;
    engine::Space space_;
    // Must stand before ball_, and space_ before both: members are built in this order, and
    // MakeBall uses the two.
    engine::Surface surface_ = GolfTuning::Now().SurfaceOf("Golf");  // the ball's
    engine::Ball& ball_;
    GolfFlight flight_;
    bool isOver_ = false;

    Vec2 lastVelocity_;
    float stationaryTime_ = 0, stayBounceTimer_ = 0, minY_ = 0, maxY_ = 0;
    bool trackingBounce_ = false, needSetBounceZero_ = false;
    int bounceCount_ = 0;
    Vec2 lastBouncePos_;
    std::string lastBounceTerrain_;
};

}  // namespace

GolfCourse::GolfCourse(const engine::Node& layout) : pieces(engine::Pieces(layout)) {
    for (const Piece& piece : pieces)
        if (piece.kind == "Hole") holes.push_back(piece.outline.middle.x);
    // The layout may name them in any order; hole numbers rely on this one.
    std::ranges::sort(holes);
}

int GolfCourse::Yards(float x) {
    // Halves go to the even number in the usual rounding mode: x 1 is 2.5 and gives 2, x 3 is 7.5
    // and gives 8.
    return std::max(static_cast<int>(std::nearbyint(x * YardsOfUnit)), 0);
}

Vec2 GolfFlight::At(float seconds) const {
    // 0.05 seconds is step 2.5, halfway between places 2 and 3; times outside the flight give its
    // first or last place. Needs at least one place, which the tee provides.
    const float step = std::clamp(seconds / Step, 0.0f, static_cast<float>(places.size() - 1));
    const auto before = static_cast<std::size_t>(step);
    const Vec2 from = places[before], to = places[std::min(before + 1, places.size() - 1)];
    return from + (to - from) * (step - static_cast<float>(before));
}

GolfFlight Fly(const GolfCourse& course, const GolfSwing& swing) {
    return Shot(course, swing).Run();
}

}  // namespace kelvrax
