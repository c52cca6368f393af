#include "engine/app/Session.h"

#include <stdexcept>

#include "engine/motion/Task.h"

namespace kelvrax::engine {

std::vector<Session::Held> Session::held_;
bool Session::ending_ = false;

void Session::End() {
    const Routines::LastCall lastCall;  // no task works on services that are gone, or goes on for the next player
    ending_ = true;
    for (; !held_.empty(); held_.pop_back()) held_.back().forget();
    ending_ = false;
}

void Session::Refuse(std::string_view service) {
    throw std::logic_error(fmt::format("{} was asked for while the session ended", service));
}

}  // namespace kelvrax::engine
