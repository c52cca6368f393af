// Keeps the server informed of how the player stands: a snapshot of the main records for rankings and support, and
// reports of what should not have happened.
#pragma once

#include <set>
#include <string>

#include "engine/app/Session.h"
#include "engine/motion/Task.h"

namespace kelvrax {

class DataToServiceController : public engine::Singleton<DataToServiceController> {
public:
    static void ToData();

    // Each type once for each sign-in.
    void ExceptionReport(const std::string& type, const std::string& content);

    // For good, with everything that the server has of the player. False: it is still there, and the player was told.
    static engine::Task<bool> DeleteAccount();

private:
    std::set<std::string> reported_;
};

}  // namespace kelvrax
