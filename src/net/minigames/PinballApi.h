// What the pinball table in the dragon nest asks the server.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax {

struct DragonNestPointsAsk {
    std::int64_t points = 0;
    std::string uniqueCode;  // begins with the id of the run in which they were won; counted once
    FIELDS(points, uniqueCode)
};

namespace PinballApi {

inline constexpr Endpoint<DragonNestPointsAsk, std::int64_t> AddDragonNestPoints{"/miniGame/addDragonNestPoints"};

}  // namespace PinballApi
}  // namespace kelvrax
