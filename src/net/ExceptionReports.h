// Tells the server of what should not have happened to a player: a copy that can't be read, an account that changed.
// Each type goes out once for each sign-in, however often it happens.
#pragma once

#include <set>
#include <string>

#include "engine/app/Session.h"

namespace kelvrax {

class ExceptionReports : public engine::Singleton<ExceptionReports> {
public:
    static void Send(const std::string& type, const std::string& content);

private:
    std::set<std::string> sent_;
};

}  // namespace kelvrax
