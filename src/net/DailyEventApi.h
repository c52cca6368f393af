// What is on this week, for the calendar. Times are texts like "2024-05-01 00:00:00", UTC.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax {

struct EventCalendarDetailDto {
    std::string activityType, startTime, endTime;
    std::int32_t activityItemId = 0;
    std::int32_t endFlag = 0;  // 1: shown as over
    FIELDS(activityType, startTime, endTime, activityItemId, endFlag)
};
struct EventCalendarDto {
    std::string today, dayOfWeek, left, right;  // now; the first and the last day that are shown
    std::vector<EventCalendarDetailDto> dtoList;
    FIELDS(today, dayOfWeek, left, right, dtoList)
};

struct EventCalendarAsk {
    std::string channel, memberId;
    FIELDS(channel, memberId)
};
inline constexpr Endpoint<EventCalendarAsk, EventCalendarDto> GetEventCalendarInfo{"/activityCalendar/getCalendarList"};

}  // namespace kelvrax
