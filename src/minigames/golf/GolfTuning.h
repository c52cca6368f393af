// What of the golf game can be tried out while it runs, by the names that GolfTest lists. It lasts until the game ends.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/physics/Solid.h"
#include "engine/record/Record.h"

namespace kelvrax {

struct GolfTuningEventArgs {};  // somebody has tried other values

struct GolfTuning {
    struct Value {
        std::string name;
        float* value;
    };

    float mass = 1, linearDrag = 0.3f, angularDrag = 4, gravityScale = 8;  // of the ball
    float force = 0;  // of all swings; 0: it follows from how good they are
    float angle = 0;  // at which the arrow stands still; 0: it swings
    float zoomYThreshold = 10, zoomPerY = 0.8f, zoomLerpSpeed = 5;
    float trackedYThreshold = 10, trackedOffsetX = 0.25f, trackedLerpSpeed = 5;
    float initDampingX = 0.8f, dampingLerpSpeed = 5;
    float foregroundFactor = 0, midgroundFactor = 0.1f, backgroundFactor = 0.6f, farBackgroundFactor = 0.9f;
    float golfFactor = 0.6f, curvedScreenFactor = 0.0015f;
    std::map<std::string, engine::Surface> surfaces;  // in place of those of the table
    bool isTestMap = false;
    FIELDS(mass, linearDrag, angularDrag, gravityScale, force, angle, zoomYThreshold, zoomPerY, zoomLerpSpeed,
           trackedYThreshold, trackedOffsetX, trackedLerpSpeed, initDampingX, dampingLerpSpeed, foregroundFactor,
           midgroundFactor, backgroundFactor, farBackgroundFactor, golfFactor, curvedScreenFactor)
    NOT_FIELDS(surfaces, isTestMap)

    static GolfTuning& Now();

    engine::Surface SurfaceOf(const std::string& terrain) const;  // "Golf" is the ball
    std::vector<Value> All();                                     // to be read and changed
};

}  // namespace kelvrax
