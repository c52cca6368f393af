#pragma once

namespace kelvrax {

struct AppSeenEventArgs {  // the window was minimised, or is there again; or the machine woke up
    bool isSeen = true;
};

}  // namespace kelvrax
