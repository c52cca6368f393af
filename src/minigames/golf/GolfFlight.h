// Where a struck ball flies. The whole flight is known within a few milliseconds, before anything of it is seen:
//   const GolfCourse course(*layout);                       the <entity name="golf.course">
//   const GolfFlight flight = Fly(course, GolfSwing::At(29));
//   flight.holeId, flight.distance                          and where it was on the way, for whoever shows it
#pragma once

#include <vector>

#include "engine/physics/Space.h"
#include "minigames/golf/GolfSwing.h"

namespace kelvrax {

struct GolfCourse {
    explicit GolfCourse(const engine::Node& layout);

    static constexpr float YardsOfUnit = 2.5f;
    static int Yards(float x);  // from the tee, at x 0; behind it none
    static int YardsOfHole(int holeId) { return holeId * 100 + 100; }

    std::vector<engine::Piece> pieces;
    std::vector<float> holes;  // where they are, hole 1 first
};

struct GolfFlight {
    static constexpr float Step = 0.02f;

    struct Touch {
        float at = 0;  // seconds after the swing
        std::string terrain;
        engine::Vec2 place;
        bool isHard = false;
        bool counts = false;  // the ball jumps on from there
    };

    std::vector<engine::Vec2> places;  // after each step; the tee first
    std::vector<Touch> touches;
    std::string end;   // the terrain that swallowed it; empty: it lies still, or has left the course
    int holeId = 0;    // 0: none
    int distance = 0;  // yards

    float Seconds() const { return Step * static_cast<float>(places.size() - 1); }
    engine::Vec2 At(float seconds) const;
};

GolfFlight Fly(const GolfCourse& course, const GolfSwing& swing);

}  // namespace kelvrax
