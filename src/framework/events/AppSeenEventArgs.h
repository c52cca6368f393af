#pragma once

namespace kelvrax {

struct AppSeenEventArgs {  // the window was minimised, or is there again
    bool isSeen = true;
};

}  // namespace kelvrax
