// How the games in each world went.
#pragma once

#include <cstdint>

namespace kelvrax {

class MemberGameScheduleService {
public:
    static void RecordMemberGameSchedule(bool won, int worldId, std::int64_t reviceCoin);
};

}  // namespace kelvrax
