#include "engine/app/Session.h"

namespace kelvrax::engine {

std::vector<Session::Held> Session::held_;
bool Session::ending_ = false;

void Session::End() {
    ending_ = true;
    for (; !held_.empty(); held_.pop_back()) held_.back().forget();
    ending_ = false;
}

}  // namespace kelvrax::engine
