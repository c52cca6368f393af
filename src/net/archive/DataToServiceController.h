// Keeps the server informed of how the player stands: a snapshot of the main records for rankings and support, and
// reports of what should not have happened.
#pragma once

#include "engine/motion/Task.h"
#include "net/ExceptionReports.h"

namespace kelvrax {

class DataToServiceController {
public:
    static void ToData();

    static constexpr auto ExceptionReport = ExceptionReports::Send;

    // For good, with everything that the server has of the player. False: it is still there, and the player was told.
    static engine::Task<bool> DeleteAccount();
};

}  // namespace kelvrax
