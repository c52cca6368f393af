// The slimes that are away for a while: on a travel, an expedition or a transport. A feature that sends slimes away
// says who they are; whoever chooses a team to send away asks for all of them.
//   const bool known = BusySlimes::Add("travel", [] { return TravelTeam(); });
//   if (BusySlimes::Where(101) == "travel") …
#pragma once

#include <functional>
#include <string>
#include <vector>

namespace kelvrax {

class BusySlimes {
public:
    static bool Add(std::string where, std::function<std::vector<int>()> ids);
    static std::string Where(int towerId);  // "travel", "expedition", "transport"; empty: it is here
};

}  // namespace kelvrax
