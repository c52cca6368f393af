// Which accounts may use the testers' panel.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax::TestWhiteUserApi {

struct Who {
    std::string channel;
    FIELDS(channel)
};
inline constexpr int Allowed = 1;
inline constexpr Endpoint<Who, int> CanTest{"/whiteUser/hasPermission"};

}  // namespace kelvrax::TestWhiteUserApi
