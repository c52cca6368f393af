// Progress towards quests. Whatever counts for one fires this; the task component finds the quests that it concerns.
#pragma once

#include <cstdint>
#include <vector>

namespace kelvrax {

enum class TaskEnums;

struct FireTaskConditionDto {
    std::int64_t condition = 0;  // how much more
    TaskEnums taskEnum{};
    bool isNewMember = false;
};

struct TaskRenewEventArgs {
    std::vector<FireTaskConditionDto> FireTaskConditionDtos;
    bool OnceADay = false;  // each kind counts this once a day, however often it is told
};

}  // namespace kelvrax
